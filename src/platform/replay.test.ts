/*
 * Plays the replay module against a fake recorder under fake timers. The fake notes in the shared
 * `screen` state what it is told, and `show` hands over a view through the mask's ref, as React
 * would. Every 10 ms a sample is taken: it fails if the recorder runs, the screen is uncovered and
 * some shown view isn't masked yet.
 */
import type { View } from 'react-native';
import { expect, it, vi } from 'vitest';
import { replayMask, startReplay } from './replay.ts';

const NATIVE_MS = 100;

/** The recorder as its package drives it: it finds a view some time after it was told to mask it. */
const screen = vi.hoisted(() => ({
  recorded: false,
  covered: false,
  shown: new Set<unknown>(),
  masked: new Set<unknown>(),
}));
vi.mock('react-native-ux-cam', () => ({
  OcclusionType: {},
  default: {
    startWithConfiguration: () => {
      screen.recorded = true;
    },
    occludeSensitiveScreen: (on: boolean) => {
      screen.covered = on;
    },
    // A view counts as masked 110 ms after the call: 10 until it is named and 100 more until it is
    // found.
    occludeSensitiveView: (view: unknown) =>
      setTimeout(() => setTimeout(() => screen.masked.add(view), NATIVE_MS), 10),
  },
}));

const show = (view: object) => {
  screen.shown.add(view);
  (replayMask.ref as (view: View) => void)(view as View);
};

it('takes no picture of a view that is not masked yet', async () => {
  vi.useFakeTimers();
  // Loaded beforehand, so that the module's own dynamic import needn't wait for real loading,
  // which fake timers don't drive.
  await import('react-native-ux-cam');
  const options = { tagScreens: true, recogniseGestures: true, manySessions: true };
  const pass = async (ms: number) => {
    for (let at = 0; at < ms; at += 10) {
      await vi.advanceTimersByTimeAsync(10);
      const open = [...screen.shown].some((view) => !screen.masked.has(view));
      expect(screen.recorded && !screen.covered && open, `after ${at} ms`).toBe(false);
    }
  };
  show({ name: 'there before the start' });
  startReplay('key', { ...options, logNetwork: false, hideTextFields: true });
  // After 60 ms the first cover still has 210 of its 270 ms to go, so the next view must make it
  // start over.
  await pass(60);
  show({ name: 'comes while others are looked for' });
  await pass(1000);
  // Without this the samples would also pass if nothing was ever recorded, or if the cover stayed
  // on for good.
  expect(screen).toMatchObject({ recorded: true, covered: false });
  show({ name: 'of a later screen' });
  await pass(1000);
  expect(screen.covered).toBe(false);
  vi.useRealTimers();
});
