// @vitest-environment node
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { type Sandbox, startSandbox } from './server.ts';
import { type Send, signedInAs, signIn } from './testClient.ts';

const TODAY = '2025-03-20';
/**
 * Ninety days with both ends counted. The last one is TODAY, so the last calendar day can be
 * compared with what the other pages show as current.
 */
const RANGE = 'start_date=2024-12-21&end_date=2025-03-20';
// A cyclist, a runner and a swimmer.
const ATHLETES = [101, 103, 107];

interface Sample {
  elapsed_time: number;
  timestamp: number;
  power?: number;
  heart_rate: number;
  speed: number;
  distance: number;
}

/**
 * An empty list gives NaN, which fails a closeness check instead of passing as zero.
 */
const average = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

/**
 * Only full windows count, so a list shorter than the window gives 0. For 1, 3, 5 and two seconds
 * the windows average 2 and 4, and the result is 4.
 */
function bestAverage(values: number[], seconds: number): number {
  let best = 0;
  for (let at = seconds; at <= values.length; at++) {
    best = Math.max(best, average(values.slice(at - seconds, at)));
  }
  return best;
}

let sandbox: Sandbox;
let coach: Send;

// All tests share this sandbox, and port 0 lets the system pick a free port. A test that writes
// must keep off the athletes whose data others compare: the one below that does so uses 102.
beforeAll(async () => {
  sandbox = await startSandbox({ port: 0, today: TODAY });
  coach = await signedInAs(sandbox, 'coach');
});
afterAll(() => sandbox.close());

/**
 * Hands back the data without looking at the status, so a failed request shows up in the
 * expectations that follow.
 */
const read = async (path: string) => (await coach('GET', `/mobile${path}`)).body.data;

describe.each(ATHLETES)('the history of athlete %i', (id) => {
  it('has a training load that follows from the workouts, the same wherever it shows', async () => {
    const days = await read(`/calendar/user/${id}?${RANGE}`);
    // The share of the gap to a day's load that is closed in one day: about 0.024 for 42 days and
    // 0.133 for 7. From zero, a load of 100 lifts ctl by about 2.4 and atl by about 13.3.
    const weight = (constant: number) => 1 - Math.exp(-1 / constant);
    // The first day only supplies starting values. They already contain its own load and
    // everything before the range, so the loop begins with the second day.
    let { ctl, atl } = days[0].today;
    for (const day of days.slice(1)) {
      // A recorded or typed-in load goes before the athlete's report, even when it is 0, because
      // ?? passes over null and undefined only.
      const load = day.workouts
        .map(
          (workout: {
            tss_actual: number | null;
            athlete_outcome: { tss_actual?: number } | null;
          }) => workout.tss_actual ?? workout.athlete_outcome?.tss_actual ?? 0,
        )
        .reduce((sum: number, tss: number) => sum + tss, 0);
      ctl += (load - ctl) * weight(42);
      atl += (load - atl) * weight(7);
      // Zero digits allow a difference of less than 0.5, which leaves room for rounded figures
      // while the sums here run on unrounded.
      expect(day.today.ctl).toBeCloseTo(ctl, 0);
      expect(day.today.atl).toBeCloseTo(atl, 0);
    }
    const { ctl: fitness, atl: fatigue, tsb: form } = days.at(-1).today;
    const overview = await read('/coach/dashboard/overview');
    const seen = overview.athletes.find((each: { id: number }) => each.id === id);
    expect(seen.training_load).toEqual({ ctl: fitness, atl: fatigue, tsb: form });
    expect((await read(`/athlete/home?user_id=${id}`)).today_trends).toEqual(seen.training_load);
  });

  it('has workouts whose figures, laps and zones are those of their samples', async () => {
    const days = await read(`/calendar/user/${id}?${RANGE}`);
    // The latest workout with details, as only those have samples to compare with.
    const last = days
      .flatMap((day: { workouts: { has_details: boolean }[] }) => day.workouts)
      .findLast((workout: { has_details: boolean }) => workout.has_details);
    const { workout } = await read(`/workout/${last.id}`);
    const samples: Sample[] = await read(`/workout/${last.id}/data`);
    // One sample for each second, which is what lets plain averages over samples stand for
    // averages over time.
    expect(samples).toHaveLength(workout.total_time);
    // Negative digits widen the tolerance: -2 accepts less than 50 metres, and -0.3 below accepts
    // about one beat.
    expect(samples.at(-1)?.distance).toBeCloseTo(workout.distance, -2);
    const hearts = samples.map((sample) => sample.heart_rate);
    expect(average(hearts)).toBeCloseTo(workout.heart_rate_average, -0.3);
    expect(Math.max(...hearts)).toBe(workout.heart_rate_maximum);
    expect(workout.tss).toBeCloseTo(workout.tss_actual, 0);
    const { workoutDetails: details } = await read(`/workout/${last.id}/details`);
    const total = (rows: object[], key: string) =>
      rows.reduce((sum, row) => sum + Number((row as Record<string, number>)[key]), 0);
    // Laps and heart rate zones must each divide up the whole workout, with no second lost or
    // counted twice.
    expect(total(details.lap_data, 'total_elapsed_time')).toBe(workout.total_time);
    expect(total(details.zones.hr_zones, 'time_in_seconds')).toBe(workout.total_time);
  });
});

it.each([
  ['power', 'pw_peak'],
  // Several workouts reach the same heart rate: all have to name the same one.
  ['heart_rate', 'hr_peak'],
] as const)(
  'finds a record of %s again in the samples, the peaks and the curve',
  async (series, table) => {
    // The series name serves both as the start of the peak type and as the field of a sample,
    // while the table name picks the peaks and the curve.
    const [record] = await read(
      `/records/history/user/101?peak_type=${series}5min&best_only=1&limit=1&${RANGE}`,
    );
    const samples: Sample[] = await read(`/workout/${record.workout_id}/data`);
    // Power is optional in a sample; a gap counts as zero so that the window keeps its 300
    // seconds.
    const values = samples.map((sample) => sample[series] ?? 0);
    expect(bestAverage(values, 300)).toBeCloseTo(record.value, 0);
    const { workoutDetails } = await read(`/workout/${record.workout_id}/details`);
    const peaks: { interval: number; value: number }[] = Object.values(workoutDetails.peaks[table]);
    // Exact here, unlike the average above: the peaks have to repeat the record's value, not just
    // come near it.
    expect(peaks.find(({ interval }) => interval === 300)?.value).toBe(record.value);
    const { curve } = await read(
      `/analyze/power-duration-curve/user/101?peak_type=${table}&${RANGE}`,
    );
    const point = curve.find((each: { interval: number }) => each.interval === 300);
    expect(point).toMatchObject({ value: record.value, workout_id: record.workout_id });
  },
);

it('tells where a record stands among many, and how few of them a filter leaves', async () => {
  const ask = (filters: string) =>
    read(`/records/comparison/user/101?peak_type=power20min&workout_type_id=2${filters}`);
  const all = await ask('');
  const [record] = await read(
    '/records/history/user/101?peak_type=power20min&workout_type_id=2&all_time=1&best_only=1',
  );
  expect(all).toMatchObject({ status: 'ready', own_value: Math.round(record.value) });
  // The three shares may be rounded one by one, so their sum may miss 100 by a little.
  expect(all.better_percent + all.equal_percent + all.worse_percent).toBeCloseTo(100, 0);
  expect(all.distribution.bins.reduce((sum: number, count: number) => sum + count)).toBe(201);
  expect((await ask('&gender=female')).better_percent).toBeLessThan(all.better_percent);
  // %2B is an encoded plus sign; a bare one in a query would be read as a space.
  expect(await ask('&gender=female&age_group=75%2B')).toMatchObject({
    status: 'insufficient_data',
  });
  // The range has no ride of the athlete's own, which is told apart from having too few others to
  // compare with.
  expect(await ask('&start_date=2001-01-01&end_date=2001-02-01')).toMatchObject({
    status: 'no_record',
  });
});

it('has medical reports that open, with their values on the same day', async () => {
  const days = await read(`/calendar/user/103?${RANGE}`);
  const day = days.findLast((each: { healthDocuments: object[] }) => each.healthDocuments.length);
  const [document] = day.healthDocuments;
  const codes = day.userMetrics.map((set: { unique_code: string }) => set.unique_code);
  expect(codes).toContain(document.unique_code);
  const { saved_metrics } = await read(`/health-documents/${document.id}`);
  expect(saved_metrics).toHaveLength(document.saved_metrics_count);
  // The file is fetched directly because its raw text is needed, so the token has to be sent by
  // hand.
  const token = await signIn(sandbox, 'coach');
  const address = `${sandbox.url}/api/v1/mobile/health-documents/${document.id}/file`;
  const file = await fetch(address, { headers: { Authorization: `Bearer ${token}` } });
  const pdf = await file.text();
  // A PDF names the byte offset of its cross-reference table after startxref. Characters can stand
  // in for bytes as long as the text before the table is one byte each. If nothing matches,
  // slice(NaN) starts at the top of the file and the check fails.
  expect(pdf.slice(Number(/startxref\n(\d+)/.exec(pdf)?.[1]))).toMatch(/^xref/);
});

it('moves load, records and thresholds when a workout or an FTP changes', async () => {
  const home = '/athlete/home?user_id=102';
  const before = (await read(home)).today_trends;
  const workout = {
    title: 'x',
    workout_type_id: 2,
    workout_day: `${TODAY} 00:00:00`,
    tss_actual: 300,
  };
  const added = await coach('POST', '/mobile/workout/create-workout', {
    user_id: 102,
    data: { workout, comments: null },
  });
  // A load of 300 adds about 300 × 0.133 = 40 to the day's atl, so 20 leaves a wide margin.
  expect((await read(home)).today_trends.atl).toBeGreaterThan(before.atl + 20);
  await coach('DELETE', `/mobile/workout/${added.body.data.workout.id}`);
  // Deleting must bring back the exact figures, so no trace of the added load may linger.
  expect((await read(home)).today_trends).toEqual(before);

  // Method 21 has seven power zones. Half values round up, as in 250 × 0.55 = 137.5 to 138, and
  // the last end is twenty times the FTP.
  const zones = { zone_type: 'power', calculation_method: 21, ftp: 250 };
  await coach('PATCH', '/mobile/user/102/calculate-zones', zones);
  const { power_zones } = (await read('/account/athlete-zones/user/102')).zones;
  expect(power_zones.zones.map((zone: { maximum: number }) => zone.maximum)).toEqual([
    138, 188, 225, 263, 300, 375, 5000,
  ]);
});

it('is the same for the same seed, and different for another', async () => {
  const days = async (seed: number) => {
    const other = await startSandbox({ port: 0, today: TODAY, seed });
    const send = await signedInAs(other, 'coach');
    const { body } = await send('GET', `/mobile/calendar/user/101?${RANGE}`);
    await other.close();
    return body.data;
  };
  const own = await read(`/calendar/user/101?${RANGE}`);
  // The shared sandbox was started without a seed, so this also ties the default to seed 1. It
  // holds only while no earlier test has changed athlete 101.
  expect(await days(1)).toEqual(own);
  expect(await days(2)).not.toEqual(own);
});
