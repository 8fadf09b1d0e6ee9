import { act, fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { LatePart } from './LatePart';
import { late } from './late';
import { lateSheet } from './lateSheet';

const signals = vi.hoisted(() => ({ comeBack: () => {} }));
vi.mock('#/backend/services/appReturn', () => ({
  subscribeAppReturn(listener: () => void) {
    signals.comeBack = listener;
    return () => {};
  },
}));

interface ChartsProps {
  name: string;
  visible?: boolean;
  onClose: () => void;
}
const Charts = ({ name, visible = true }: ChartsProps) =>
  visible && <Text>{`Charts of ${name}`}</Text>;
const offline = () => Promise.reject(new Error('Loading module /charts.js failed.'));
const load = vi.fn<() => Promise<typeof Charts>>();
const onClose = () => undefined;

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  load.mockReset().mockResolvedValue(Charts);
});

test('code that can’t be fetched fails in its own place, and comes with the line', async () => {
  load.mockImplementationOnce(offline);
  const LateCharts = late(load, LatePart);
  render(
    <>
      <Text>Summary</Text>
      <LateCharts name="Sara" onClose={onClose} />
    </>,
  );
  expect(await screen.findByText('Could not connect')).toBeTruthy();
  expect(screen.getByText('Summary')).toBeTruthy();
  await act(async () => signals.comeBack());
  expect(screen.getByText('Charts of Sara')).toBeTruthy();
  await act(async () => signals.comeBack());
  expect(load).toHaveBeenCalledTimes(2);
});

test('a screen whose code is there draws it after the picture that answers the press', async () => {
  const Screen = late(load, LatePart, { afterPress: true });
  await Screen.preload();
  render(<Screen name="Sara" onClose={onClose} />);
  expect(screen.queryByText('Charts of Sara')).toBeNull();
  expect(await screen.findByText('Charts of Sara')).toBeTruthy();
});

test('a sheet is fetched when it first opens, and fails over the screen', async () => {
  load.mockImplementationOnce(offline);
  const LateCharts = lateSheet(load);
  const sheet = (visible: boolean) => (
    <LateCharts visible={visible} onClose={onClose} name="Sara" />
  );
  const { rerender } = render(sheet(false));
  expect(load).not.toHaveBeenCalled();
  rerender(sheet(true));
  const tryAgain = await screen.findByRole('button', { name: 'Try again' });
  await act(async () => fireEvent.click(tryAgain));
  expect(screen.getByText('Charts of Sara')).toBeTruthy();
});
