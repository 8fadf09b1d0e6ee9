/*
 * Checks the order of what a voice session reports, using a fake capture, a fake transcriber and a
 * fake clock. Every callback pushes into one list, so status, seconds, text and failures can be
 * compared as a single sequence. The tests hold promises open to reach the moments between two
 * steps.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { WorkoutVoiceSession } from './WorkoutVoiceSession';

/** What the session told, in order. */
let told: unknown[];
const capture = { start: vi.fn(), stop: vi.fn(), dispose: vi.fn() };
const transcribe = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  told = [];
  // The reset drops overrides from the previous test, such as a rejecting start or a dispose that
  // never ends; by default each step succeeds at once.
  for (const work of Object.values(capture)) work.mockReset().mockResolvedValue(undefined);
  transcribe.mockReset().mockResolvedValue(' easy ride ');
});
afterEach(() => void vi.useRealTimers());

const begin = () => {
  const session = new WorkoutVoiceSession({
    createCapture: () => capture,
    transcribe,
    onStatus: (status) => told.push(status),
    onElapsed: (seconds) => told.push(seconds),
    onTranscript: (text) => told.push({ text }),
    onError: (failure) => told.push(failure),
  });
  void session.start();
  return session;
};
/**
 * Even 0 ms is useful: the async variant lets settled promises run their continuations.
 */
const later = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

/** A promise that the test settles. */
function pending<Value>() {
  let settle = (_: Value) => {};
  const promise = new Promise<Value>((resolve) => {
    settle = resolve;
  });
  return { promise, settle };
}

test('a recording ends by itself after a minute', async () => {
  begin();
  // Ten seconds past the limit, yet the last count is 60 and the capture is disposed once, so the
  // timer stopped with the recording.
  await later(70_000);
  expect(told.slice(0, 3)).toEqual(['requesting', 0, 'recording']);
  expect(told.slice(-4)).toEqual([60, 'transcribing', { text: 'easy ride' }, 'idle']);
  expect(capture.dispose).toHaveBeenCalledTimes(1);
});

test('what is cancelled says nothing more, however late it ends', async () => {
  const asked = pending<void>();
  capture.start.mockReturnValue(asked.promise);
  const session = begin();
  // The first start still holds the capture, so this press returns without a report or a second
  // capture start.
  await session.start();
  await session.cancel();
  asked.settle();
  await later();
  expect(told).toEqual(['requesting', 0, 'idle', 0]);
  expect(capture.start).toHaveBeenCalledTimes(1);

  const heard = pending<string>();
  transcribe.mockReturnValue(heard.promise);
  const second = begin();
  await later();
  void second.stop();
  await later();
  // A silent cancel during transcription; the list is emptied next so that any late report would
  // show.
  await second.cancel(false);
  told = [];
  heard.settle('too late');
  await later(1000);
  expect(told).toEqual([]);
});

test.each<[string, () => void, unknown]>([
  ['the microphone is refused', () => capture.start.mockRejectedValue('no'), 'no'],
  ['nothing can be heard', () => transcribe.mockResolvedValue('  '), new Error('empty')],
])(
  'when %s, the next press begins anew while the first is cleared away',
  async (_, arrange, failure) => {
    arrange();
    // A dispose that never settles shows that a new start doesn't wait for the old clean-up.
    capture.dispose.mockReturnValue(new Promise(() => undefined));
    const session = begin();
    await later();
    void session.stop();
    await later();
    expect(told.slice(-2)).toEqual(['error', failure]);
    void session.start();
    expect(told.slice(-2)).toEqual(['requesting', 0]);
  },
);
