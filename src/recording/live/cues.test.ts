import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { cueTone } from './cueTone';

const playSound = vi.hoisted(() => vi.fn<() => Promise<void>>());
vi.mock('#/platform/sound', () => ({ playSound }));

beforeEach(() => {
  vi.useFakeTimers();
  playSound.mockReset().mockResolvedValue();
});
afterEach(() => void vi.useRealTimers());

it('makes a tone that players know, and that swells and fades', () => {
  const tone = cueTone();
  const data = new DataView(tone.buffer);
  const name = (at: number) => new TextDecoder().decode(tone.subarray(at, at + 4));
  expect([tone.length, name(0), name(8), name(36)]).toEqual([4044, 'RIFF', 'WAVE', 'data']);
  expect([4, 16, 24, 28, 40].map((at) => data.getUint32(at, true))).toEqual([
    4036, 16, 8000, 16_000, 4000,
  ]);
  expect([44, 46, 48, 4042].map((at) => data.getInt16(at, true))).toEqual([0, 96, 295, -96]);
});

it('makes one signal of what comes together, and goes on after a sound that hangs', async () => {
  const { playWorkoutCue } = await import('./playWorkoutCue');
  const after = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    void playWorkoutCue();
    await vi.advanceTimersByTimeAsync(0);
    return playSound.mock.calls.length;
  };
  expect(await after(0)).toBe(1);
  expect(await after(500)).toBe(1);
  expect(await after(300)).toBe(2);
  playSound.mockReturnValue(new Promise(() => undefined));
  expect(await after(800)).toBe(3);
  expect(await after(1500)).toBe(3);
  playSound.mockRejectedValue(new Error('no player'));
  expect(await after(600)).toBe(4);
  expect(await after(800)).toBe(5);
});
