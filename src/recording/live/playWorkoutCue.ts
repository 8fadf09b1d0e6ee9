import { monotonicNow } from '#/platform/device';
import { ownNativeModule } from '#/platform/nativeModules';
import { sleep } from '#/platform/sleep';
import { playSound } from '#/platform/sound';
import { vibrate } from '#/platform/vibration';
import { cueToneSource } from './cueTone';

const VIBRATION_MS = 150;
/** What comes together is one signal. */
const LEAST_PAUSE_MS = 750;
/** A sound that hangs must not silence those after it. */
const LONGEST_SOUND_MS = 2000;

let busy = false;
let lastAt = Number.NEGATIVE_INFINITY;

async function sound(): Promise<unknown> {
  const runtime = ownNativeModule('XeltoRecordingRuntime');
  return runtime?.playCue ? runtime.playCue() : playSound(await cueToneSource());
}

/** A short vibration and a tone: something has happened that the athlete should look at. */
export async function playWorkoutCue(): Promise<void> {
  const now = monotonicNow();
  if (busy || now - lastAt < LEAST_PAUSE_MS) return;
  lastAt = now;
  busy = true;
  try {
    vibrate(VIBRATION_MS);
    await Promise.race([sound(), sleep(LONGEST_SOUND_MS)]);
  } catch {
    // The recording goes on in silence.
  } finally {
    busy = false;
  }
}
