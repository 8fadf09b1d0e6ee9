/*
 * Pins down how a step's name picks one of the athlete's zones and how that zone becomes a
 * percentage range. The fixtures give zones in watts, in percent and in speed, so each needs a
 * different conversion. Steps that name no zone leave the structure untouched, while a named zone
 * without a usable range is an error.
 */
import { expect, test } from 'vitest';
import type { StepTarget, WorkoutStructure, ZoneSettings } from '#/backend/types';
import { applyAthleteWorkoutZones, WorkoutZoneUnavailableError } from './zoneMapping';

/**
 * The named step sits one level down, beside a plain step, so the tests cover nested steps and
 * untouched siblings together.
 */
const named = (name: string, metric = 'percentOfFtp', ...targets: StepTarget[]) => ({
  primaryIntensityMetric: metric,
  structure: [{ type: 'step' }, { type: 'step', steps: [{ name, targets }] }],
});

const targetsOf = (structure: WorkoutStructure) => structure.structure[1]?.steps?.[0]?.targets;

/**
 * With an FTP of 250 W, Tempo is 200/250 to 250/250, so 80 to 100 percent. The top zone starts at
 * 400/250, or 160 percent; its upper end would be 2000 percent, but 1000 is expected.
 */
const watts: ZoneSettings = {
  ftp: 250,
  power_zones: {
    zones: [
      { label: 'Easy', minimum: 0, maximum: 137 },
      { label: 'Tempo', minimum: 200, maximum: 250 },
      { label: '', minimum: 400, maximum: 5000 },
    ],
  },
};
/**
 * These zones are already percentages, so 80 to 90 is expected unchanged and not divided by 170.
 */
const beats: ZoneSettings = {
  lt_hr: 170,
  heart_rate_zones: {
    in_percent: true,
    zones: [
      { minimum: 80, maximum: 90 },
      { minimum: 95, maximum: 160 },
    ],
  },
};
/**
 * 250 seconds per km is 4 m/s, so 3 to 3.6 m/s becomes 75 to 90 percent.
 */
const paces: ZoneSettings = {
  speed_zones: { pace_seconds_per_km: 250, zones: [{ minimum: 3, maximum: 3.6 }] },
};

// Numbers match by position, also in Persian script, and labels match regardless of case or outer
// spaces. A bare "2", "Z-2" or an unknown word counts as an ordinary name.
test.each<[string, string, ZoneSettings, [number, number] | undefined]>([
  ['Z2', 'percentOfFtp', watts, [80, 100]],
  [' زون ۲', 'percentOfFtp', watts, [80, 100]],
  ['TEMPO ', 'percentOfFtp', watts, [80, 100]],
  ['zone3', 'percentOfFtp', watts, [160, 1000]],
  ['Z2', 'percentOfFtp', { power_zones: { ...watts.power_zones, threshold: 250 } }, [80, 100]],
  ['Zone 1', 'percentOfLTHR', beats, [80, 90]],
  ['Z1', 'percentOfThresholdSpeed', paces, [75, 90]],
  ['Z-2', 'percentOfFtp', watts, undefined],
  ['2', 'percentOfFtp', watts, undefined],
  ['Sprint', 'percentOfFtp', watts, undefined],
  ['', 'percentOfFtp', watts, undefined],
  ['Z2', '', watts, undefined],
])('a step called "%s" in %s gets the athlete’s own range', (name, metric, zones, range) => {
  // A second target of another kind, which has to come through unchanged.
  const cadence = { minValue: 90, maxValue: 95, unit: 'roundOrStridePerMinute' };
  const structure = named(name, metric, { minValue: 50, maxValue: 60, type: 'power' }, cadence);
  const mapped = applyAthleteWorkoutZones(structure, zones);
  // Identity, not equality: a caller can tell from the same object that nothing was mapped.
  if (!range) return expect(mapped).toBe(structure);
  const [minValue, maxValue] = range;
  expect(targetsOf(mapped)).toEqual([
    { minValue, maxValue, type: 'power', unit: 'percent' },
    cadence,
  ]);
  expect(mapped.structure?.[0]).toBe(structure.structure[0]);
  // What has the range already stays the same object.
  expect(applyAthleteWorkoutZones(mapped, zones)).toBe(mapped);
});

// In turn: no fourth zone, no threshold to divide by, a percent zone of 95 to 160 that is refused,
// and no speed zones at all.
test.each<[string, string, ZoneSettings]>([
  ['Z4', 'percentOfFtp', watts],
  ['Tempo', 'percentOfFtp', { power_zones: watts.power_zones }],
  ['Z2', 'percentOfLTHR', beats],
  ['Z1', 'percentOfThresholdSpeed', watts],
])('a step called "%s" in %s fails without a usable range', (zone, metric, zones) => {
  const map = () => applyAthleteWorkoutZones(named(zone, metric), zones);
  expect(map).toThrow(WorkoutZoneUnavailableError);
  expect(map).toThrow(expect.objectContaining({ zone }));
});

test('the open top zone in percent is never left to be read as watts', () => {
  // The numbers already equal the zone's range but the unit is missing, so matching values alone
  // must not count as already mapped.
  const bare = named('Z3', 'percentOfFtp', { minValue: 160, maxValue: 1000 });
  expect(targetsOf(applyAthleteWorkoutZones(bare, watts))).toMatchObject([{ unit: 'percent' }]);
});
