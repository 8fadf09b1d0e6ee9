import { expect, it, onTestFinished, vi } from 'vitest';
import { subscribeAppFront, untilAsked, whileAsking } from './appState';

function turn(state: 'hidden' | 'visible'): void {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
  document.dispatchEvent(new Event('visibilitychange'));
}

it('hears of the return to the app, and not of a question that the system laid over it', async () => {
  const returned = vi.fn();
  const stop = subscribeAppFront(returned);
  await whileAsking(async () => turn('hidden'));
  // Phones report the answer first.
  turn('visible');
  expect(returned).not.toHaveBeenCalled();
  turn('hidden');
  turn('visible');
  expect(returned).toHaveBeenCalledTimes(1);
  stop();
});

/** A question that is answered late, if ever. */
function ask() {
  let answer = () => {};
  const answered = whileAsking(
    () =>
      new Promise<void>((resolve) => {
        answer = resolve;
      }),
  );
  return { answered, answer: () => answer() };
}

it('takes a question for over once the app is in front again, answered or not', async () => {
  const returned = vi.fn();
  const stop = subscribeAppFront(returned);
  const first = ask();
  turn('hidden');
  turn('visible');
  expect(returned).not.toHaveBeenCalled();
  turn('hidden');
  turn('visible');
  expect(returned).toHaveBeenCalledTimes(1);
  // Its late answer doesn't end another one.
  ask();
  first.answer();
  await first.answered;
  turn('hidden');
  turn('visible');
  expect(returned).toHaveBeenCalledTimes(1);
  stop();
});

it('knows the way back from one question when the next is put already', async () => {
  const returned = vi.fn();
  const stop = subscribeAppFront(returned);
  await whileAsking(async () => turn('hidden'));
  const next = ask();
  turn('visible');
  turn('hidden');
  turn('visible');
  expect(returned).not.toHaveBeenCalled();
  next.answer();
  stop();
});

it('ends a question also for whoever had locked the phone before it was put', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  turn('hidden');
  const over = vi.fn();
  void untilAsked(async () => undefined).then(over);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(over).not.toHaveBeenCalled();
  turn('visible');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(over).toHaveBeenCalled();
});
