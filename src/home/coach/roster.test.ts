/*
 * Pins down how a coach's list reads, orders and searches athletes. Entries go through
 * `athletesOn` and `todayOf` inside a whole overview, an order from `orderOf` is handed on to
 * `inOrder`, and `findAthletes` is tried with differing spellings.
 */
import { expect, test } from 'vitest';
import type { Athlete, CoachDashboardOverview } from '#/backend/types';
import { athletesOn, todayOf } from './athleteToday';
import { findAthletes, inOrder, orderOf } from './rosterOrder';

const factor = (available: boolean, value: number) => ({ factors: { tsb: { available, value } } });

// `tsb` of the training load goes before the factor, even at 0. Halves round up, so -2.5 gives -2,
// and -0.4 must give 0, which `toEqual` tells from -0. `constructor` is found on plain objects,
// yet is no flag.
test.each([
  [{ training_load: { tsb: 0 }, readiness: factor(true, 9) }, 0, undefined],
  [{ training_load: { tsb: '2.5' } }, 3, undefined],
  [{ training_load: { tsb: -2.5 } }, -2, undefined],
  [{ training_load: { tsb: -0.4 } }, 0, undefined],
  [{ training_load: null, readiness: factor(true, 9.4) }, 9, undefined],
  [{ readiness: factor(false, 9) }, null, undefined],
  [{ training_load: { tsb: 'n/a' }, daily_checkin_report: { status: 'review' } }, null, 'review'],
  [{ daily_checkin_report: { status: 'caution' } }, null, 'caution'],
  [{ daily_checkin_report: { status: 'constructor' } }, null, undefined],
])('%j is a form of %s and the flag %s', (entry, form, flag) => {
  const overview = { athletes: [null, { id: '7', ...entry }] } as unknown as CoachDashboardOverview;
  expect(todayOf(athletesOn('2027-01-01').find({ data: overview }), 7)).toEqual({ form, flag });
});

test('rows keep their order when somebody has trained since, and newcomers come last', () => {
  const trained = (id: number, at?: string): Athlete => ({ id, last_workout_uploaded_at: at });
  const order = orderOf([trained(1), trained(2, '2025-03-01'), trained(3, '2025-03-02')]);
  expect(order).toEqual([3, 2, 1]);
  // The places are 3, 2, 1. Athlete 2 has left; 4 and 5 share the place after the last, where the
  // newer workout goes first.
  const later = [trained(4, '2025-03-05'), trained(5), trained(1, '2025-03-04'), trained(3)];
  expect(inOrder(later, order).map(({ id }) => id)).toEqual([3, 1, 4, 5]);
});

test('an athlete without a name is listed, and found by no name', () => {
  const athletes: Athlete[] = [{ id: 1, full_name: 'علي\u200Cرضا' }, { id: 2 }];
  expect(findAthletes(athletes, ' \u200C ')).toEqual(athletes);
  // Arabic and Persian yeh match, and so do the joiner and a space.
  expect(findAthletes(athletes, 'علی رض')).toEqual([athletes[0]]);
});
