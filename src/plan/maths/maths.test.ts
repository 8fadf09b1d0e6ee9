import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AtpWeek } from '#/backend/types';
import { DEFAULT_PHASE_COUNTS, DEFAULT_PHASE_WEEKS } from '../model/phases';
import { computeARaceCtlMetrics, simulateCtlWeeks, solveWeeklyTssForCtlTarget } from './fitness';
import {
  computeTotals,
  derivePhaseStateFromWeeks,
  distributePhaseWeekCounts,
  fillWeeklyTss,
  phasesInTurn,
} from './phaseWeeks';
import {
  currentPhaseInfo,
  currentWeekIndex,
  isRecoveryWeek,
  weekStartISOForPhaseWeek,
} from './planWeeks';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 0, 20, 12) });
});
afterEach(() => {
  vi.useRealTimers();
});

test.each([
  [65, 110, 20, 782],
  [65, 110, 10, 843],
  [65, 110, 1, 1540],
  [65, 110, 0, 770],
  [65, 65, 20, 455],
])('from fitness %i to %i in %i weeks takes %i a week', (base, target, weeks, load) => {
  expect(solveWeeklyTssForCtlTarget(base, target, weeks)).toBe(load);
});

test('the load that was solved for reaches the target', () => {
  expect(simulateCtlWeeks(65, 20, 782)).toBeCloseTo(110.05, 2);
});

test.each([
  ['from today in a season under way', '2025-12-01', '2026-02-03', '2026-01-20', 2],
  ['from the start of a coming season', '2026-02-01', '2026-02-16', '2026-02-01', 3],
  ['for one week to a race that is over', '2025-12-01', '2026-01-01', '2026-01-20', 1],
])('fitness is built %s', (_, planStartISO, aRaceDateISO, rampStartISO, weeksToARace) => {
  const metrics = computeARaceCtlMetrics({
    ctlBase: 60,
    ctlTarget: 66,
    planStartISO,
    aRaceDateISO,
  });
  expect(metrics).toMatchObject({ rampStartISO, weeksToARace, ctlRampPerWeek: 6 / weeksToARace });
});

test.each([
  [0, [0, 0, 0, 0, 0]],
  [1, [1, 0, 0, 0, 0]],
  [5, [1, 1, 1, 1, 1]],
  [6, [2, 1, 1, 1, 1]],
  [20, [8, 4, 3, 3, 2]],
  [34, [15, 8, 4, 4, 3]],
])('%i weeks are shared out as %j', (weeks, counts) => {
  expect(Object.values(distributePhaseWeekCounts(weeks))).toEqual(counts);
});

test('a longer phase goes on rising and recovering', () => {
  const { base } = fillWeeklyTss({ base: 21 }, DEFAULT_PHASE_WEEKS);
  expect(base.slice(16)).toEqual([610, 650, 690, 430, 610]);
  expect(fillWeeklyTss({ base: 5 }, { base: [400, 500, 300] }, 3).base.slice(3)).toEqual([
    400, 500,
  ]);
  const short = fillWeeklyTss({ base: 4, b1: 2 }, { base: [450, 490], b1: [] });
  expect([short.base, short.b1]).toEqual([
    [450, 490, 490, 490],
    [660, 660],
  ]);
});

test('the usual season', () => {
  const totals = computeTotals(DEFAULT_PHASE_COUNTS, DEFAULT_PHASE_WEEKS);
  expect(totals).toMatchObject({ totalWeeks: 34, totalTSS: 21_480, avgTSS: 632 });
  const phases = phasesInTurn(DEFAULT_PHASE_COUNTS);
  expect(weekStartISOForPhaseWeek('b1', 0, phases, '2026-01-01')).toBe('2026-04-23');
  const saved = [{ start_day: '2026-01-01' }, { start_day: '2026-01-03 00:00:00' }];
  const days = [1, 2].map((week) =>
    weekStartISOForPhaseWeek('base', week, phases, '2026-01-01', saved),
  );
  expect(days).toEqual(['2026-01-03', '2026-01-10']);
});

test.each([
  ['base', 3, 4, true],
  ['base', 2, 4, false],
  ['b1', 2, 3, true],
  ['peak', 3, 4, false],
  ['taper', 0, 4, true],
])('recovery in %s at %i with a cycle of %i: %s', (phase, index, cycle, recovery) => {
  expect(isRecoveryWeek(phase, index, cycle)).toBe(recovery);
});

const season: AtpWeek[] = ['base', 'base', 'base', 'constructor'].map((phase_key, index) => ({
  id: index + 1,
  start_day: `2026-01-${String(7 + index * 7).padStart(2, '0')}`,
  volume: 400 + index,
  details: { phase_key } as AtpWeek['details'],
}));

test.each([
  ['2026-01-01', 0],
  ['2026-01-13', 0],
  ['2026-01-14', 1],
  ['2026-03-01', 3],
])('on %s the week %i is current', (day, index) => {
  vi.setSystemTime(new Date(`${day}T23:30`));
  expect(currentWeekIndex(season)).toBe(index);
});

test("a saved plan gives back its phases' weeks and where it stands", () => {
  const { phaseWeekCounts, weeklyTSS } = derivePhaseStateFromWeeks(season);
  expect(phaseWeekCounts).toEqual({ base: 3, b1: 0, b2: 0, peak: 0, taper: 0, constructor: 1 });
  expect(weeklyTSS.base).toEqual([400, 401, 402]);
  expect(currentPhaseInfo(season)).toEqual({
    phaseKey: 'base',
    weekInPhase: 2,
    phaseTotalWeeks: 3,
    progressPct: 67,
  });
});
