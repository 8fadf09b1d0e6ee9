import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { explainFailure } from '#/backend/http/requestHandler';
import { invalidateAuthSessionScope } from '#/backend/session/authSession';
import type { AthleteOutcome, WorkoutRecord } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { createJoin } from '#/shell/requests/joinChanges';
import { createAttachmentSender } from '../../detail/summary/attachments/attachmentSender';
import { changeForm, type FormState, newForm } from './formState';
import { openRecord } from './openRecord';
import { createWorkoutSaver, saveChangedWorkout } from './saveWorkout';

const thresholds = { ftp: 250, ltHr: 165, maxHr: 190, thresholdSpeedMps: 4 };
const silence = new ApiError('', '', {});
const refusal = new ApiError('No', '', { status: 500 });
const gone = new ApiError('', '', { status: 404 });

/** The writes. */
const sent: string[] = [];
/** What the next calls of a name answer: a failure, or an answer. */
let answers: Record<string, unknown[]> = {};
/** The opened workout, as the server has it by the time of the save. */
let newest: WorkoutRecord;

beforeAll(loadAllTexts);
beforeEach(() => {
  sent.length = 0;
  answers = {};
  newest = { id: 9 };
  vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(async () => ({
    data: { workout: newest },
  }));
  const calls = [
    'addWorkout',
    'updateWorkout',
    'saveWorkoutOutcome',
    'clearWorkoutOutcome',
    'addWorkoutAttachment',
    'getCalenderEvents',
  ] as const;
  for (const name of calls) {
    vi.spyOn(ApiService, name).mockImplementation(async (...given: unknown[]) => {
      if (name !== 'getCalenderEvents')
        sent.push(name === 'addWorkout' ? name : `${name} ${given[0]}`);
      const answer = answers[name]?.shift() ?? { data: { workout: { id: 9 } } };
      if (answer instanceof Error) throw answer;
      return answer as never;
    });
  }
});

const run = newForm({ route: 'add', workoutType: 1, date: '1403/01/05' });
const entered = (entry: Partial<FormState['entry']>) =>
  changeForm(run, { title: 'Run', entry: { ...run.entry, minutes: 30, ...entry } });
const file = (name: string) => ({ name, path: name, type: 'image/png', size: 1, blob: new Blob() });

/** Presses "save" until it works; the answer is what was said of each failure. */
async function press(saves: (() => Promise<unknown>)[]): Promise<string[]> {
  const failures: string[] = [];
  for (const save of saves) await save().catch((failure) => failures.push(failure.message));
  return failures;
}
const arrived: string[] = [];
const job = (state: FormState, names: string[] = []) => ({
  state,
  athleteId: 5,
  files: names.filter((name) => !arrived.includes(name)).map(file),
  attach: createAttachmentSender(),
  onUploaded: ({ name }: { name: string }) => void arrived.push(name),
});

test('a result that was refused is sent again to the same workout', async () => {
  answers = { saveWorkoutOutcome: [refusal] };
  const save = createWorkoutSaver();
  const done = job(entered({ mode: 'completed' }));
  expect(await press([() => save(done), () => save(done)])).toEqual(['No']);
  expect(sent).toEqual([
    'addWorkout',
    'saveWorkoutOutcome 9',
    'updateWorkout 9',
    'saveWorkoutOutcome 9',
  ]);
});

test('a result that nobody wants any more is taken back', async () => {
  answers = { saveWorkoutOutcome: [refusal], clearWorkoutOutcome: [gone] };
  const save = createWorkoutSaver();
  const [done, planned] = [job(entered({ mode: 'completed' })), job(entered({}))];
  expect(await press([() => save(done), () => save(planned)])).toEqual(['No']);
  expect(sent.slice(2)).toEqual(['updateWorkout 9', 'clearWorkoutOutcome 9']);
});

test('a ride that was linked to a new workout between two attempts is replaced only by who knows of it', async () => {
  answers = { saveWorkoutOutcome: [refusal, refusal] };
  const save = createWorkoutSaver();
  const done = job(entered({ mode: 'completed' }));
  await press([() => save(done)]);
  const link = (id: number): AthleteOutcome => ({
    method: 'linked_activity',
    linked_activity: { id },
  });
  newest = { id: 9, athlete_outcome: link(3) };
  sent.length = 0;
  expect(await press([() => save(done)])).toEqual([t('workoutOutcome.linkedMeanwhile')]);
  expect(sent).toEqual([]);
  await press([() => save({ ...done, heard: link(3) })]);
  expect(sent).toEqual(['updateWorkout 9', 'saveWorkoutOutcome 9']);
  newest = { id: 9, athlete_outcome: link(4) };
  expect(await press([() => save({ ...done, heard: link(3) })])).toHaveLength(1);
  await press([() => save(job(entered({})))]);
  expect(sent.slice(2)).toEqual(['updateWorkout 9']);
});

test('a workout that somebody has deleted between two attempts is created again', async () => {
  answers = { saveWorkoutOutcome: [refusal], updateWorkout: [gone] };
  const save = createWorkoutSaver();
  const done = job(entered({ mode: 'completed' }));
  expect(await press([() => save(done), () => save(done)])).toEqual(['No']);
  expect(sent.slice(2)).toEqual(['updateWorkout 9', 'addWorkout', 'saveWorkoutOutcome 9']);
});

test('steps that nobody wants any more are taken back', async () => {
  answers = { addWorkoutAttachment: [refusal] };
  const steps = changeForm(run, { tab: 2, dragData: [hour], settingsConfirmed: true });
  const save = createWorkoutSaver();
  const attempts = [steps, changeForm(steps, { tab: 1 })];
  await press(
    attempts.map((state) => () => save({ ...job(state, ['map']), onUploaded: () => {} })),
  );
  expect(vi.mocked(ApiService.addWorkout).mock.lastCall?.[0]).toMatchObject({
    data: { workout: { structure: { structure: [{}] } } },
  });
  expect(vi.mocked(ApiService.updateWorkout).mock.lastCall?.[1]).toMatchObject({
    data: { workout: { structure: null } },
  });
});

test.each<[string, (done: ReturnType<typeof job>) => Promise<unknown>]>([
  ['new', (done) => createWorkoutSaver()(done)],
  ['stored', (done) => saveChangedWorkout(done, newest)],
])(
  'whoever signs in while a %s workout is saved sends none of its result and files',
  async (_, save) => {
    for (const name of ['addWorkout', 'updateWorkout'] as const) {
      vi.mocked(ApiService[name]).mockImplementation(async () => {
        invalidateAuthSessionScope();
        return { data: { workout: newest } };
      });
    }
    expect(await press([() => save(job(entered({ mode: 'completed' }), ['lake']))])).toHaveLength(
      1,
    );
    expect(sent).toEqual([]);
  },
);

test('an invalid result creates nothing', async () => {
  const done = job(entered({ mode: 'completed', details: { elevation: 'high' } }));
  expect(await press([() => createWorkoutSaver()(done)])).toEqual([t('actualEntry.invalid')]);
  expect(sent).toEqual([]);
});

test.each([
  ['a result', entered({ mode: 'completed' }), [], 'actualEntry.saveFailed'],
  ['files', entered({}), ['a'], 'workoutAttachments.failed'],
] as const)('who doesn’t know where to send %s says so', async (_, state, files, words) => {
  answers = { addWorkout: [{}], getCalenderEvents: [{}, silence] };
  const failure = await createWorkoutSaver()(job(state, [...files])).catch((reason) => reason);
  expect(explainFailure(failure, '')).toBe(t(words));
});

test('files that have arrived are not sent again', async () => {
  answers = { addWorkoutAttachment: [{}, refusal] };
  const save = createWorkoutSaver();
  const attempt = () => save(job(entered({}), ['a', 'b', 'c']));
  expect(await press([attempt, attempt])).toEqual([t('workoutAttachments.savedUploadFailed')]);
  expect(sent.filter((call) => call.startsWith('add'))).toEqual([
    'addWorkout',
    ...Array(4).fill('addWorkoutAttachment 9'),
  ]);
  expect(arrived).toEqual(['a', 'b', 'c']);
});

test.each([
  ['without an answer', silence],
  ['with an answer that doesn’t name it', {}],
])('a workout that arrived %s is found, and not created again', async (how, first) => {
  const zeros = { distance_planned: 0, total_time: 0, distance: '0' };
  const twin = {
    id: 12,
    title: 'Run',
    workout_type: { id: 1 },
    total_time_planned: '1800',
    ...zeros,
  };
  const other = { ...twin, id: 11, total_time_planned: 3600 };
  answers = {
    addWorkout: [first],
    getCalenderEvents: [{ data: [{}] }, silence, { data: [{ workouts: [other, twin] }] }],
  };
  const save = createWorkoutSaver();
  const planned = job(entered({}), [how]);
  expect(await press([() => save(planned), () => save(planned)])).toHaveLength(1);
  expect(sent).toEqual(['addWorkout', 'addWorkoutAttachment 12']);
});

test('none of two equal workouts that came meanwhile gets the files', async () => {
  const twin = { id: 12, title: 'Run', workout_type: { id: 1 }, total_time_planned: '1800' };
  const day = { data: [{ workouts: [twin, { ...twin, id: 13 }] }] };
  answers = { addWorkout: [silence], getCalenderEvents: [{ data: [{}] }, day, day, day] };
  const save = createWorkoutSaver();
  const planned = job(entered({}), ['profile']);
  expect(await press([() => save(planned)])).toHaveLength(1);
  expect(await save(planned)).toEqual([5]);
  expect(sent).toEqual(['addWorkout', 'addWorkout', 'addWorkoutAttachment 9']);
});

test('a workout that only the calendar has named is never changed', async () => {
  const twin = { id: 12, title: 'Run', workout_type: { id: 1 }, total_time_planned: '1800' };
  answers = {
    addWorkout: [silence],
    getCalenderEvents: [{ data: [{}] }, { data: [{ workouts: [twin] }] }],
    addWorkoutAttachment: [{}, refusal, refusal],
  };
  const save = createWorkoutSaver();
  const planned = job(entered({}), ['map', 'photo']);
  expect(await press([() => save(planned), () => save(planned)])).toHaveLength(2);
  const longer = { ...planned, state: entered({ minutes: 45 }) };
  expect(await save(longer)).toEqual([5]);
  const attached = (id: number, times: number) => Array(times).fill(`addWorkoutAttachment ${id}`);
  // The other workout gets all files.
  expect(sent).toEqual(['addWorkout', ...attached(12, 3), 'addWorkout', ...attached(9, 2)]);
});

test('a changed session keeps what the form doesn’t show of its report', async () => {
  const stored: WorkoutRecord = {
    id: 7,
    source: 'manual',
    description: 'Easy',
    workout_type: { id: 1 },
    total_time: 2700,
    comments: [{ id: 1, comment_type: '1', description: 'Well done' }],
    athlete_outcome: { method: 'manual', status: 'partial', rpe: '7', note: 'cramp' },
  };
  newest = stored;
  const form = openRecord(newForm({ route: 'workout', id: 7 }), stored, thresholds);
  await saveChangedWorkout(job(changeForm(form, { title: 'B' })), stored);
  expect(sent).toEqual(['updateWorkout 7']);
  expect(vi.mocked(ApiService.updateWorkout).mock.lastCall?.[1]).toMatchObject({
    data: { comments: [{ workout_id: 7, comment_type: 1, description: 'Well done' }] },
  });
  const longer = changeForm(form, { entry: { ...form.entry, minutes: 50 } });
  await saveChangedWorkout(job(longer), stored);
  expect(vi.mocked(ApiService.saveWorkoutOutcome).mock.lastCall).toEqual([
    7,
    expect.objectContaining({ status: 'partial', rpe: 7, note: 'cramp', duration_seconds: 3000 }),
    5,
  ]);
});

test('steps that nobody touched go back as they came', async () => {
  const target = { minValue: 163, maxValue: 187 };
  const step = { name: 'Hill', length: { value: 10, unit: 'minute' }, targets: [target] };
  const structure = { primaryIntensityMetric: 'percentOfFtp', structure: [step] };
  const stored: WorkoutRecord = { id: 7, title: 'A', structure };
  newest = stored;
  const form = openRecord(newForm({ route: 'workout', id: 7 }), stored, thresholds);
  const send = async (part: Partial<FormState>) => {
    await saveChangedWorkout(job(changeForm(form, part)), stored);
    return vi.mocked(ApiService.updateWorkout).mock.lastCall?.[1];
  };
  expect(await send({ title: 'B' })).toMatchObject({
    data: { workout: { structure: { structure: [{ targets: [target] }] } } },
  });
  const changed = [{ steps: [{ targets: [{ minValue: 65, unit: 'percent' }] }] }, {}];
  expect(await send({ dragData: [...form.dragData, ...form.dragData] })).toMatchObject({
    data: { workout: { structure: { structure: changed } } },
  });
});

test('what somebody else has changed since the form was opened stays', async () => {
  const steps = (seconds: number) => ({
    primaryIntensityMetric: 'percentOfFtp',
    structure: [{ type: 'step', steps: [{ length: { value: seconds, unit: 'second' } }] }],
  });
  const stored: WorkoutRecord = {
    id: 7,
    title: 'A',
    tss_planned: 50,
    workout_day: '2024-03-20 00:00:00',
    structure: steps(60),
  };
  newest = {
    ...stored,
    title: 'C',
    tss_planned: '90',
    workout_day: '2024-03-21 06:00:00',
    structure: steps(90),
    comments: [{ id: 1, comment_type: 1, description: 'Slowly' }],
  };
  const form = openRecord(newForm({ route: 'workout', id: 7 }), stored, thresholds);
  await saveChangedWorkout(job(changeForm(form, { title: 'B' })), stored);
  const { id, comments, ...theirs } = newest;
  expect(vi.mocked(ApiService.updateWorkout).mock.lastCall?.[1]).toMatchObject({
    data: {
      workout: { ...theirs, title: 'B' },
      comments: [{ workout_id: id, description: comments?.[0]?.description }],
    },
  });
});

test('what an answer leaves out of a workout isn’t taken from it', async () => {
  const comments = [{ id: 1, comment_type: 1, description: 'Slowly' }];
  const stored: WorkoutRecord = { id: 7, title: 'A', tss_planned: 50, comments };
  const form = openRecord(newForm({ route: 'workout', id: 7 }), stored, thresholds);
  const save = () => saveChangedWorkout(job(changeForm(form, { title: 'B' })), stored);
  newest = {} as WorkoutRecord;
  await expect(save()).rejects.toThrow();
  expect(sent).toEqual([]);
  newest = { id: 7 };
  await save();
  expect(vi.mocked(ApiService.updateWorkout).mock.lastCall?.[1]).toMatchObject({
    data: { workout: { title: 'B', tss_planned: 50 }, comments: [{ description: 'Slowly' }] },
  });
});

const session: WorkoutRecord = {
  id: 7,
  title: 'A',
  source: 'manual',
  workout_type: { id: 2 },
  total_time_planned: 3600,
  distance_planned: 30_000,
  tss_planned: 50,
};
const ride = { total_time: 3700, distance: 31_000, tss_actual: 60, fit_file: 'ride.fit' };
const report: AthleteOutcome = {
  method: 'manual',
  status: 'completed',
  duration_seconds: 3600,
  note: 'Cold',
};
const rated: AthleteOutcome = { ...report, load_method: 'rpe', rpe: 6 };
const hour = { type: 'step', steps: [{ length: { value: 3600, unit: 'second' }, targets: [] }] };
const built: WorkoutRecord = {
  ...session,
  structure: { primaryIntensityMetric: 'percentOfFtp', structure: [hour] },
};
const enter = (part: Partial<FormState['entry']>) => (form: FormState) =>
  changeForm(form, { entry: { ...form.entry, ...part } });

test.each<[string, WorkoutRecord, Partial<WorkoutRecord>, (form: FormState) => FormState, object]>([
  [
    'a ride that came while its plan was changed',
    ...([
      session,
      { ...ride, training_load_method: 'power', rpe: 5 },
      enter({ minutes: 45 }),
    ] as const),
    { total_time_planned: 2700, total_time: 3700, tss_actual: 60 },
  ],
  [
    'a ride that came while its result was entered',
    ...([
      session,
      { ...ride, training_load_method: 'power' },
      enter({ mode: 'completed' }),
    ] as const),
    { total_time: 3700, distance: 31_000, tss_actual: 60 },
  ],
  [
    'the plan of steps that others had made longer',
    ...([built, { total_time_planned: 7200 }] as const),
    (form) => changeForm(form, { dragData: [...form.dragData] }),
    { total_time_planned: 3600 },
  ],
])('a save knows %s', async (_, stored, theirs, change, expected) => {
  newest = { ...stored, ...theirs };
  const form = openRecord(newForm({ route: 'workout', id: 7 }), stored, thresholds);
  await saveChangedWorkout(job(change(form)), stored);
  const body = vi.mocked(ApiService.updateWorkout).mock.lastCall?.[1];
  const workout = body && 'data' in body ? body.data.workout : {};
  expect(workout).toMatchObject(expected);
  // What isn't sent stays.
  expect(workout).not.toHaveProperty('training_load_method', null);
  expect(workout).not.toHaveProperty('completed', false);
});

test('a ride that came between two attempts stays where no result is to take its place', async () => {
  newest = session;
  answers = { saveWorkoutOutcome: [refusal] };
  const form = openRecord(newForm({ route: 'workout', id: 7 }), session, thresholds);
  const join = createJoin();
  const save = (mode: 'completed' | 'planned') =>
    saveChangedWorkout({ ...job(enter({ mode })(form)), join }, session);
  await expect(save('completed')).rejects.toBe(refusal);
  newest = { ...session, ...ride, athlete_outcome: { method: 'linked_activity' } };
  sent.length = 0;
  await expect(save('completed')).rejects.toThrow(t('workoutOutcome.linkedMeanwhile'));
  expect(sent).toEqual([]);
  await save('planned');
  expect(vi.mocked(ApiService.updateWorkout).mock.lastCall?.[1]).toMatchObject({
    data: { workout: { total_time: 3700, distance: 31_000 } },
  });
  expect(sent).toEqual(['updateWorkout 7']);
});

test('an invalid result of a stored session leaves nothing to take back', async () => {
  newest = { ...session, athlete_outcome: report };
  const form = openRecord(newForm({ route: 'workout', id: 7 }), session, thresholds);
  const join = createJoin();
  const save = (state: FormState) => saveChangedWorkout({ ...job(state), join }, session);
  const invalid = enter({ mode: 'completed', details: { elevation: 'high' } })(form);
  await expect(save(invalid)).rejects.toThrow(t('actualEntry.invalid'));
  await save(changeForm(form, { title: 'B' }));
  expect(sent).toEqual(['updateWorkout 7']);
});

test('a corrected report keeps what another one has said meanwhile', async () => {
  const stored = { ...session, total_time: 3600, athlete_outcome: report };
  newest = {
    ...stored,
    distance: 32_000,
    athlete_outcome: { ...report, distance_meters: 32_000, note: 'Warm' },
  };
  const form = openRecord(newForm({ route: 'workout', id: 7 }), stored, thresholds);
  await saveChangedWorkout(job(enter({ load: '70' })(form)), stored);
  expect(vi.mocked(ApiService.saveWorkoutOutcome).mock.lastCall?.[1]).toMatchObject({
    tss_actual: 70,
    distance_meters: 32_000,
    note: 'Warm',
  });
});

test('a ticked session gets the figures that its form shows, whatever is planned by now', async () => {
  const ticked = { method: 'quick', status: 'completed' } as const;
  const stored = { ...session, tss_planned: 50, athlete_outcome: ticked };
  newest = { ...stored, tss_planned: 99 };
  const form = openRecord(newForm({ route: 'workout', id: 7 }), stored, thresholds);
  await saveChangedWorkout(job(enter({ minutes: 33 })(form)), stored);
  expect(vi.mocked(ApiService.saveWorkoutOutcome).mock.lastCall?.[1]).toMatchObject({
    duration_seconds: 1980,
    tss_actual: 50,
  });
});

/** What the entry doesn't show, or not to the last digit. */
const detailed = { ...session, tss_planned: 50.4, if_planned: 0.8, calories_planned: 500 };
const done: WorkoutRecord = {
  ...detailed,
  total_time: 3600,
  distance: 30_123,
  tss_actual: 50.4,
  if_actual: 0.7,
  rpe: 6,
};
const run30: WorkoutRecord = { id: 7, title: 'A', workout_type: { id: 1 }, tss_planned: 50 };

test.each<[string, WorkoutRecord, (form: FormState) => FormState]>([
  ['a title', built, (form) => changeForm(form, { title: 'B' })],
  ['the plan', detailed, enter({ minutes: 45 })],
  ['what was done', { ...done, athlete_outcome: report }, enter({ minutes: 50 })],
  [
    'what was done, reported without a note',
    { ...done, description: 'Easy', athlete_outcome: { ...report, note: '' } },
    enter({ minutes: 50 }),
  ],
  ['a load in place of a rating', { ...done, athlete_outcome: rated }, enter({ load: '70' })],
  ['that nothing was done', { ...done, athlete_outcome: report }, enter({ mode: 'planned' })],
  ['that it was done', detailed, enter({ mode: 'completed' })],
  ['steps', run30, (form) => changeForm(form, { dragData: [hour], settingsConfirmed: true })],
])(
  '%s: what a lost save has stored goes back where the user wants it so',
  async (_, opened, change) => {
    const stored = { structure: null, athlete_outcome: null, total_time: null, ...opened };
    newest = stored;
    const lost = { times: 1 };
    const lose = async () => {
      if (lost.times-- > 0) throw silence;
      return {} as never;
    };
    vi.mocked(ApiService.updateWorkout).mockImplementation(async (__, body) => {
      if ('data' in body) newest = { ...newest, ...body.data.workout };
      return {} as never;
    });
    vi.mocked(ApiService.saveWorkoutOutcome).mockImplementation((__, body) => {
      newest = { ...newest, athlete_outcome: body as AthleteOutcome };
      return lose();
    });
    vi.mocked(ApiService.clearWorkoutOutcome).mockImplementation(() => {
      newest = { ...newest, athlete_outcome: null };
      return lose();
    });
    const form = openRecord(newForm({ route: 'workout', id: 7 }), stored, thresholds);
    const join = createJoin();
    const save = (state: FormState) => saveChangedWorkout({ ...job(state), join }, stored);
    await save(change(form)).catch(() => undefined);
    expect(newest).not.toMatchObject(stored);
    // Somebody else goes on meanwhile.
    newest = { ...newest, description: 'Slowly' };
    await save(form);
    expect(newest).toMatchObject({ ...stored, description: 'Slowly' });
  },
);
