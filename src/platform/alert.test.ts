import { beforeEach, expect, it, vi } from 'vitest';
import { nameAlertButton, systemAlert } from './alert.ts';

interface Button {
  text: string;
  onPress?: () => void;
}

/** Android with its one alert, which can be left by nothing but its buttons. */
const android = vi.hoisted(() => ({
  inFront: true,
  /** What the script believes. */
  active: true,
  follow: (_active: boolean): void => undefined,
  open: null as { title: string; buttons: Button[]; onDismiss?: () => void } | null,
}));
vi.mock('react-native', () => ({
  Alert: {
    alert(
      title: string,
      _message: string,
      buttons: Button[] = [{ text: 'OK' }],
      { onDismiss }: { onDismiss?: () => void } = {},
    ) {
      if (!android.inFront) return;
      const before = android.open;
      android.open = { title, buttons: buttons.slice(0, 3), onDismiss };
      before?.onDismiss?.();
    },
  },
}));
vi.mock('./device', async (original) => ({
  ...(await original<object>()),
  platformName: 'android',
}));
vi.mock('./appState', () => ({
  isAppActive: () => android.active,
  subscribeAppActive: (listener: (active: boolean) => void) => {
    android.follow = listener;
    return () => undefined;
  },
}));

const told = (active: boolean) => {
  android.active = active;
  android.follow(active);
};
const putAway = () => {
  android.inFront = false;
  told(false);
};
const comeBack = () => {
  android.inFront = true;
  told(true);
};
const shown = () => android.open?.title;
function press(text?: string): void {
  const { buttons = [] } = android.open ?? {};
  android.open = null;
  buttons.find((button) => !text || button.text === text)?.onPress?.();
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['performance'] });
  return () => void vi.useRealTimers();
});

it('can always be left', () => {
  nameAlertButton(() => 'بستن');
  systemAlert('Saved', 'The workout is in the calendar.');
  expect(android.open?.buttons.map(({ text }) => text)).toEqual(['بستن']);
  press();
  systemAlert('Delete?', '', [{ text: 'Keep', cancel: true }, { text: 'Delete' }]);
  expect(android.open?.buttons.map(({ text }) => text)).toEqual(['Keep', 'Delete']);
  press();
});

const ask = (title: string) => {
  const answers: string[] = [];
  systemAlert(title, '', [
    { text: 'Stay', cancel: true, onPress: () => answers.push('stay') },
    { text: 'Leave', onPress: () => answers.push('leave') },
  ]);
  return answers;
};

it('answers a question by its "cancel" when another alert takes its place', () => {
  const answers = ask('Leave without saving?');
  systemAlert('The file could not be opened', '');
  expect([shown(), answers]).toEqual(['The file could not be opened', ['stay']]);
  press();
  expect([shown(), answers]).toEqual([undefined, ['stay']]);
});

it('keeps what comes while the app is away, and shows one after the other', () => {
  const first = ask('Before');
  vi.advanceTimersByTime(5000);
  putAway();
  systemAlert('Your workout is safe', '');
  const last = ask('Go on?');
  comeBack();
  expect([shown(), first]).toEqual(['Before', []]);
  press('Leave');
  expect([shown(), first]).toEqual(['Your workout is safe', ['leave']]);
  press();
  expect(shown()).toBe('Go on?');
  press('Leave');
  expect([shown(), last]).toEqual([undefined, ['leave']]);
});

it.each([true, false])(
  'shows again what came as the app went away, whether it was seen: %s',
  (seen) => {
    android.inFront = seen;
    const answers = ask('Go on?');
    vi.advanceTimersByTime(100);
    putAway();
    comeBack();
    expect([shown(), answers]).toEqual(['Go on?', []]);
    press('Leave');
    expect([shown(), answers]).toEqual([undefined, ['leave']]);
  },
);
