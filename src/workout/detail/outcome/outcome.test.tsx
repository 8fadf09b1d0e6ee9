import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { pickFiles } from '#/backend/files/ownFiles';
import type { AthleteOutcome, WorkoutRecord } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { importWorkoutFile } from '#/rides/importWorkoutFile';
import * as toaster from '#/shell/chrome/Toaster';
import { WorkoutOutcomeSection } from './WorkoutOutcomeSection';

vi.mock('#/backend/files/ownFiles', { spy: true });
vi.mock('#/rides/importWorkoutFile', { spy: true });

const quick: AthleteOutcome = { method: 'quick', status: 'completed' };
const api = {
  getWorkoutDay: vi.fn(),
  saveWorkoutOutcome: vi.fn(),
  clearWorkoutOutcome: vi.fn(),
  getWorkoutOutcomeActivities: vi.fn(),
};
const onSaved = vi.fn();

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  vi.clearAllMocks();
  api.saveWorkoutOutcome.mockResolvedValue({ data: { outcome: quick } });
  api.clearWorkoutOutcome.mockResolvedValue({ data: { outcome: null } });
  const activities = [
    { id: 9, title: 'Lunch ride', workout_day: '2026-03-01 12:00:00', total_time: '2700' },
  ];
  api.getWorkoutOutcomeActivities.mockResolvedValue({ data: { activities } });
});

const planned = { id: 4, workout_day: '2026-03-01', workout_type_id: 2, total_time_planned: 3600 };
/** The answer reads the workout anew, with what has changed in it. */
function show(workout: Partial<WorkoutRecord> = {}, editable = true) {
  const drawn = (change?: Partial<WorkoutRecord>) => {
    const now = { ...planned, ...workout, ...change };
    api.getWorkoutDay.mockResolvedValue({ data: { workout: now } });
    return (
      <WorkoutOutcomeSection
        api={api}
        onSaved={onSaved}
        workout={now}
        athleteId={7}
        editable={editable}
        onOpenActivity={() => undefined}
      />
    );
  };
  const { rerender } = render(drawn());
  return (change: Partial<WorkoutRecord>) => rerender(drawn(change));
}
/** The last one stands in front: the sheet can be closed by a press beside it as well. */
const press = async (name: string | RegExp) => {
  const button = (await screen.findAllByRole('button', { name })).at(-1) as HTMLElement;
  await act(async () => fireEvent.click(button));
};
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
const sent = () => api.saveWorkoutOutcome.mock.calls.map(([, body]) => body);
const text = () => document.body.textContent;

test.each<[string, Partial<WorkoutRecord>, string]>([
  ['is due', {}, 'Record workout resultNo result recorded'],
  ['lies ahead', { workout_day: '2999-01-01' }, 'Record workout result'],
  ['speaks for itself', { total_time: 60 }, ''],
  [
    'was reported with numbers',
    {
      athlete_outcome: {
        method: 'manual',
        status: 'partial',
        note: 'cramp',
        duration_seconds: 3020,
        tss_actual: '45',
        rpe: null,
      },
    },
    'Edit workout resultManual entry · Part of the workout' +
      'Actual duration (min): 50.33 · Actual training load: 45cramp',
  ],
  [
    'was linked to an activity that is gone',
    { athlete_outcome: { method: 'linked_activity', status: 'completed' } },
    'Edit workout resultNo result recordedThe linked activity is unavailable; check the link',
  ],
  [
    'was linked',
    {
      athlete_outcome: {
        method: 'linked_activity',
        status: 'completed',
        linked_activity: { id: 9, title: 'Ride', workout_day: '2026-03-01 12:00:00' },
      },
    },
    'Edit workout resultLinked activityRide · 1 Mar 2026View linked activity',
  ],
])('the card of a workout that %s', (_, workout, shown) => {
  show(workout);
  expect(text()).toBe(shown);
});

test.each([
  ['2026-03-01', 'No result recorded'],
  ['2999-01-01', ''],
])('who may only look reads of a plan for %s: %s', (workout_day, shown) => {
  show({ workout_day }, false);
  expect(text()).toBe(shown);
});

const options = 'Back to options';
const save = 'Save result';

test.each<[string, Partial<WorkoutRecord>, (() => unknown)[], object]>([
  [
    'done',
    {},
    [
      () => press(options),
      () => press('Done, without recorded data'),
      () => type('Note (optional)', ' fine '),
      () => press(save),
    ],
    { ...quick, note: 'fine' },
  ],
  [
    'not done',
    { athlete_outcome: { method: 'quick', status: 'not_done', note: 'ill' } },
    [() => press(save)],
    { method: 'quick', status: 'not_done', note: 'ill' },
  ],
  [
    'done by numbers',
    {},
    [() => type('Actual duration', '۴۵٫۵'), () => press(save)],
    { method: 'manual', status: 'completed', duration_seconds: 2730 },
  ],
  [
    'become an activity',
    {},
    [() => press(options), () => press('Link an activity'), () => press(/Lunch ride/)],
    { method: 'linked_activity', status: 'completed', activity_id: 9 },
  ],
  [
    'a rest day that was kept',
    { workout_type_id: 7 },
    [() => press('I rested'), () => press(save)],
    { method: 'rest', status: 'rest_respected' },
  ],
])('a workout is reported as %s', async (_, workout, steps, body) => {
  show(workout);
  await press(/workout result/);
  for (const step of steps) await step();
  expect(sent()).toEqual([expect.objectContaining(body)]);
  expect(onSaved).toHaveBeenCalledWith(quick);
  expect(text()).toContain('Confirmed by athlete');
});

test('what was not saved stays in the sheet, and nothing is sent for numbers that are none', async () => {
  show();
  await press('Record workout result');
  await press(save);
  expect(screen.getByRole('alert').textContent).toMatch(/^Enter a valid actual load/);
  expect(sent()).toEqual([]);

  type('Actual duration', '45');
  api.saveWorkoutOutcome.mockRejectedValueOnce(new Error('offline'));
  await press(save);
  expect(screen.getByRole('alert').textContent).toBe('Could not save the result. Try again.');
  expect(screen.getByLabelText<HTMLInputElement>('Actual duration').value).toBe('45');
  expect(onSaved).not.toHaveBeenCalled();
  await press(save);
  expect(onSaved).toHaveBeenCalledTimes(1);
});

test('a corrected report keeps what somebody else has corrected in it meanwhile', async () => {
  const report: AthleteOutcome = {
    method: 'manual',
    status: 'completed',
    note: 'cramp',
    tss_actual: 45,
    duration_seconds: 3000,
    distance_meters: 20_000,
  };
  show({ athlete_outcome: report });
  await press('Edit workout result');
  const athlete_outcome = { ...report, duration_seconds: 3600, tss_actual: null, rpe: 7 };
  api.getWorkoutDay.mockResolvedValue({ data: { workout: { ...planned, athlete_outcome } } });
  type('Note (optional)', '');
  type('Actual distance', '21');
  await press(save);
  expect(sent()).toEqual([
    {
      method: 'manual',
      status: 'completed',
      note: '',
      details: {},
      duration_seconds: 3600,
      distance_meters: 21_000,
      load_method: 'rpe',
      rpe: 7,
    },
  ]);
});

test('a session that was corrected beneath the open sheet stays so', async () => {
  const readAgain = show({ source: 'manual', total_time: 3000, distance: 20_000 });
  await press('Record workout result');
  await press('Enter data manually');
  readAgain({ total_time: 3600 });
  type('Actual distance', '21');
  await press(save);
  expect(sent()).toMatchObject([{ duration_seconds: 3600, distance_meters: 21_000 }]);
});

test('a sheet in which nothing was typed closes at once, whatever was corrected beneath it', async () => {
  const readAgain = show({ source: 'manual', total_time: 3000 });
  await press('Record workout result');
  readAgain({ total_time: 3600 });
  await press('Close');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('a ride that was linked while the result was typed is replaced only by who knows of it', async () => {
  show();
  await press('Record workout result');
  type('Actual duration', '45');
  const athlete_outcome = { method: 'linked_activity', status: 'completed' } as const;
  api.getWorkoutDay.mockResolvedValue({ data: { workout: { ...planned, athlete_outcome } } });
  await press(save);
  expect(sent()).toEqual([]);
  expect(screen.getByRole('alert').textContent).toContain(t('workoutOutcome.linkedMeanwhile'));
  await press(save);
  expect(sent()).toEqual([expect.objectContaining({ duration_seconds: 2700 })]);
});

const linked = (id: number): AthleteOutcome => ({
  method: 'linked_activity',
  status: 'completed',
  linked_activity: { id, title: `Ride ${id}` },
});

test.each<[string, AthleteOutcome | undefined, string[], string | RegExp]>([
  ['a report is cleared', quick, [], 'Clear the athlete’s report'],
  ['another one is linked', undefined, ['Link an activity'], /Lunch ride/],
  ['numbers replace another one', linked(5), ['Enter data manually'], save],
])('a ride that was linked meanwhile stays until it is known, where %s', async (...row) => {
  const [, athlete_outcome, way, last] = row;
  show({ athlete_outcome });
  await press(/workout result/);
  for (const step of [options, ...way]) await press(step);
  if (last === save) type('Actual duration', '45');
  const now = { ...planned, athlete_outcome: linked(6) };
  api.getWorkoutDay.mockResolvedValue({ data: { workout: now } });
  const writes = () => sent().length + api.clearWorkoutOutcome.mock.calls.length;
  await press(last);
  expect(screen.getByRole('alert').textContent).toContain(t('workoutOutcome.linkedMeanwhile'));
  expect(writes()).toBe(0);
  await press(last);
  expect(writes()).toBe(1);
});

test('a link whose answer was lost is made again without a question', async () => {
  show();
  await press('Record workout result');
  await press(options);
  await press('Link an activity');
  api.saveWorkoutOutcome.mockRejectedValueOnce(new Error('offline'));
  await press(/Lunch ride/);
  api.getWorkoutDay.mockResolvedValue({
    data: { workout: { ...planned, athlete_outcome: linked(9) } },
  });
  await press(/Lunch ride/);
  expect(sent()).toHaveLength(2);
});

/** Saves a result and leaves the workout before the server answers. */
async function saveAndLeave() {
  const late = Promise.withResolvers<object>();
  api.saveWorkoutOutcome.mockReturnValue(late.promise);
  show();
  await press('Record workout result');
  type('Actual duration', '45');
  await press(save);
  cleanup();
  return late;
}

test('a result that wasn’t saved is told of when its workout isn’t open any more', async () => {
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  const late = await saveAndLeave();
  await act(async () => late.reject(new Error()));
  expect(toast.mock.calls.map(([{ text2 }]) => text2)).toEqual([t('workoutOutcome.error')]);
});

test('a result that arrives when its workout isn’t open any more shows elsewhere', async () => {
  const late = await saveAndLeave();
  await act(async () => late.resolve({}));
  expect(onSaved).toHaveBeenCalledTimes(1);
});

test('a report that was taken back without an answer is made again as it was', async () => {
  const report: AthleteOutcome = { method: 'manual', status: 'completed', duration_seconds: 3000 };
  show({ athlete_outcome: report });
  await press('Edit workout result');
  api.clearWorkoutOutcome.mockRejectedValueOnce(new Error('offline'));
  await press(options);
  await press('Clear the athlete’s report');
  await press('Enter data manually');
  api.getWorkoutDay.mockResolvedValue({ data: { workout: planned } });
  await press(save);
  expect(sent()).toEqual([expect.objectContaining({ duration_seconds: 3000 })]);
});

test('a report is taken back', async () => {
  show({ athlete_outcome: quick, total_time: 60 });
  await press('Edit workout result');
  await press('Clear the athlete’s report');
  expect(onSaved).toHaveBeenCalledWith(null);
  expect(text()).not.toContain('Confirmed by athlete');
});

const chosen = (name: string) => {
  const file = { path: 'file:///x', name, type: 'application/octet-stream', size: 9 };
  vi.mocked(pickFiles).mockResolvedValue([file]);
};
const upload = async () => {
  show({ athlete_outcome: { method: 'linked_activity', status: 'completed' } });
  await press('Edit workout result');
  await press('Upload and link a FIT or TCX file');
};

test('an uploaded file is linked once it is a workout; the sheet waits for the last step', async () => {
  chosen('Ride.TCX');
  vi.mocked(importWorkoutFile).mockResolvedValue({
    kind: 'processed',
    item: { workout_id: 12 } as never,
  });
  let answer = (_: unknown) => {};
  api.saveWorkoutOutcome.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await upload();
  await press('Close');
  expect(sent()).toEqual([expect.objectContaining({ activity_id: 12 })]);
  await act(async () => answer({ data: { outcome: quick } }));
  expect(onSaved).toHaveBeenCalledWith(quick);
});

test('an uploaded file takes the place of a ride that was linked meanwhile only once that is known', async () => {
  chosen('ride.fit');
  vi.mocked(importWorkoutFile).mockImplementation(async () => {
    api.getWorkoutDay.mockResolvedValue({
      data: { workout: { ...planned, athlete_outcome: linked(6) } },
    });
    return { kind: 'processed', item: { workout_id: 9 } as never };
  });
  await upload();
  expect(screen.getByRole('alert').textContent).toContain(t('workoutOutcome.linkedMeanwhile'));
  expect(sent()).toEqual([]);
  await press(/Lunch ride/);
  expect(sent()).toEqual([expect.objectContaining({ activity_id: 9 })]);
});

test('a sheet closed during an upload saves nothing later', async () => {
  chosen('ride.fit');
  let done = (_: never) => {};
  vi.mocked(importWorkoutFile).mockReturnValue(new Promise((resolve) => (done = resolve)));
  await upload();
  await press('Close');
  await act(async () => done({ kind: 'processed', item: { workout_id: 12 } } as never));
  expect(sent()).toEqual([]);
});

test('a file that is refused after its sheet was closed is told of all the same', async () => {
  const alert = vi.fn();
  vi.stubGlobal('alert', alert);
  chosen('ride.fit');
  let done = (_: never) => {};
  vi.mocked(importWorkoutFile).mockReturnValue(new Promise((resolve) => (done = resolve)));
  await upload();
  await press('Close');
  await act(async () => done({ kind: 'failed', message: 'No workout in it' } as never));
  expect(alert.mock.calls).toEqual([[expect.stringContaining('ride.fit\nNo workout in it')]]);
});

test('other files are refused, and one still at work can be looked for', async () => {
  chosen('ride.gpx');
  await upload();
  expect(screen.getByRole('alert').textContent).toBe('Choose a FIT or TCX file.');
  expect(importWorkoutFile).not.toHaveBeenCalled();

  chosen('ride.fit');
  vi.mocked(importWorkoutFile).mockResolvedValue({ kind: 'pending' });
  await waitFor(() => expect(api.getWorkoutOutcomeActivities).toHaveBeenCalledTimes(1));
  await press('Upload and link a FIT or TCX file');
  expect(screen.getByRole('alert').textContent).toMatch(/^Processing is not finished yet/);
  await waitFor(() => expect(api.getWorkoutOutcomeActivities).toHaveBeenCalledTimes(2));
});
