import { beforeAll, expect, test, vi } from 'vitest';
import { runSignOutStep } from '#/backend/session/signOutSteps';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import type { AlertChoice } from '#/platform/alert';
import { tellRefusal } from './chosenFiles';

const android = vi.hoisted(() => ({
  active: true,
  alerts: [] as { names: string[]; close: () => void }[],
}));
vi.mock('#/platform/device', async (original) => ({
  ...(await original<object>()),
  platformName: 'android',
}));
vi.mock('#/platform/appState', async (original) => ({
  ...(await original<object>()),
  isAppActive: () => android.active,
}));
vi.mock('#/platform/alert', () => ({
  nameAlertButton: () => undefined,
  systemAlert: (_: string, text: string, [close]: AlertChoice[]) =>
    android.alerts.push({ names: text.match(/\w+\.fit/g) ?? [], close: () => close?.onPress?.() }),
}));

beforeAll(loadAllTexts);

const refuse = (name: string) => {
  tellRefusal(name, 'No workout in it');
  return android.alerts.at(-1);
};

test('an alert on Android tells also what the one before did, unless both wait for the app', () => {
  refuse('lake.fit');
  expect(refuse('hill.fit')?.names).toEqual(['lake.fit', 'hill.fit']);
  // The system keeps that one open meanwhile.
  const open = android.alerts.at(-1);
  android.active = false;
  expect(refuse('road.fit')?.names).toEqual(['road.fit']);
  expect(refuse('track.fit')?.names).toEqual(['track.fit']);
  android.active = true;
  open?.close();
  // The next one takes the place of what is open now, and says it again.
  expect(refuse('sea.fit')?.names).toEqual(['road.fit', 'track.fit', 'sea.fit']);
  android.alerts.at(-1)?.close();
  expect(refuse('bay.fit')?.names).toEqual(['bay.fit']);
});

test('the next user hears nothing of it', async () => {
  refuse('lake.fit');
  await runSignOutStep('files', { expired: true });
  expect(refuse('hill.fit')?.names).toEqual(['hill.fit']);
});
