import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AtpMonitoring } from '#/backend/types';
import { randomFrom } from '../../../sandbox/data/random';
import { weekStartISOForPhaseWeek } from '../maths/planWeeks';
import { ATP_PHASES } from '../model/phases';
import { readPlanWeek, readSeasonPlan } from '../model/plan';
import { addDaysISO, todayISO } from '../model/planDays';
import { projectRaceCtl } from '../program/raceProjection';
import {
  closePlan,
  editPlan,
  followDay,
  leaveAthlete,
  noteRaceChange,
  openPlan,
  setChoices,
  setDates,
  setLoadPercent,
  setPhaseWeeks,
  setRecoveryCycle,
  setWeekTSS,
  stepBack,
  stepOn,
  takeFitness,
  takeRaces,
} from './changes';
import { buildPayload } from './payload';
import {
  counts,
  editing,
  loads,
  newSeason,
  play,
  race,
  savedSeason,
  withRaces,
} from './season.fixture';
import {
  comingRaces,
  phaseOfWeeks,
  requiredWeeks,
  seasonFigures,
  type Wizard,
  weeklyTSS,
  weeksOver,
} from './wizard';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 4, 12) });
});
afterEach(() => {
  vi.useRealTimers();
});

const on = (times: number) => Array<typeof stepOn>(times).fill(stepOn);

test('a new season is divided and loaded for its first A race, also a far one', () => {
  const wizard = play(newSeason(), withRaces(race(1, 30, 2), race(2, 140), race(3, 300)), ...on(4));
  expect(wizard.step).toBe(4);
  expect(counts(wizard)).toEqual([8, 4, 3, 3, 2]);
  expect(Math.abs(seasonFigures(wizard).avgTSS - 782)).toBeLessThan(5);
  expect(comingRaces(wizard)).toHaveLength(3);
  const far = play(newSeason(), withRaces(race(3, 300)));
  expect([requiredWeeks(far), comingRaces(far).length]).toEqual([43, 1]);
});

test.each([
  ['of a new season', () => play(newSeason(), withRaces(race(2, 137)), ...on(4)), 137],
  [
    'of a plan whose athlete is fitter than planned',
    () =>
      play(
        editing(17, 2, race(2, 20)),
        (w) => takeFitness(w, 90),
        (w) => setLoadPercent(w, 120),
      ),
    20,
  ],
])('foretells the fitness on the race day %s as the plan does', (_, make, inDays) => {
  const wizard = make();
  const { ctl_start, start_date, phases } = buildPayload(wizard, 4);
  const weeks = phases
    .flatMap((phase) => phase.weeks)
    .flatMap(
      (tss, at) =>
        readPlanWeek({ id: at + 1, start_day: addDaysISO(start_date, at * 7), details: { tss } }) ??
        [],
    );
  const raceDay = addDaysISO(todayISO(), inDays);
  const shown = projectRaceCtl({ ctlStart: ctl_start, planStart: start_date, weeks, raceDay });
  expect(seasonFigures(wizard).projectedCtl).toBe(shown);
});

test('a renamed plan is the same plan', () => {
  const races = [race(1, 20), race(2, 95)];
  const renamed = play(
    editing(17, 2, ...races),
    (w) => takeFitness(w, 60),
    (w) => setChoices(w, { name: 'Renamed' }),
    ...on(5),
  );
  const season = savedSeason(17, 2);
  const payload = buildPayload(renamed, 4);
  expect(payload).toMatchObject({
    name: 'Renamed',
    start_date: renamed.startISO,
    ctl_start: 45,
    ctl_target: 80,
    weekly_avg_tss: 379,
    target_event_id: 2,
  });
  expect(payload.phases.flatMap(({ weeks }) => weeks)).toEqual(
    season.weeks.map(({ volume }) => volume),
  );
});

test.each([
  ['the race it names', 2, { 1: 20, 2: 95 }, 2],
  ['the first race once that is gone', 2, { 1: 20 }, 1],
  ['none where none was chosen', null, { 1: 20 }, null],
  ['its race also when that is over', 1, { 1: -3 }, 1],
])('an edited plan builds towards %s', (_, target, days, sent) => {
  const races = Object.entries(days).map(([id, inDays]) => race(Number(id), inDays));
  const wizard = play(editing(17, target, ...races), ...on(5));
  expect(wizard.step).toBe(5);
  expect(buildPayload(wizard, 4).target_event_id).toBe(sent);
});

test('a plan is renamed also while its races cannot be read', () => {
  const opened = editPlan(openPlan(newSeason(), savedSeason(17, 2)));
  expect(buildPayload(play(opened, ...on(5)), 4)).toMatchObject({ target_event_id: 2 });
  expect(play(opened, ...on(5)).step).toBe(5);
});

test.each(['camp', 'constructor'])(
  'weeks of a phase that the app does not know stay where they are: %s',
  (name) => {
    const season = savedSeason(6, 1);
    for (const week of season.weeks.slice(3, 5)) week.details = { phase_key: name as 'base' };
    const opened = play(newSeason(), withRaces(race(1, 190)), (w) => openPlan(w, season));
    const sentWeeks = (wizard: Wizard) =>
      buildPayload(wizard, 4).phases.flatMap(({ key, weeks }) =>
        weeks.map((tss) => [String(key), tss]),
      );
    expect(sentWeeks(play(opened, editPlan, ...on(5)))).toEqual(
      season.weeks.map((week) => [week.details.phase_key, week.volume]),
    );
    const moved = play(opened, editPlan, (w) => setPhaseWeeks(w, 'base', 10));
    expect(sentWeeks(moved).filter(([key]) => key === name)).toHaveLength(2);
  },
);

test('a phase that comes back later has its own days, and its weeks that are over stay', () => {
  const season = savedSeason(6, 1);
  for (const week of season.weeks.slice(3, 5)) week.details = { phase_key: 'taper' };
  const plan = play(newSeason(), withRaces(race(1, 190)), (w) => openPlan(w, season), editPlan);
  const phases = phaseOfWeeks(plan);
  const starts = [0, 1, 2, 3].map((index) =>
    weekStartISOForPhaseWeek('taper', index, phases, plan.startISO),
  );
  expect(starts).toEqual([3, 4, 32, 33].map((week) => season.weeks[week]?.start_day));
  const raised = seasonFigures(setLoadPercent(plan, 110)).allTSS;
  const kept = season.weeks.map(({ volume }, week) => raised[week] === volume);
  expect(kept).toEqual(season.weeks.map((_, week) => week < 6));
});

test('an update leaves alone a race that the app cannot read', () => {
  const { plan, weeks } = savedSeason(6, 1);
  const stored = { ...plan, monitoring: 'compressed' as AtpMonitoring };
  const season = { plan: readSeasonPlan(stored), weeks };
  const edit = play(newSeason(), withRaces(race(1, 190)), (w) => openPlan(w, season), editPlan);
  expect(buildPayload(edit, 4).target_event_id).toBeUndefined();
  const moved = play(edit, noteRaceChange, withRaces(race(2, 190)));
  expect(buildPayload(moved, 4).target_event_id).toBe(2);
});

test('a plan without weeks gets as many as its dates ask for', () => {
  const { plan } = savedSeason(6, 1);
  const long = { plan: { ...plan, end_week: (plan.end_week ?? 0) + 8 * 7 * 86_400 }, weeks: [] };
  expect(play(openPlan(newSeason(), long), editPlan, ...on(5)).step).toBe(5);
});

test('a new target of a plan leaves the weeks that are over', () => {
  const before = editing(17, 1, race(1, 100));
  const after = play(before, (w) => setChoices(w, { ctlTarget: 90 }), ...on(4));
  expect(loads(after).slice(0, 17)).toEqual(loads(before).slice(0, 17));
  expect(loads(after).slice(17)).not.toEqual(loads(before).slice(17));
});

test('weeks are moved between phases, and an own split survives a new date', () => {
  const wizard = play(
    newSeason(),
    withRaces(race(1, 140)),
    (w) => setPhaseWeeks(w, 'base', 7),
    withRaces(race(1, 140)),
    (w) => setPhaseWeeks(w, 'peak', 4),
    withRaces(race(1, 139)),
  );
  expect(counts(wizard)).toEqual([7, 4, 3, 4, 2]);
  expect(counts(takeRaces(wizard, [race(1, 147)]))).toEqual([8, 4, 3, 4, 2]);
});

test('a phase that was short for a moment has its loads again', () => {
  const wizard = newSeason();
  const after = play(
    wizard,
    (w) => setPhaseWeeks(w, 'base', 1),
    (w) => setPhaseWeeks(w, 'base', 12),
  );
  expect(weeklyTSS(after).base).toEqual(weeklyTSS(wizard).base);
});

test('a phase that grows gains recovery weeks, which a taper needs none of', () => {
  const baseTSS = { base: [500, 540, 580], b1: [], b2: [], peak: [], taper: [400, 300] };
  const grown = play(
    { ...newSeason(), baseTSS },
    (w) => setPhaseWeeks(w, 'base', 8),
    (w) => setPhaseWeeks(w, 'taper', 4),
  );
  expect(weeklyTSS(grown)).toMatchObject({
    base: [500, 540, 580, 377, 500, 540, 580, 377],
    taper: [400, 300, 300, 300],
  });
});

test.each([
  ['was deleted', closePlan],
  ['is another athlete’s', leaveAthlete],
])('a new season begins today where the last one %s', (_, leave) => {
  const wizard = leave(editing(17, 1, race(1, 100)));
  expect(wizard.startISO).toBe(todayISO());
  const raced = takeRaces(wizard, [race(1, 70)]);
  expect(counts(raced).reduce((sum, weeks) => sum + weeks)).toBe(requiredWeeks(raced));
});

test('the load factor stays when another step was looked at', () => {
  const wizard = play(newSeason(), withRaces(race(1, 140)), ...on(4), (w) => setLoadPercent(w, 80));
  expect(play(wizard, stepBack, stepOn)).toEqual(wizard);
});

test('no week is scaled below a load of 100', () => {
  const low = setWeekTSS(newSeason(), 'taper', 1, 20);
  expect(weeklyTSS(setLoadPercent(low, 75)).taper).toEqual([465, 100]);
});

test('another recovery cycle changes recovery weeks only, and none that are over', () => {
  const wizard = setRecoveryCycle(newSeason(), 3);
  expect(wizard.baseTSS.base).toEqual([
    450, 490, 345, 523, 510, 358, 590, 569, 364, 600, 640, 400, 610, 650, 449, 662,
  ]);
  const plan = editing(6, 1, race(1, 190));
  expect(loads(setRecoveryCycle(plan, 3)).slice(0, 6)).toEqual(loads(plan).slice(0, 6));
});

test('a season ends after it begins', () => {
  const wizard = newSeason();
  expect(setDates(wizard, { endISO: wizard.startISO })).toBeNull();
  const ended = setDates(wizard, { endISO: addDaysISO(wizard.startISO, 70) });
  expect(ended && counts(ended)).toEqual([3, 2, 2, 2, 1]);
  expect(ended && setDates(ended, { startISO: addDaysISO(wizard.startISO, 71) })).toBeNull();
});

test('a season that was begun yesterday starts today, unless its day was chosen or stored', () => {
  const [yesterday, today] = [todayISO(), addDaysISO(todayISO(), 1)];
  const follow = (wizard: Wizard) => followDay(wizard, today).startISO;
  const chosen = setDates(newSeason(), { startISO: addDaysISO(yesterday, 3) });
  expect(follow(newSeason())).toBe(today);
  expect(chosen && follow(chosen)).toBe(chosen?.startISO);
  expect(follow(editing(0, 1, race(1, 190)))).toBe(yesterday);
});

test('an open season is reckoned by one day until the next one is brought', () => {
  const wizard = editing(17, 1, race(1, 0));
  vi.setSystemTime(new Date(2026, 2, 5, 12));
  const days = [wizard, followDay(wizard, todayISO())];
  expect(days.map((each) => seasonFigures(each).weeksToARace)).toEqual([1, null]);
});

test.each([0, -3])(
  'the day after its first A race a season that began %i days before leads to the next one',
  (start) => {
    const tomorrow = addDaysISO(todayISO(), 1);
    const begun = setDates(newSeason(), { startISO: addDaysISO(todayISO(), start) });
    const wizard = play(begun ?? newSeason(), withRaces(race(1, 0), race(2, 140)), ...on(4));
    expect(seasonFigures(followDay(wizard, tomorrow)).weeksMatch).toBe(true);
  },
);

test('nothing of one athlete comes along to another', () => {
  const wizard = leaveAthlete(takeFitness(editing(6, 1, race(1, 190)), 95));
  expect(wizard).toMatchObject({
    saved: null,
    races: null,
    ctl: null,
    endISO: null,
    viewing: false,
  });
  expect(buildPayload(wizard, 5)).toMatchObject({ ctl_start: 65, target_event_id: null });
});

test('a season says so where nobody knows how fit the athlete is', () => {
  const beginner = newSeason();
  const season = savedSeason(6, 1);
  const usual = openPlan(beginner, { ...season, plan: { ...season.plan, ctl_start: 65 } });
  // Nobody knows whether a plan's usual fitness was assumed until the server has none of today.
  const plans = [
    beginner,
    takeFitness(beginner, 12),
    editing(6, 1),
    usual,
    takeFitness(usual, null),
  ];
  const figures = plans.map(seasonFigures).map(({ ctlBase, ctlAssumed }) => [ctlBase, ctlAssumed]);
  expect(figures).toEqual([
    [65, true],
    [12, false],
    [45, false],
    [65, false],
    [65, true],
  ]);
});

const RUNS = 100;
const EVENTS = 40;

test('in any order of events, weeks and race agree and what was entered stays', {
  timeout: 60_000,
}, () => {
  for (let seed = 1; seed <= RUNS; seed++) {
    const random = randomFrom(seed);
    const phase = () => ATP_PHASES[random.whole(0, 4)]?.key ?? 'base';
    let raceDay = random.whole(30, 330);
    const races = () => [race(1, raceDay), race(2, raceDay + 20), race(3, 10, 2)];
    type Change = (wizard: Wizard) => Wizard;

    /** They leave all weeks and loads alone. */
    const harmless: Change[] = [
      (w) => setChoices(w, { name: `Name ${random.whole(0, 99)}`, trainingModel: 'polarized' }),
      stepBack,
      (w) => (w.races ? takeRaces(w, races()) : w),
      (w) => (w.ctl === null ? w : takeFitness(w, random.whole(30, 90))),
    ];
    /** They leave alone the weeks of a plan that are over. */
    const scaling: Change[] = [
      stepOn,
      stepOn,
      (w) => takeFitness(w, random.whole(30, 90)),
      (w) => setChoices(w, { ctlTarget: random.whole(60, 120) }),
      (w) => setRecoveryCycle(w, random.whole(3, 4) as 3 | 4),
      (w) => setLoadPercent(w, random.whole(75, 125)),
    ];
    const dividing: Change[] = [
      (w) => (w.step === 3 ? setPhaseWeeks(w, phase(), random.whole(0, 20)) : w),
      (w) => setDates(w, { startISO: addDaysISO(todayISO(), random.whole(-30, 20)) }) ?? w,
      (w) => setDates(w, { endISO: addDaysISO(todayISO(), random.whole(20, 350)) }) ?? w,
      (w) => {
        raceDay = random.whole(30, 330);
        return takeRaces(w, races());
      },
      (w) => editPlan(openPlan(w, savedSeason(random.whole(0, 30), random.whole(1, 2)))),
      closePlan,
    ];

    let wizard = newSeason();
    for (let event = 0; event < EVENTS; event++) {
      const before = wizard;
      const kind = random.whole(0, 3);
      const changes = [harmless, scaling, dividing][kind];
      if (changes) {
        wizard = (changes[random.whole(0, changes.length - 1)] ?? stepOn)(before);
        const kept = [Number.POSITIVE_INFINITY, weeksOver(before), 0][kind];
        expect(loads(wizard).slice(0, kept)).toEqual(loads(before).slice(0, kept));
      } else {
        const key = phase();
        const index = random.whole(0, Math.max(0, before.phaseWeekCounts[key] - 1));
        wizard = setWeekTSS(before, key, index, 555);
        expect(weeklyTSS(wizard)[key][index]).toBe(555);
        const changed = loads(wizard).filter((tss, at) => tss !== loads(before)[at]);
        expect(changed.length).toBeLessThan(2);
      }
      const required = requiredWeeks(wizard);
      const { totalWeeks, allTSS } = seasonFigures(wizard);
      if (wizard.step >= 4) expect([totalWeeks, null]).toContain(required);
      expect(allTSS).toHaveLength(totalWeeks);
      expect(allTSS.every((tss) => Number.isInteger(tss) && tss >= 0)).toBe(true);
    }
  }
});
