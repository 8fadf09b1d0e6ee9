import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { defaultRecorderPreferences } from '../preferences/preferences';
import { recordingState, workoutPlan } from '../recordingState.fixture';
import { RecorderDashboard, type RecorderDashboardProps } from './RecorderDashboard';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const running = { status: 'recording', sessionId: '1_1', elapsedTime: 20 } as const;

function show(given: Partial<RecorderDashboardProps> = {}) {
  const calls = { onStart: vi.fn(), onPause: vi.fn(), onLap: vi.fn(), onPreferences: vi.fn() };
  const dashboard = (changed: Partial<RecorderDashboardProps> = {}) => (
    <RecorderDashboard
      state={recordingState()}
      sport="cycling"
      preferences={defaultRecorderPreferences('cycling')}
      {...calls}
      {...given}
      {...changed}
    />
  );
  const { rerender } = render(dashboard());
  const update = (changed: Partial<RecorderDashboardProps>) => rerender(dashboard(changed));
  return { ...calls, update };
}

const button = (name: string | RegExp) => screen.getByRole('button', { name });
const press = (name: string | RegExp) => fireEvent.click(button(name));
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

it('starts once after counting down, and not at all when that was called off', async () => {
  const { onStart } = show();
  press('Start workout');
  await pass(1500);
  press('Cancel start');
  await pass(5000);
  expect(onStart).not.toHaveBeenCalled();
  press('Start workout');
  await pass(1000);
  await pass(1000);
  expect(onStart).not.toHaveBeenCalled();
  await pass(1000);
  await pass(5000);
  expect(onStart).toHaveBeenCalledTimes(1);
});

it.each([true, false])(
  'begins once all is asked and while it is looked at; with a countdown: %s',
  async (countdown) => {
    let answer = (_: boolean) => {};
    const onPrepare = () => new Promise<boolean>((resolve) => void (answer = resolve));
    const preferences = { ...defaultRecorderPreferences('cycling'), countdown };
    const { update, onStart } = show({ onPrepare, preferences });
    const startWith = async (ready: boolean, focused = true) => {
      press('Start workout');
      update({ focused });
      await act(async () => answer(ready));
      update({ focused: true });
      for (const _ of [3, 2, 1, 0]) await pass(1000);
    };
    await startWith(false);
    await startWith(true, false);
    expect(onStart).not.toHaveBeenCalled();
    await startWith(true);
    expect(onStart).toHaveBeenCalledTimes(1);
  },
);

it('takes a double press for one', async () => {
  const { update, onPause } = show();
  update({ state: recordingState(running) });
  press('Pause');
  expect(onPause).not.toHaveBeenCalled();
  await pass(1000);
  press('Pause');
  expect(onPause).toHaveBeenCalledTimes(1);
});

it('keeps rain and sleeves from the controls until the lock is held', async () => {
  const { onPause } = show({
    state: recordingState(running),
    athleteHeader: <Text>Messages</Text>,
  });
  press('Lock controls');
  press('Pause');
  expect(onPause).not.toHaveBeenCalled();
  expect(screen.getByText('Messages').closest('[aria-hidden=true]')).toBeTruthy();
  expect(screen.getByRole('tab', { name: 'Laps' }).getAttribute('aria-disabled')).toBe('true');
  const lock = button('Hold to unlock');
  fireEvent.mouseDown(lock);
  await pass(1200);
  fireEvent.mouseUp(lock);
  press('Pause');
  expect(onPause).toHaveBeenCalledTimes(1);
});

it('is unlocked by a key, which nobody can hold, but by no short touch', async () => {
  show({ state: recordingState(running) });
  const touch = { detail: 1 };
  const key = { detail: 0 };
  fireEvent.click(button('Lock controls'), key);
  // It was held for a moment.
  fireEvent.click(button('Hold to unlock'), key);
  await pass(1000);
  fireEvent.click(button('Hold to unlock'), touch);
  await pass(1000);
  fireEvent.click(button('Hold to unlock'), key);
  expect(button('Lock controls')).toBeTruthy();
});

it('finishes once for two presses, and stays open when that failed', async () => {
  let fail = (_: Error) => {};
  const onStop = vi.fn(() => new Promise<void>((_, reject) => void (fail = reject)));
  show({ state: recordingState({ ...running, status: 'paused' }), onStop });
  press('Finish & save');
  press('Save workout');
  fireEvent.click(screen.getByTestId('confirm-finish-recording'));
  expect(onStop).toHaveBeenCalledTimes(1);
  await act(async () => fail(new Error('full')));
  press('Save workout');
  expect(onStop).toHaveBeenCalledTimes(2);
});

it('says what stands in the way, the plan first', () => {
  const state = recordingState({ storageError: true });
  const { update } = show({ state, planError: 'Workout has no structure' });
  expect(screen.getByRole('alert').textContent).toBe('Workout has no structure');
  expect(button('Start workout').getAttribute('aria-disabled')).toBe('true');
  update({ planError: '' });
  expect(screen.getByRole('alert').textContent).toBe('Save failed; check device storage');
});

it('tells of each new lap for a while', async () => {
  const { update } = show({ state: recordingState(running) });
  const { statistics } = recordingState();
  const lap = (index: number) => ({
    index,
    startT: 0,
    endT: 65 * index,
    trigger: 'manual' as const,
    summary: { distance: 0, statistics },
  });
  update({ state: recordingState({ ...running, lapCount: 1, laps: [lap(1)] }) });
  await pass(2000);
  update({ state: recordingState({ ...running, lapCount: 2, laps: [lap(1), lap(2)] }) });
  await pass(3000);
  expect(screen.getByText(/Lap saved/).parentElement?.textContent).toBe('Lap saved 2 · 02:10');
  await pass(600);
  expect(screen.queryByText(/Lap saved/)).toBeNull();
});

it('survives a page that fails to draw, and tries it again with the next recording', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const broken = { ...workoutPlan(), steps: undefined as never };
  const { update, onPause } = show({ state: recordingState(running), plan: broken });
  expect(screen.getByText(/Workout display unavailable/)).toBeTruthy();
  await pass(1000);
  press('Pause');
  expect(onPause).toHaveBeenCalled();
  fireEvent.click(screen.getByRole('tab', { name: 'Workout' }));
  update({ state: recordingState({ ...running, sessionId: '2_1' }), plan: workoutPlan() });
  expect(screen.queryByText(/Workout display unavailable/)).toBeNull();
  expect(screen.getByText('Intervals')).toBeTruthy();
});

it('shows the latest figures of a page as soon as it slides in', () => {
  vi.spyOn(document.documentElement, 'clientWidth', 'get').mockReturnValue(390);
  window.dispatchEvent(new Event('resize'));
  const { update } = show({ state: recordingState(running) });
  update({ state: recordingState({ ...running, gpsHasFix: true }) });
  const status = screen.getByText('Waiting for GPS');
  // One of the views around it holds all pages.
  for (let view = status.parentElement; view; view = view.parentElement) {
    view.scrollLeft = 20;
    fireEvent.scroll(view);
  }
  expect(status.textContent).toBe('GPS connected');
});
