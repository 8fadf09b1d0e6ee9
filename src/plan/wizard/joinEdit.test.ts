/*
 * Checks how an edit is joined with a plan that has changed since the edit began. Each test builds
 * an edit from the fixture, alters a second copy of the same season to play the server's state,
 * and compares the joined wizard with both.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createJoin } from '#/shell/requests/joinChanges';
import { phaseKeys } from '../model/phases';
import { setChoices, setPhaseWeeks, setWeekTSS } from './changes';
import { joinEdit } from './joinEdit';
import { buildPayload } from './payload';
import { counts, editing, loads, play, race, savedSeason } from './season.fixture';

// The fixture counts its dates from today, so the clock is fixed before a season is built. Month 2
// is March, and noon keeps clear of a change of day.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 4, 12) });
});
afterEach(() => {
  vi.useRealTimers();
});

test('an edit changes only its own part of a plan that was changed meanwhile', () => {
  const edit = play(
    editing(6, 1, race(1, 190)),
    (w) => setChoices(w, { name: 'Own' }),
    (w) => setWeekTSS(w, 'peak', 0, 900),
  );
  const theirs = savedSeason(6, 1);
  Object.assign(theirs.plan, { name: 'Theirs', ctl_constant: 85 });
  Object.assign(theirs.weeks[10] ?? {}, { volume: 777 });
  const { wizard, clash } = joinEdit(edit, theirs);
  // Index 28 is the first peak week: 24 weeks of the first two phases and 4 of the third precede
  // it. Week 10 keeps their 777.
  const weeks = theirs.weeks.map(({ volume }) => volume).with(28, 900);
  expect([clash, loads(wizard)]).toEqual([false, weeks]);
  expect(buildPayload(wizard, 4)).toMatchObject({
    name: 'Own',
    ctl_target: 85,
    weekly_avg_tss: 379,
  });

  // Both divided the season: the user hears of it, and decides.
  const divided = play(
    edit,
    (w) => setPhaseWeeks(w, 'base', 15),
    (w) => setPhaseWeeks(w, 'b1', 9),
  );
  // The first join keeps the edit's division and reports the clash. Its result holds `theirs` as
  // the saved season, so joining again finds nothing new there and stays quiet.
  const first = joinEdit(divided, theirs);
  expect([first.clash, counts(first.wizard)]).toEqual([true, [15, 9, 4, 4, 2]]);
  expect(joinEdit(first.wizard, theirs)).toEqual({ ...first, clash: false });

  // It was the user's own division that arrived, without an answer.
  const phases = phaseKeys(divided.phaseWeekCounts).flatMap((phase_key) =>
    Array.from({ length: divided.phaseWeekCounts[phase_key] }, () => ({ phase_key })),
  );
  const own = savedSeason(6, 1);
  // Gives the stored season exactly the loads and phases of the edit, as if its save had arrived.
  own.weeks = own.weeks.map((week, index) => ({
    ...week,
    volume: loads(divided)[index] ?? 0,
    details: phases[index] ?? {},
  }));
  expect(joinEdit(divided, own).clash).toBe(false);
});

test('what a lost save has changed of a plan goes back where the user wants it so', async () => {
  const before = editing(6, 1, race(1, 190));
  const changed = play(
    before,
    (w) => setChoices(w, { name: 'Own' }),
    (w) => setWeekTSS(w, 'peak', 0, 900),
  );
  // Both calls share one join, which carries what was sent in the first save over to the second.
  const join = createJoin();
  joinEdit(changed, savedSeason(6, 1), join);
  await join.send(async () => undefined);
  const stored = savedSeason(6, 1);
  // Name and peak load are what the lost save wrote; the target of 85 is somebody else's and must
  // survive.
  Object.assign(stored.plan, { name: 'Own', ctl_constant: 85 });
  Object.assign(stored.weeks[28] ?? {}, { volume: 900 });
  const { wizard } = joinEdit(before, stored, join);
  expect(loads(wizard)).toEqual(loads(before));
  expect(wizard).toMatchObject({ name: 'Autumn', ctlTarget: 85 });
});
