import { beforeAll, describe, expect, test, vi } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { changedWorkoutRecord, exerciseRecord, newWorkoutRecord } from './formBody';
import { asSaved, changeForm, type FormOpening, isChanged, newForm, typeFigure } from './formState';
import { openDraft, openRecord } from './openRecord';
import { whatIsWrong } from './whatIsWrong';

vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));
beforeAll(loadAllTexts);

const thresholds = { ftp: 250, ltHr: 165, maxHr: 190, thresholdSpeedMps: 4 };
const day = { date: '1403/01/05' };
const start = (opening: FormOpening) => changeForm(newForm({ ...day, ...opening }), { thresholds });
const hour = (percent: number) => ({
  type: 'step',
  steps: [
    {
      length: { value: 3600, unit: 'second' },
      targets: [{ minValue: percent, maxValue: percent, unit: 'percent' }],
    },
  ],
});
const structure = { primaryIntensityMetric: 'percentOfFtp', structure: [hour(100)] };
const stored: WorkoutRecord = {
  id: 7,
  user_id: 5,
  title: 'Ride',
  workout_day: '2024-03-24 17:30:00',
  workout_type: { id: 2, name: 'Bike' },
  total_time_planned: 4000,
  tss_planned: 66,
  power_average: '203.6',
  avg_speed: 27.43,
  structure,
  details: { min_max_avg: { heart_rate: { avg: 141.2 } } },
};
const edit = (record: Partial<WorkoutRecord> = {}, known = thresholds) =>
  openRecord(newForm({ ...day, route: 'workout', id: 7, tab: 1 }), { ...stored, ...record }, known);

describe('what a structure plans', () => {
  const planned = ({ figures }: ReturnType<typeof edit>) =>
    [figures.timePlanned, figures.tssPlanned].map(({ text }) => text);

  test('counts in a new workout at once, and anew with other thresholds', () => {
    expect(planned(newForm({ route: 'add', workoutType: 2, tab: 2 }))).toEqual(['00:35:00', '']);
    const form = start({ route: 'add', workoutType: 2, tab: 2 });
    expect(planned(form)).toEqual(['00:35:00', '19']);
    const typed = typeFigure(form, 'tssPlanned', '40');
    expect(planned(changeForm(typed, { thresholds: { ...thresholds } }))).toEqual([
      '00:35:00',
      '40',
    ]);
    expect(planned(changeForm(typed, { dragData: [hour(90)] }))).toEqual(['01:00:00', '81']);
  });

  test('leaves a stored plan alone until the steps change', () => {
    const form = edit();
    const looked = changeForm(changeForm(form, { tab: 2 }), {
      tab: 1,
      thresholds: { ...thresholds },
    });
    expect(planned(looked)).toEqual(['01:06:40', '66']);
    const built = changeForm(looked, { dragData: [hour(90)] });
    expect(planned(built)).toEqual(['01:00:00', '81']);
    expect(planned(changeForm(built, { dragData: [] }))).toEqual(['01:00:00', '81']);
  });

  test.each([
    ['of a new workout', start({ route: 'add', workoutType: 2, tab: 2 }), ''],
    ['of a stored one', edit(), '66'],
  ])('is the load %s only while its steps tell one', (_, form, before) => {
    const loadOf = (state: typeof form) => state.figures.tssPlanned.text;
    const built = changeForm(form, { dragData: [hour(90)] });
    expect(loadOf(built)).toBe('81');
    const pulse = { ...built.workoutSettings, primaryIntensityMetric: 'percentOfLTHR' } as const;
    const unknown = changeForm(built, {
      thresholds: { ...thresholds, ltHr: 0 },
      workoutSettings: pulse,
    });
    expect(loadOf(unknown)).toBe(before);
    const typed = typeFigure(unknown, 'tssPlanned', '70');
    expect(loadOf(changeForm(typed, { dragData: [hour(80)] }))).toBe('70');
  });

  test('is no longer timed by distance once a run becomes a ride', () => {
    const run = start({ route: 'add', workoutType: 1, tab: 2 });
    const steps = [{ type: 'step', steps: [{ length: { value: 12_000, unit: 'meter' } }] }];
    const built = changeForm(run, { dragData: [...run.dragData, ...steps] });
    expect(planned(built)).toEqual(['01:25:00', '8']);
    const ride = changeForm(built, { workoutType: { id: 2 } });
    expect(planned(ride)).toEqual(['', '']);
    expect(ride.figures.distancePlanned.text).toBe('12');
  });

  const over = (value: number) => ({
    type: 'step',
    steps: [{ length: { value, unit: 'meter' }, targets: hour(100).steps[0]?.targets }],
  });

  test.each<[string, Partial<WorkoutRecord>, string[]]>([
    ['of other steps', { total_time_planned: 3600, tss_planned: 98 }, ['', '']],
    ['typed beside them', { total_time_planned: 4000, tss_planned: 66 }, ['01:06:40', '66']],
    [
      'of a run',
      { total_time_planned: 10_000, tss_planned: 278, structure: { structure: [over(40_000)] } },
      ['', ''],
    ],
    [
      'of steps at another threshold speed',
      { total_time_planned: 8000, tss_planned: 222, structure: { structure: [over(40_000)] } },
      ['', ''],
    ],
    [
      'of steps over times and distances at another threshold speed',
      {
        ...{ total_time_planned: 11_600, tss_planned: 283 },
        structure: { structure: [hour(80), over(40_000)] },
      },
      ['', ''],
    ],
    [
      'typed beside steps over a distance',
      { total_time_planned: 8000, tss_planned: 200, structure: { structure: [over(40_000)] } },
      ['02:13:20', '200'],
    ],
    [
      'typed where the steps tell no time',
      { total_time_planned: null, tss_planned: 80, structure: { structure: [over(40_000)] } },
      ['', '80'],
    ],
  ])('a stored plan %s, once the steps tell no time any more', (_, record, left) => {
    const form = edit(record);
    const built = changeForm(form, { dragData: [...form.dragData, over(5000)] });
    expect(planned(built)).toEqual(left);
    const sent = changedWorkoutRecord(built, stored);
    expect([sent.total_time_planned === null, sent.tss_planned === null]).toEqual(
      left.map((text) => text === ''),
    );
  });

  test('leaves time and load of stored steps open, also where no threshold speed is known', () => {
    const form = edit(
      { total_time_planned: 8000, tss_planned: 222, structure: { structure: [over(40_000)] } },
      { ...thresholds, thresholdSpeedMps: 0 },
    );
    expect(planned(changeForm(form, { dragData: [over(20_000)] }))).toEqual(['', '']);
  });

  test('counts in a new exercise once its setup was confirmed', () => {
    const form = start({ route: 'library', libraryId: 3 });
    expect(planned(form)).toEqual(['', '']);
    expect(exerciseRecord(form)).not.toHaveProperty('structure');
    const confirmed = changeForm(form, { settingsConfirmed: true });
    expect(planned(confirmed)).toEqual(['00:35:00', '19']);
    expect(exerciseRecord(confirmed).structure?.structure).toHaveLength(3);
  });
});

test('nothing can be done on a day to come or on a rest day', () => {
  const form = start({ route: 'add', workoutType: 1 });
  const done = changeForm(form, { entry: { ...form.entry, mode: 'completed' } });
  expect(done.entry.mode).toBe('completed');
  expect(changeForm(done, { date: '1499/01/01' }).entry.mode).toBe('planned');
  expect(changeForm(done, { workoutType: { id: 7 } }).entry.mode).toBe('planned');
});

test('a training that becomes a rest day plans nothing any more, and all of it again as a training', () => {
  const rest = changeForm(edit({ total_time: 2700 }), { workoutType: { id: '7' } });
  expect(changedWorkoutRecord(asSaved(rest), stored)).toMatchObject({
    total_time_planned: null,
    tss_planned: null,
    total_time: 2700,
    structure: null,
  });
  const ride = changeForm(rest, { workoutType: { id: 2 } });
  expect(asSaved(ride).figures.tssPlanned.text).toBe('66');
  const fresh = start({ route: 'add', workoutType: 2, tab: 2 });
  const sent = newWorkoutRecord(asSaved(changeForm(fresh, { workoutType: { id: 7 } })));
  expect(sent).toMatchObject({ total_time_planned: null });
  expect(sent).not.toHaveProperty('structure');
});

describe('a stored workout', () => {
  test('gets back as it was what nobody changed', () => {
    const form = edit();
    expect(isChanged(form)).toBe(false);
    const { title, total_time_planned, power_average, avg_speed, heart_rate_average, workout_day } =
      changedWorkoutRecord(changeForm(form, { title: 'Long ride' }), stored);
    expect([title, total_time_planned, power_average, avg_speed]).toEqual([
      'Long ride',
      4000,
      '203.6',
      27.43,
    ]);
    expect(form.figures.HrAvg.text).toBe('141');
    expect(heart_rate_average).toBeNull();
    expect(workout_day).toBe('2024-03-24 17:30:00');
    const moved = changedWorkoutRecord(changeForm(form, { date: '1403/01/01' }), stored);
    expect(moved.workout_day).toBe('2024-03-20 00:00:00');
  });

  test('loses its steps when all of them are removed', () => {
    const cleared = changeForm(edit(), { dragData: [] });
    expect(changedWorkoutRecord(cleared, stored).structure).toBeNull();
    const without = { ...stored, structure: null };
    expect(changedWorkoutRecord(edit(without), without)).not.toHaveProperty('structure');
  });

  test.each([
    ['time', '۱:۳۰:۰۰', 'total_time', 5400],
    ['time', '90', 'total_time', 5400],
    ['time', '7:30', 'total_time', 450],
    ['distance', '۱۰٫۵', 'distance', 10_500],
    ['distance', '2,01', 'distance', 2010],
    ['IF', '', 'if_actual', null],
  ] as const)('takes the %s %s', (name, text, field, value) => {
    expect(changedWorkoutRecord(typeFigure(edit(), name, text), stored)[field]).toBe(value);
  });

  test.each([
    ['time', 'an hour'],
    ['distance', '10 km'],
    ['tss', '-5'],
  ] as const)('refuses the %s %s', (name, text) => {
    expect(whatIsWrong(edit(), true)).toBeUndefined();
    expect(whatIsWrong(typeFigure(edit(), name, text), true)).toBeDefined();
  });
});

describe('a session that was entered by hand', () => {
  const session: Partial<WorkoutRecord> = {
    source: 'manual',
    structure: null,
    total_time_planned: 3600,
    tss_planned: 50,
    total_time: 2700,
    rpe: 7,
  };
  const form = edit(session);
  const record = { ...stored, ...session };

  test('keeps plan and report while only its title changes', () => {
    const sent = changedWorkoutRecord(changeForm(form, { title: 'B' }), record);
    expect(sent).toMatchObject({ total_time_planned: 3600, tss_planned: 50, total_time: 2700 });
    expect(sent).not.toHaveProperty('rpe');
  });

  test('keeps its plan and effort beside another result', () => {
    const sent = changedWorkoutRecord(
      changeForm(form, { entry: { ...form.entry, minutes: 50 } }),
      record,
    );
    expect(sent).toMatchObject({ total_time_planned: 3600, tss_planned: 50, total_time: 3000 });
    expect(sent).not.toHaveProperty('rpe');
  });

  test.each<[string, Partial<WorkoutRecord>]>([
    [
      'a report',
      {
        total_time: null,
        athlete_outcome: { method: 'manual', status: 'completed', duration_seconds: 2700 },
      },
    ],
    ['a result that came without a report', {}],
  ])('reports nothing as done that was left out of %s', (_, result) => {
    const left = edit({ ...session, distance_planned: 30_000, ...result });
    const longer = changeForm(left, { entry: { ...left.entry, minutes: 50 } });
    const sent = { total_time: 3000, distance: null, tss_actual: null };
    expect(changedWorkoutRecord(longer, record)).toMatchObject(sent);
  });

  const tick = (before: typeof form, part: Partial<typeof form.entry>) =>
    changeForm(before, { entry: { ...before.entry, ...part } });

  test('goes back to its plan when the result is taken back, unless another plan is entered', () => {
    const exact = { ...session, tss_planned: '50.4', if_planned: 0.8 };
    const unticked = tick(edit(exact), { mode: 'planned' });
    expect(unticked.entry).toMatchObject({ minutes: 60, load: '50' });
    const of = (state: typeof form) => changedWorkoutRecord(state, { ...stored, ...exact });
    const plan = { total_time_planned: 3600, tss_planned: '50.4', if_planned: 0.8 };
    expect(of(unticked)).toMatchObject({ ...plan, total_time: null, rpe: null });
    expect(of(tick(unticked, { minutes: 90 }))).toMatchObject({ total_time_planned: 5400 });
    expect(tick(unticked, { mode: 'completed' }).entry).toEqual(edit(exact).entry);
  });

  test('keeps its plan when it is ticked as done by mistake', () => {
    const planned = edit({ ...session, total_time: null });
    const done = tick(tick(planned, { mode: 'completed' }), { minutes: 45, load: '30' });
    expect(isChanged(tick(done, { mode: 'planned' }))).toBe(false);
  });

  test('keeps its plan when steps were only tried', () => {
    const planned = edit({ ...session, total_time: null });
    const steps = { dragData: [hour(90)], settingsConfirmed: true };
    const tried = changeForm(changeForm(planned, { tab: 2, ...steps }), { tab: 1 });
    const sent = (state: typeof form) => changedWorkoutRecord(asSaved(state), record);
    expect(sent(tried)).toMatchObject({ total_time_planned: 3600, tss_planned: 50 });
    const rest = changeForm(tried, { workoutType: { id: 7 } });
    expect(sent(rest)).toMatchObject({ total_time_planned: null, tss_planned: null });
    expect(changeForm(tried, { tab: 2 }).figures.tssPlanned.text).toBe('81');
  });

  test('stays done where its day hasn’t begun on this phone, until it is moved', () => {
    const day = { workout_day: '2099-01-05 00:00:00' };
    const ahead = edit({ ...session, ...day });
    const sent = changedWorkoutRecord(tick(ahead, { load: '77' }), { ...record, ...day });
    expect(sent).toMatchObject({ tss_planned: 50, tss_actual: 77 });
    expect(changeForm(ahead, { date: '1478/01/01' }).entry.mode).toBe('planned');
  });

  test.each([
    ['day', { date: '1499/01/01' }],
    ['sport', { workoutType: { id: 7 } }],
  ])('keeps its result when a wrong %s is put right', (_, wrong) => {
    const { date, workoutType } = form;
    const slipped = changeForm(form, wrong);
    expect(slipped.entry.mode).toBe('planned');
    expect(isChanged(changeForm(slipped, { date, workoutType }))).toBe(false);
  });

  test('is planned as it was done where nobody had planned it', () => {
    const unplanned = edit({ ...session, total_time_planned: null, tss_planned: null });
    const sent = changedWorkoutRecord(tick(unplanned, { mode: 'planned' }), record);
    expect(sent).toMatchObject({ total_time_planned: 2700, total_time: null });
  });
});

test('the sport that a workout has already is no change', () => {
  const choose = (id: number) => changeForm(edit(), { workoutType: { id, name: 'دوچرخه' } });
  expect([isChanged(choose(2)), isChanged(choose(1))]).toEqual([false, true]);
});

test('a quick entry is called by its sport, and sends no steps', () => {
  const form = start({ route: 'add', workoutType: 2 });
  const built = changeForm(form, { dragData: [hour(90)], settingsConfirmed: true });
  const quick = changeForm(built, { entry: { ...form.entry, minutes: 30.5, kilometers: 42.195 } });
  expect(whatIsWrong(quick, true)).toBeUndefined();
  const sent = newWorkoutRecord(quick);
  expect(sent).toMatchObject({
    title: expect.stringMatching(/./),
    workout_day: '2024-03-24 00:00:00',
    total_time_planned: 1830,
    distance_planned: 42_195,
  });
  expect(sent).not.toHaveProperty('structure');
  expect(whatIsWrong(changeForm(quick, { tab: 2 }), true)).toBeDefined();
});

test('a draft without steps leaves the builder as it is, and counts as a change', () => {
  const form = start({ route: 'add', tab: 2, assistantDraft: { id: 1 } });
  const workout = { title: ' Tempo ', workout_type: { id: 1, name: 'Run' } };
  const empty = openDraft(form, { id: 1, workout: { ...workout, structure: { structure: [] } } });
  expect(empty).toMatchObject({ title: 'Tempo', dragData: [], settingsConfirmed: true });
  expect(isChanged(empty)).toBe(true);
  const drafted = openDraft(form, { id: 1, workout: { ...workout, structure } });
  expect(newWorkoutRecord(drafted).structure?.structure).toHaveLength(1);
});
