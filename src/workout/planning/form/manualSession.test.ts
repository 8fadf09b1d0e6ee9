import { expect, test } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { isManualWorkoutSession, manualSessionDraft } from './manualSession';

const manual = (fields: Partial<WorkoutRecord>): WorkoutRecord => ({
  id: 1,
  source: 'manual',
  ...fields,
});

test.each<[string, Partial<WorkoutRecord>, boolean]>([
  ['typed in', { garmin_activity_id: 0, structure: { structure: [] } }, true],
  ['with steps', { structure: { structure: [{ type: 'step' }] } }, false],
  ['recorded', { garmin_activity_id: 5 }, false],
  ['linked to a recording', { athlete_outcome: { method: 'linked_activity' } }, false],
  ['from a device', { source: 'garmin' }, false],
])('a workout %s', (_, fields, expected) => {
  expect(isManualWorkoutSession(manual(fields))).toBe(expected);
});

const planned = { total_time_planned: 3600, distance_planned: 10_000, tss_planned: '50.4' };

test.each<[string, Partial<WorkoutRecord>, [string, number, number, string]]>([
  ['planned', planned, ['planned', 60, 10, '50']],
  [
    'reported in part',
    { ...planned, athlete_outcome: { status: 'partial', duration_seconds: 1800 } },
    ['completed', 30, 10, '50'],
  ],
  [
    'done with a time of 0',
    { ...planned, total_time: 0, distance: 5000 },
    ['completed', 0, 5, '50'],
  ],
  ['empty', {}, ['planned', 0, 0, '']],
])('a session that is %s comes back as it was entered', (_, fields, expected) => {
  const { minutes, kilometers, options } = manualSessionDraft(manual(fields));
  expect([options.mode, minutes, kilometers, options.load]).toEqual(expected);
});
