import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { Download, DownloadResult } from '#/platform/download';
import { AppUpdateBottomSheet } from './AppUpdateBottomSheet';
import type { ApkVersionReply } from './apkVersion';

vi.hoisted(() => vi.stubEnv('EXPO_PUBLIC_UPDATE_HOSTS', 'x'));
const phone = vi.hoisted(() => ({ download: {} as Download }));
vi.mock('react-native-safe-area-context', () => ({
  useSafeAreaInsets: () => ({ top: 0, bottom: 0 }),
}));
vi.mock('#/design/sheets/NmActivityIndicator', () => ({ NmActivityIndicator: () => null }));
vi.mock('#/platform/device', async (original) => ({
  ...(await original<object>()),
  platformName: 'android',
}));
vi.mock('#/platform/files', async (original) => {
  const { files } = await original<typeof import('#/platform/files')>();
  return { files: { ...files, makeDirectory: async () => undefined } };
});
vi.mock('#/platform/download', () => ({
  download: (...args: Parameters<Download>) => phone.download(...args),
}));

beforeAll(loadAllTexts);

const offered: ApkVersionReply = {
  needs_update: true,
  is_force: false,
  latest_version: '3.15.0',
  download_url: 'https://x/a.apk',
  changelog: 'one\ntwo\nthree\nfour',
};
const labels = {
  close: 'updater.close',
  later: 'native.neb7d9cfb16f6',
  install: 'native.nb099b11b8ad2',
  again: 'native.n8ea79cd585d1',
} as const;
const press = (key: TextKey) => fireEvent.click(screen.getByText(t(key)));
const shows = (key: TextKey) => screen.queryByText(t(key)) !== null;
/** The area beside the sheet closes it too; it is there always, the button only at times. */
const closeButtons = () => screen.getAllByLabelText(t(labels.close));

async function open(changes: Partial<ApkVersionReply> = {}) {
  const onDismiss = vi.fn();
  const data = { ...offered, ...changes };
  await act(async () => {
    render(
      <AppUpdateBottomSheet visible data={data} currentVersion="3.14.76" onDismiss={onDismiss} />,
    );
  });
  return onDismiss;
}

test('a forced update can be neither closed nor put off', async () => {
  const onDismiss = await open({ is_force: true });
  expect(closeButtons()).toHaveLength(1);
  expect(shows(labels.later)).toBe(false);
  for (const button of closeButtons()) fireEvent.click(button);
  expect(onDismiss).not.toHaveBeenCalled();
});

test('nor can any other while it is downloaded; a failure offers another try', async () => {
  const answer = Promise.withResolvers<DownloadResult>();
  phone.download = () => answer.promise;
  vi.stubGlobal('fetch', async (url: string) => ({ url }));
  const onDismiss = await open();
  await act(async () => press(labels.install));
  expect(screen.getAllByRole('progressbar').length).toBeGreaterThan(0);
  for (const button of closeButtons()) fireEvent.click(button);
  expect(onDismiss).not.toHaveBeenCalled();

  await act(async () => answer.resolve({ status: 404, bytes: 1 }));
  expect(screen.getByRole('alert').textContent).toContain('404');
  expect(shows(labels.again)).toBe(true);
  press(labels.later);
  expect(onDismiss).toHaveBeenCalledOnce();
});

test('a long list of changes starts short', async () => {
  await open();
  expect(screen.queryByText('four')).toBeNull();
  press('updater.details');
  expect(screen.queryByText('four')).not.toBeNull();
  expect(shows('updater.less')).toBe(true);
});
