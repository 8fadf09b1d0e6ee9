import { expect, test } from 'vitest';
import type { AtpWeek } from '#/backend/types';
import { groupWeeksByPhase, planEndISO, planStartISO, readSeason, weekTss } from './plan';

test.each([
  ['its volume', { volume: 600, details: { tss: 450 } }, 600],
  ['a volume sent as text', { volume: '520.7' }, 520],
  ['its details without a volume', { volume: 0, details: { tss: 450 } }, 450],
  ['details sent as text', { details: '{"tss":"450"}' }, 450],
  ['nothing for broken details', { details: '{tss' }, 0],
  ['nothing for details that say null', { details: 'null' }, 0],
])("a week's load is %s", (_, week, load) => {
  expect(weekTss(week)).toBe(load);
});

test('a season is read whole, whatever odd weeks and texts are in it', () => {
  const details = '{"phase_key":"constructor","tss":300}';
  const weeks = [
    { id: 1, start_day: '2026-01-03 00:00:00', volume: '450', details: 'null' },
    { id: 2, volume: 500 },
    null,
    { id: 4, start_day: '2026-01-17', volume: 200, period: 'b1' },
    { id: 3, start_day: '2026-01-10', details, period: 'peak' },
  ] as AtpWeek[];
  const season = readSeason({
    data: { atp: { id: 7, ctl_start: '45', recovery_cycle: '3' }, weeks },
  });
  expect(season?.plan).toMatchObject({ ctl_start: 45, recovery_cycle: 3 });
  expect(season?.plan.monitoring).toEqual({ revision: 0, objectives: [], target_event_id: null });
  expect(season?.weeks.map(({ start_day, volume }) => [start_day, volume])).toEqual([
    ['2026-01-03', 450],
    ['2026-01-10', 300],
    ['2026-01-17', 200],
  ]);
  const phases = [...groupWeeksByPhase(season?.weeks ?? []).keys()];
  expect(phases).toEqual(['base', 'constructor', 'b1']);
});

test('an answer without a plan says so', () => {
  expect(readSeason({ data: { atp: null, weeks: [] } })).toBeNull();
});

const seconds = (time: string) => Date.parse(time) / 1000;
const weeks = [{ start_day: '2026-01-03' }, { start_day: '2026-01-10' }];

test.each([
  ['by its own times', '2026-01-03T00:00Z', '2026-01-17T00:00Z', '2026-01-03', '2026-01-17'],
  ['by midnights of Tehran', '2026-01-02T20:30Z', '2026-01-16T20:30Z', '2026-01-03', '2026-01-17'],
  ['by its weeks', '', '', '2026-01-03', '2026-01-10'],
])('a plan begins and ends %s', (_, start, end, firstDay, lastDay) => {
  const plan = { start_week: seconds(start), end_week: seconds(end) };
  expect([planStartISO(plan, weeks), planEndISO(plan, weeks)]).toEqual([firstDay, lastDay]);
});
