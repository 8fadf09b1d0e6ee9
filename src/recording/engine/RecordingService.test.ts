/*
 * Runs the recording engine on a simulated phone whose clock, lock, disk and positions each test
 * sets by hand. Most tests go through begin, which starts a ride and returns the phone, engine,
 * storage and session id. They then pass time, feed readings or positions, and compare state,
 * events and finished samples. Launching the same phone again gives a storage that reads what was
 * really saved.
 */
import { beforeAll, expect, it, vi } from 'vitest';
import { DebugLogger } from '#/backend/services/logger';
import { loadAppTexts } from '#/locale/translate';
import type { RecordingSample, RecordingStartOptions, WorkoutPlan } from '../types';
import { createPhone } from './phone.fixture';

beforeAll(loadAppTexts);

const RIDE: RecordingStartOptions = { userId: 7, sportType: 'cycling' };

async function begin(options: Partial<RecordingStartOptions> = {}) {
  const phone = createPhone();
  const { engine, storage } = phone.launch();
  const id = await engine.start({ ...RIDE, ...options });
  return { phone, engine, storage, id };
}
const times = (samples: RecordingSample[]) => samples.map(({ t }) => t);
/**
 * For 3 this is [1, 2, 3]: the sample times of a recording without gaps.
 */
const seconds = (count: number) => Array.from({ length: count }, (_, at) => at + 1);

it('records a ride second by second and hands it over', async () => {
  const { phone, engine, storage, id } = await begin({ autoLapMeters: 1000, workoutTypeId: 3 });
  const events: string[] = [];
  engine.on('status', (status) => events.push(status));
  engine.on('lap', ({ endT }) => events.push(`lap ${endT}`));
  // 36 km/h is 10 m a second, so 250 s make 2500 m, with automatic laps at 100 s and 200 s and 50
  // s left over.
  for (let second = 0; second < 250; second += 1) {
    engine.setHr(140);
    engine.setPower(200);
    engine.setSpeed(36);
    phone.pass(1000);
  }
  expect(engine.getState()).toMatchObject({
    elapsedTime: 250,
    movingTime: 250,
    distance: expect.closeTo(2500),
    avgPower3s: 200,
    lapCount: 2,
    lapStartTime: 200,
    powerInsights: { normalizedPower: expect.closeTo(200) },
    hrHistory: Array(60).fill(140),
  });
  const finished = engine.stop();
  expect(finished).toMatchObject({
    sessionId: id,
    userId: 7,
    workoutTypeId: 3,
    startedAt: '2023-11-14T22:13:20.000Z',
    summary: { elapsedTime: 250 },
  });
  expect(times(finished.samples)).toEqual(seconds(250));
  // The tenth sample closes second 10, so its stamp is the start plus 10,000 ms and its distance
  // 100 m.
  expect(finished.samples[9]).toEqual({
    t: 10,
    ts: 1_700_000_010_000,
    clock: 1,
    distance: expect.closeTo(100),
    movingTime: 10,
    hr: 140,
    power: 200,
    speed: 36,
  });
  expect(finished.laps.map(({ startT, endT, trigger }) => [startT, endT, trigger])).toEqual([
    [0, 100, 'auto'],
    [100, 200, 'auto'],
    [200, 250, 'manual'],
  ]);
  // The listeners were added after the start, so its status is not heard. Stopping passes through
  // "paused", and the last lap, from 200 to 250 s, raises no lap event.
  expect(events).toEqual(['lap 100', 'lap 200', 'paused', 'finished']);
  expect(storage.getSession(id)?.awaitsUpload).toBe(true);
  expect(engine.getStatus()).toBe('idle');
  expect(() => engine.stop()).toThrow('No active recording');
});

// Up to 10 s a gap is filled with one sample per second; at 11 s there is a single sample at its
// end.
it.each([
  [10, seconds(10)],
  // Nobody knows what happened in a longer gap.
  [11, [11]],
])('makes samples of a gap of %i s', async (gap, expected) => {
  const { phone, engine } = await begin();
  // While locked, the passing time makes no samples by itself; the heart rate that follows has to
  // bring the engine up to date.
  phone.locked = true;
  phone.pass(gap * 1000);
  engine.setHr(140);
  expect(times(engine.stop().samples)).toEqual(expected);
});

it('counts nothing twice within a second', async () => {
  const { phone, engine } = await begin();
  phone.locked = true;
  // The first reading counts one whole second and leaves 500 ms, too little for the other two
  // readings to count or tell anything.
  phone.pass(1500);
  const told = vi.fn();
  engine.on('state', told);
  for (let reading = 0; reading < 3; reading += 1) engine.setHr(140);
  expect(told).toHaveBeenCalledTimes(1);
  engine.pause();
  phone.pass(60_000);
  engine.resume();
  // The half second before the pause is gone.
  phone.pass(900);
  engine.setHr(140);
  // Had the 500 ms from before the pause been kept, 900 ms more would already have made the second
  // one.
  expect(engine.getState().elapsedTime).toBe(1);
  phone.pass(100);
  engine.setHr(140);
  expect(engine.getState().elapsedTime).toBe(2);
});

it('goes on behind a locked screen with every sign of a sensor, and saves', async () => {
  const { phone, engine, id } = await begin({ sportType: 'heartRate' });
  phone.locked = true;
  // Power doesn't belong to this sport, so it must not turn up in the samples.
  engine.setPower(200);
  for (let second = 1; second <= 3600; second += 1) {
    phone.pass(1000);
    engine.setHr(120);
  }
  // Read from the disk while the recording is still unfinished; at most the last five seconds may
  // be missing.
  const { samples } = await phone.launch().storage.readRecording(id);
  expect(samples.length).toBeGreaterThanOrEqual(3595);
  expect(samples.at(-1)).toMatchObject({ hr: 120, distance: 0 });
  expect(samples.at(-1)).not.toHaveProperty('power');
  expect(phone.isWatched).toBe(false);
});

it('draws the way from positions that come five at a time', async () => {
  const { phone, engine } = await begin({ sportType: 'running' });
  phone.locked = true;
  const waiting = [];
  for (let second = 1; second <= 120; second += 1) {
    phone.pass(1000);
    // One position a second, 4 m apart, makes 14.4 km/h.
    waiting.push(phone.fixAt(second * 4));
    if (second % 5 === 0) phone.sendFixes(...waiting.splice(0));
  }
  const { samples, summary } = engine.stop();
  // The first position lies at 4 m and the last at 480 m, so the way between them is 476 m.
  expect(summary.distance).toBeCloseTo(476);
  expect(times(samples)).toEqual(seconds(120));
  // Samples must take the position of their own second. Repeating the latest one until the next
  // batch would give only about 24 different latitudes.
  expect(new Set(samples.map(({ lat }) => lat)).size).toBeGreaterThan(110);
  expect(Math.max(...samples.map(({ speed = 0 }) => speed))).toBeCloseTo(14.4);
});

it('looks for the position again until there is one', async () => {
  const phone = createPhone();
  phone.located = false;
  const { engine } = phone.launch();
  await engine.start(RIDE);
  phone.located = true;
  // A failed watch is tried again ten seconds after the last try, so 9 s must not be enough.
  phone.pass(9000);
  expect(phone.isWatched).toBe(false);
  phone.pass(1000);
  phone.sendFixes(phone.fixAt(0));
  expect(engine.getState()).toMatchObject({ gpsHasFix: true, gpsAccuracy: 5 });
  phone.failWatch();
  expect(engine.getState().gpsHasFix).toBe(false);
  // Coming to the front tries at once, without waiting out the ten seconds.
  phone.front();
  expect(phone.isWatched).toBe(true);
  engine.pause();
  // A pause keeps the watch open; only the stop ends it.
  expect(phone.isWatched).toBe(true);
  engine.stop();
  expect(phone.isWatched).toBe(false);
});

it('joins no way across a pause', async () => {
  const { phone, engine } = await begin();
  const ride = (from: number, to: number) => {
    for (let metres = from; metres <= to; metres += 10) {
      phone.pass(1000);
      phone.sendFixes(phone.fixAt(metres));
    }
  };
  ride(0, 100);
  engine.pause();
  ride(110, 150);
  engine.resume();
  // Made before the athlete went on, and handed over after it.
  phone.pass(1000);
  // Stamped two seconds before the ride went on, so it belongs to the pause although it arrives
  // later.
  const late = { ...phone.fixAt(160), stamp: phone.time - 3000 };
  phone.sendFixes(late, phone.fixAt(170));
  ride(180, 200);
  // 100 m before the pause, and 30 m from 170 to 200 after it. The stretch from 100 to 170 is not
  // counted.
  expect(engine.getState().distance).toBeCloseTo(130);
});

it('pauses when the phone is full, and loses nothing once there is room', async () => {
  const { phone, engine, id } = await begin();
  const alarm = vi.fn();
  engine.on('storagePause', alarm);
  phone.pass(30_000);
  phone.disk.full = true;
  phone.pass(60_000);
  // A failed save is shown at first, while recording goes on in memory.
  expect(engine.getState()).toMatchObject({ status: 'recording', storageError: true });
  phone.pass(120_000);
  expect(alarm).toHaveBeenCalledTimes(1);
  expect(engine.getStatus()).toBe('paused');
  const recorded = engine.getState().elapsedTime;
  // The pause came no later than two minutes after the disk filled up at 30 s.
  expect(recorded).toBeLessThanOrEqual(150);
  expect(() => engine.resume()).toThrow('فضای ذخیره‌سازی');
  expect(() => engine.stop()).toThrow('ذخیره روی گوشی ناموفق بود');
  phone.disk.full = false;
  engine.resume();
  phone.pass(5000);
  expect(engine.getState().storageError).toBe(false);
  const { samples, laps } = engine.stop();
  // What was recorded while the disk was full is still there, without a gap or a repeat.
  expect(times(samples)).toEqual(seconds(recorded + 5));
  // One lap ends where the recording halted and the other at the stop, five seconds later.
  expect(laps.map(({ endT }) => endT)).toEqual([recorded, recorded + 5]);
  expect((await phone.launch().storage.readRecording(id)).laps).toEqual(laps);
});

it('finishes although a part of the recording is damaged', async () => {
  const { phone, engine, id } = await begin();
  phone.pass(60_000);
  // Text that can't be parsed, in place of one stored part of the samples.
  phone.disk.texts.set(`samples_${id}_3`, '[{');
  const finished = engine.stop();
  expect(finished.incomplete).toBe(true);
  // Losing that part may cost at most six of the 60 seconds, and the result is marked incomplete.
  expect(finished.samples.length).toBeGreaterThanOrEqual(54);
  expect(engine.getStatus()).toBe('idle');
});

it('counts each lap once when a finish fails and the ride goes on', async () => {
  const { phone, engine } = await begin();
  const ride = () => {
    for (let second = 0; second < 30; second += 1) {
      engine.setSpeed(36);
      phone.pass(1000);
    }
  };
  ride();
  phone.disk.full = true;
  // The failed finish must neither lose the lap nor let its 300 m count again in the next one.
  expect(() => engine.stop()).toThrow();
  phone.disk.full = false;
  engine.resume();
  ride();
  const { laps } = engine.stop();
  expect(laps.map(({ summary }) => Math.round(summary.distance))).toEqual([300, 300]);
});

/**
 * The first step ends by itself after 20 s; the second has no duration or distance, so only the
 * athlete can end it.
 */
const plan: WorkoutPlan = {
  id: 5,
  userId: 7,
  title: 'Two steps',
  sport: 'cycling',
  steps: [
    { name: 'On', duration: 20, distance: null, metric: 'power', low: 200, high: 250, unit: 'W' },
    { name: 'Off', duration: null, distance: null, metric: null, low: null, high: null, unit: 'W' },
  ],
};

it('follows a workout: steps are laps, and the lap button ends a step', async () => {
  const { phone, engine, storage, id } = await begin({ workout: plan, autoLapMeters: 500 });
  const cues: string[] = [];
  engine.on('workoutCue', (cue) => cues.push(`${cue} ${engine.getState().elapsedTime}`));
  engine.on('lap', ({ endT }) => cues.push(`lap ${endT}`));
  for (let second = 0; second < 30; second += 1) {
    // Half of the step's lower limit, which brings a "low" cue at 4 s and again at 14 s.
    engine.setPower(100);
    phone.pass(1000);
  }
  expect(storage.getUnfinishedSession()?.workout?.title).toBe('Two steps');
  expect(engine.getState()).toMatchObject({ autoLapMeters: 0, workout: { index: 1, total: 2 } });
  expect(engine.getState().workoutHistory.at(10)).toMatchObject({ index: 0, value: 100 });
  engine.lap();
  // The workout is already complete and no time has passed since the last lap, so this press adds
  // neither cue nor lap.
  engine.lap();
  expect(engine.getState().workout?.complete).toBe(true);
  // The step that ends by itself at 20 s gives a cue but no lap event, although its lap is in the
  // finished recording.
  expect(cues).toEqual(['low 4', 'low 14', 'step 20', 'step 30', 'lap 30']);
  expect(engine.stop().laps.map(({ endT }) => endT)).toEqual([20, 30]);
  expect(id).toContain('_7');
});

it('refuses to begin what cannot be recorded', async () => {
  const phone = createPhone();
  const { engine, storage } = phone.launch();
  await expect(engine.start({ ...RIDE, userId: 0 })).rejects.toThrow('Select an athlete');
  // The plan belongs to user 7, so user 9 can't record it.
  await expect(engine.start({ ...RIDE, userId: 9, workout: plan })).rejects.toThrow('mismatch');
  phone.disk.full = true;
  await expect(engine.start(RIDE)).rejects.toThrow('full');
  expect(engine.getStatus()).toBe('idle');
  // A start that fails must leave no session behind.
  expect(storage.getAllSessions()).toEqual([]);
  phone.disk.full = false;
  // Two presses in a row.
  const [first, second] = await Promise.allSettled([engine.start(RIDE), engine.start(RIDE)]);
  // The second call comes before the first has finished, and must be refused already then.
  expect([first.status, second.status]).toEqual(['fulfilled', 'rejected']);
  phone.pass(500);
  // Half a second holds no full sample, so there is nothing to finish yet; the recording goes on
  // and gets its one sample at 1 s.
  expect(() => engine.stop()).toThrow('چند ثانیه صبر کنید');
  phone.pass(1000);
  expect(engine.stop().samples).toHaveLength(1);
  expect(storage.getAllSessions()).toHaveLength(1);
});

it('tells every listener, and logs a failing one once a recording', async () => {
  const logged = vi.spyOn(DebugLogger, 'exception');
  const phone = createPhone();
  const { engine } = phone.launch();
  const heard = vi.fn();
  engine.on('state', () => {
    throw new Error('broken');
  });
  engine.on('state', async () => {
    throw new Error('broken later');
  });
  engine.on('state', heard);
  await engine.start(RIDE);
  phone.pass(3000);
  // The rejection of the async listener is handled in a microtask, after the emit has returned.
  await Promise.resolve();
  // Once for the start and once for each of the three seconds.
  expect(heard).toHaveBeenCalledTimes(4);
  // Two listeners fail, but failures are counted by event, so the second adds no entry.
  expect(logged).toHaveBeenCalledTimes(1);
  engine.off('state', heard);
  phone.pass(1000);
  expect(heard).toHaveBeenCalledTimes(4);
});
