/*
 * Plays long random sequences of rides, readings, pauses, full disks and app restarts against the
 * recording engine on a simulated phone. After each successful stop, and after a restart once some
 * seconds are known to be stored, the recording is checked for agreement between samples, laps and
 * totals. A second test ends the app at fixed moments and measures how many seconds are lost. The
 * choices of a run come from its seed, so a failure can be played again.
 */
import { expect, it } from 'vitest';
import { randomFrom } from '../../../sandbox/data/random';
import { encodeFit } from '../export/encodeFit';
import type { FinishedRecording, WorkoutPlan } from '../types';
import { createPhone } from './phone.fixture';

/**
 * Together 300 runs of 120 events make 36,000 events.
 */
const RUNS = 300;
const EVENTS = 120;
/** A late fix brings the way of ten seconds at once, also after the last sample. */
const LAST_METRES = 130;

const plan: WorkoutPlan = {
  id: 5,
  userId: 7,
  title: 'Short steps',
  sport: 'cycling',
  steps: [10, 30, null, 60].map((duration) => ({
    name: 'x',
    unit: 'W',
    duration,
    distance: null,
    metric: 'power',
    low: 100,
    high: 200,
  })),
};

/**
 * Holds for a recording from `stop` as well as for one read back after a restart.
 */
function expectWhole({ samples, laps, summary, ...rest }: FinishedRecording) {
  const last = samples.at(-1);
  expect(rest.incomplete).toBeUndefined();
  expect(summary.elapsedTime).toBe(last?.t);
  expect(summary.movingTime).toBe(last?.movingTime);
  expect(Math.abs(summary.distance - (last?.distance ?? 0))).toBeLessThan(LAST_METRES);
  samples.slice(1).forEach((sample, index) => {
    // `slice(1)` shifts the list by one, so the same index in `samples` is the sample before.
    const before = samples[index];
    expect(sample.t).toBeGreaterThan(before?.t ?? 0);
    expect(sample.ts).toBeGreaterThan(before?.ts ?? 0);
    expect(sample.distance).toBeGreaterThanOrEqual(before?.distance ?? 0);
  });
  // Laps must join without a gap: ends at 20, 45 and 60 require starts at 0, 20 and 45.
  expect(laps.map(({ startT }) => startT)).toEqual(
    [0, ...laps.map(({ endT }) => endT)].slice(0, -1),
  );
  expect(laps.at(-1)?.endT).toBe(last?.t);
  const ridden = laps.reduce((sum, lap) => sum + lap.summary.distance, 0);
  expect(Math.abs(ridden - summary.distance)).toBeLessThan(LAST_METRES);
  // Has no expectation of its own: the export passes if it doesn't throw.
  encodeFit({ samples, laps, summary, ...rest });
}

async function playDay(seed: number) {
  const random = randomFrom(seed);
  const below = (limit: number) => random.whole(0, limit - 1);
  const phone = createPhone();
  // Both are replaced by `kill`, so the helpers below must read these variables afresh and not
  // keep an engine.
  let { engine, storage } = phone.launch();
  let metres = 0;
  /** What the phone has taken for certain of the recording under way. */
  let safe = 0;
  // Sample counts by session id, compared with the disk once more at the end of the run.
  const finished = new Map<string, number>();
  const unlessRefused = (work: () => void) => {
    try {
      work();
    } catch (error) {
      // A refusal is fine with a full disk or before the first whole second; any other error fails
      // the run.
      const isAllowed = phone.disk.full || engine.getState().elapsedTime < 1;
      if (!isAllowed) throw error;
    }
  };
  const stop = () => {
    const recording = engine.stop();
    expectWhole(recording);
    finished.set(recording.sessionId, recording.samples.length);
  };
  const kill = async () => {
    // Read before the launch, which replaces the engine and loses what it had in memory.
    const { sessionId, elapsedTime } = engine.getState();
    ({ engine, storage } = phone.launch());
    // With nothing known to be stored, there is no promise to check.
    if (!sessionId || safe === 0) return;
    const left = await storage.readRecording(sessionId);
    expectWhole(left);
    expect(left.summary.elapsedTime).toBeGreaterThanOrEqual(safe);
    expect(left.summary.elapsedTime).toBeLessThanOrEqual(elapsedTime);
    finished.set(sessionId, left.samples.length);
  };
  /** As many fixes as there are, a second apart. */
  const ride = (seconds: number) => {
    // Time passes between the fixes, but they arrive as one batch, as after a locked screen.
    const fixes = Array.from({ length: seconds }, () => {
      phone.pass(1000);
      metres += below(12);
      return phone.fixAt(metres);
    });
    phone.sendFixes(...fixes);
  };

  // Entries that appear twice are picked twice as often.
  const happenings = [
    () => phone.pass(below(1500)),
    () => phone.pass(below(1500)),
    () => phone.pass(below(25_000)),
    () => engine.setHr(random.pick([null, 0, 90 + below(90)])),
    () => engine.setPower(random.pick([null, below(400)])),
    () => engine.setSpeed(random.pick([null, 0, below(45)])),
    () => ride(1),
    () => ride(1),
    () => ride(5),
    () => phone.failWatch(),
    () => phone.front(),
    () => engine.lap(),
    () => engine.pause(),
    () => unlessRefused(() => engine.resume()),
    () => unlessRefused(() => engine.resume()),
    () => engine.checkpoint(),
    () => void (phone.locked = !phone.locked),
    () => void (phone.disk.full = below(4) === 0),
    () => void (phone.located = below(4) > 0),
    () => below(6) === 0 && unlessRefused(stop),
    () => below(6) === 0 && kill(),
    // The number of chunks is lost on the way.
    () => void phone.disk.texts.delete(`chunk_count_${engine.getState().sessionId}`),
  ];
  for (let event = 0; event < EVENTS; event += 1) {
    // True at first and again after a stop or a restart. The disk gets room here, as a start has
    // to store its session.
    if (engine.getStatus() === 'idle') {
      safe = 0;
      phone.disk.full = false;
      const workout = random.pick([undefined, plan]);
      await engine.start({ userId: 7, sportType: 'cycling', workout, autoLapMeters: 500 });
    }
    await random.pick(happenings)();
    const { storageError, elapsedTime } = engine.getState();
    if (!phone.disk.full && below(10) === 0) {
      engine.checkpoint();
      // The elapsed time was read before the checkpoint, so it is a lower limit for what the disk
      // now holds. After an earlier storage error the old limit stays.
      safe = storageError ? safe : elapsedTime;
    }
  }
  await kill();
  // Later sessions and restarts must not have touched recordings that were already complete.
  for (const [id, count] of finished) {
    expect((await storage.readRecording(id)).samples).toHaveLength(count);
  }
  // There may be more, since sessions cut off with nothing known to be stored are not in
  // `finished`.
  expect(storage.getAllSessions().length).toBeGreaterThanOrEqual(finished.size);
}

it('keeps every stored second, and totals that agree with them, whatever happens', async () => {
  for (let seed = 1; seed <= RUNS; seed += 1) {
    await playDay(seed).catch((error) => {
      // Names the seed, which is enough to repeat the failing run.
      throw new Error(`Seed ${seed}: ${error.message}`, { cause: error });
    });
  }
});

it('loses five seconds at most when it is ended at any moment, and none of the first', async () => {
  for (let moment = 1000; moment < 40_000; moment += 700) {
    const phone = createPhone();
    const { engine } = phone.launch();
    const id = await engine.start({ userId: 7, sportType: 'running' });
    phone.pass(moment);
    const { elapsedTime } = engine.getState();
    // A second launch on the same disk, without a stop, stands for the app being ended.
    const { storage } = phone.launch();
    const kept = storage.readWhatIsLeft(id).samples.length;
    // The first five chunks are written at once, later ones after five seconds. Ended at 10.8
    // seconds, 10 were counted and 5 kept, which is just allowed; up to 5 counted seconds none may
    // be missing.
    expect(elapsedTime - kept).toBeLessThanOrEqual(elapsedTime > 5 ? 5 : 0);
    expect(storage.getOfferedSessions(7)).toMatchObject([{ id }]);
  }
});
