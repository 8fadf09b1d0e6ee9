import { expect, it } from 'vitest';
import { estimateRunningThresholdPace, readinessThresholds } from './thresholds';

const effort = {
  duration_sec: 1800,
  pace_sec_per_km: 300,
  distance_m: 6000,
  quality_score: 0.7,
  confidence: 0.5,
  activity_id: 8,
  activity_date: '2026-05-14 07:00:00',
};
const runner = (...efforts: object[]) => ({
  status: 'ready',
  profile: efforts.map((observed) => ({ duration_sec: 1800, observed })),
});

it.each([
  ['a sound effort', {}, 300],
  ['a gentle slope', { grade_avg: -3 }, 300],
  ['a steep one', { grade_avg: 3.5 }, undefined],
  ['a slope that is no number', { grade_avg: '1' }, undefined],
  ['a distance that tells another pace', { distance_m: 5600 }, undefined],
  ['a gap in the recording', { quality_flags: ['GAP_FILLED'] }, undefined],
  ['a gap in a list without its first flag', { quality_flags: { 1: 'GAP_FILLED' } }, undefined],
  ['another duration', { duration_sec: 1200 }, undefined],
  ['no date', { activity_date: null }, undefined],
])('weighs %s', (_, change, expected) => {
  expect(estimateRunningThresholdPace(runner({ ...effort, ...change }))?.secondsPerKm).toBe(
    expected,
  );
});

it('takes the fastest effort, of a profile that is ready', () => {
  const faster = { ...effort, pace_sec_per_km: 285, distance_m: 6316, activity_id: 9 };
  const profile = runner(effort, faster, effort);
  expect(estimateRunningThresholdPace(profile)).toEqual({
    secondsPerKm: 285,
    activityId: 9,
    date: '2026-05-14',
  });
  expect(estimateRunningThresholdPace({ ...profile, status: 'processing' })).toBeNull();
});

it('trusts the pace of the zones only of somebody who runs', () => {
  const zones = {
    ftp: 0,
    power_zones: { threshold: '250' },
    lt_hr: 171.4,
    speed_zones: { pace_seconds_per_km: 290 },
  };
  const paceOf = (running?: object) => readinessThresholds(zones, running).pace;
  expect(readinessThresholds(zones, null)).toEqual({ ftp: 250, lthr: 171.4, pace: null });
  expect(paceOf({ status: 'ready', processing: { ready: 0 }, profile: [] })).toBeNull();
  expect(paceOf({ status: 'ready', processing: { ready: 1 } })).toBe(290);
  expect(paceOf({ status: 'pending', processing: { ready: 1 } })).toBeNull();
  expect(paceOf(runner({ ...effort, quality_score: 0.1 }))).toBe(290);
});
