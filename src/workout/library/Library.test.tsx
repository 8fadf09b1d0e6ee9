import { CommonActions } from '@react-navigation/native';
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { GET_ATHLETE, GET_ME, GET_PROFILE } from '#/backend/store/actions';
import { noteSaved } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import type { LibraryFolder, WorkoutRecord } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { AddToLibraryModal } from './AddToLibraryModal';
import { canAddWorkoutToLibrary } from './canAddWorkoutToLibrary';
import { Library } from './Library';
import { createLibraryWriter } from './libraryWrites';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));
vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));

let folders: LibraryFolder[];
const server = {
  getAllLibrary: vi.fn(),
  addLibrary: vi.fn(),
  deleteLibrary: vi.fn(),
  addExercise: vi.fn(),
  addExerciseToWorkout: vi.fn(),
};
const refusal = new ApiError('', '', { status: 422, data: { message: 'No' } });

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => {
  folders = [
    { id: 1, lib_name: 'Hills', exercises: [{ id: 11, title: 'Steep', workout_type: { id: 1 } }] },
  ];
  for (const [name, call] of Object.entries(server)) {
    call.mockReset().mockResolvedValue({});
    vi.spyOn(ApiService, name as keyof typeof server).mockImplementation(call);
  }
  server.getAllLibrary.mockImplementation(async () => ({ data: folders }));
  vi.mocked(Toaster).mockReset();
  const athletes = [
    { id: 101, full_name: 'Sara' },
    { id: '102', full_name: 'Ali' },
  ];
  dispatch({ type: GET_ME, payload: { user: { id: 1, role: 'coach' } } });
  dispatch({ type: GET_PROFILE, payload: { athletes } });
  dispatch({ type: GET_ATHLETE, payload: { id: 102 } });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const button = (name: string | RegExp) => screen.findByRole('button', { name });
const press = async (name: string | RegExp) => {
  const found = await button(name);
  await act(async () => found.click());
};
const text = () => document.body.textContent ?? '';
const toasts = () => vi.mocked(Toaster).mock.calls.map(([{ type, text2 }]) => [type, text2]);
const openSheet = async () => {
  await press('Hills, workouts: 1');
  await press('Add Steep to calendar');
};

test('a folder that was made is there, also when the list can’t be read again', async () => {
  await showInTabs({ library: Library }, 'library');
  await button('Hills, workouts: 1');
  server.addLibrary.mockResolvedValue({ data: { id: 2 } });
  server.getAllLibrary.mockRejectedValue(refusal);
  await press('New library');
  fireEvent.change(screen.getByLabelText('Library name'), { target: { value: ' Lakes ' } });
  await press('Confirm');
  await button('Lakes, workouts: 0');
  expect(server.addLibrary).toHaveBeenCalledWith({ lib_name: 'Lakes' });
  expect(toasts()).toEqual([['success', 'New library added.']]);
});

test('the copy of the phone stands there until the server answers, and stays as it was opened', async () => {
  const kept = vi.spyOn(ApiService, 'keptLibrary').mockReturnValue({ data: folders });
  onTestFinished(() => kept.mockRestore());
  let answer = () => {};
  const fail = new ApiError('', '', {});
  server.getAllLibrary.mockImplementationOnce(
    () => new Promise((_, reject) => (answer = () => reject(fail))),
  );
  await showInTabs({ library: Library }, 'library');
  await press('Hills, workouts: 1');
  await act(async () => answer());
  await button('Add Steep to calendar');
  expect(toasts().map(([type]) => type)).toEqual(['error']);

  folders = [{ id: 1, lib_name: 'Peaks', exercises: folders[0]?.exercises }];
  await act(async () => noteSaved(1));
  await button('Peaks, workouts: 1');
  await button('Add Steep to calendar');
  server.getAllLibrary.mockRejectedValue(fail);
  await press('Refresh');
  await waitFor(() => expect(text()).not.toContain('Peaks'));
});

test('an empty copy doesn’t say that there is nothing', async () => {
  const kept = vi.spyOn(ApiService, 'keptLibrary').mockReturnValue({ data: [] });
  onTestFinished(() => kept.mockRestore());
  server.getAllLibrary.mockRejectedValue(new ApiError('', '', {}));
  await showInTabs({ library: Library }, 'library');
  await button('Try again');
  expect(text()).not.toContain('No libraries');
});

test('without an answer the library tells whether a change has arrived', async () => {
  await showInTabs({ library: Library }, 'library');
  await button('Hills, workouts: 1');
  const silence = new ApiError('', '', {});
  server.deleteLibrary.mockImplementation(async () => {
    folders = [];
    throw silence;
  });
  server.addLibrary.mockRejectedValue(silence);
  await press('Library options: Hills');
  await press('Delete library');
  await press('Yes, delete');
  await waitFor(() => expect(text()).toContain('No libraries'));

  await press('New library');
  fireEvent.change(screen.getByLabelText('Library name'), { target: { value: 'Lakes' } });
  await press('Confirm');
  await waitFor(() => expect(toasts().map(([type]) => type)).toEqual(['success', 'error']));
  // It was only late. Its name needn't be typed again.
  folders = [{ id: 2, lib_name: 'Lakes' }];
  await press('Confirm');
  await button('Lakes, workouts: 0');
  expect(server.addLibrary).toHaveBeenCalledTimes(1);
});

test('a list that was asked for before a change doesn’t take it back', async () => {
  await showInTabs({ library: Library }, 'library');
  await button('Hills, workouts: 1');
  let answer = () => {};
  const old = { data: folders };
  server.getAllLibrary.mockImplementationOnce(
    () => new Promise((done) => (answer = () => done(old))),
  );
  await press('Refresh');
  await press('Library options: Hills');
  await press('Delete library');
  server.deleteLibrary.mockImplementation(async () => (folders = []));
  await press('Yes, delete');
  await waitFor(() => expect(text()).not.toContain('Hills'));
  await act(async () => answer());
  expect(text()).not.toContain('Hills');
});

test('a deletion says what goes with the folder, and a refused one leaves it', async () => {
  folders[0]?.exercises?.push({ id: 12, title: 'Flat' });
  await showInTabs({ library: Library }, 'library');
  server.deleteLibrary.mockRejectedValue(refusal);
  await button('Hills, workouts: 2');
  fireEvent.change(screen.getByLabelText('Name'), { target: { value: 'steep' } });
  await button('Hills, workouts: 1');
  await press('Library options: Hills');
  await press('Delete library');
  expect(text()).toContain('Workouts: 2 · “Hills”');
  await press('Yes, delete');
  await waitFor(() => expect(toasts()).toEqual([['error', 'No']]));
  await button('Hills, workouts: 1');
});

test('a folder that only the phone’s copy knows is deleted once all that goes with it is known', async () => {
  const kept = vi.spyOn(ApiService, 'keptLibrary').mockReturnValue({ data: folders });
  onTestFinished(() => kept.mockRestore());
  const [steep] = folders[0]?.exercises ?? [];
  folders = [{ id: 1, lib_name: 'Hills', exercises: [steep, { id: 12, title: 'Flat' }] }] as never;
  let answer = () => {};
  server.getAllLibrary.mockImplementation(
    () => new Promise((resolve) => (answer = () => resolve({ data: folders }))),
  );
  await showInTabs({ library: Library }, 'library');
  await button('Hills, workouts: 1');
  await press('Library options: Hills');
  await press('Delete library');
  expect(text()).not.toContain('“Hills”');
  await act(async () => answer());
  await press('Delete library');
  expect(text()).toContain('Workouts: 2 · “Hills”');
});

test('who wasn’t reached is named, and chosen when the workout is opened again', async () => {
  const others = [1, 2, 3, 4, 5].map((id) => ({ id, full_name: `A${id}` }));
  const athletes = [{ id: '102', full_name: 'Ali' }, { id: 101, full_name: 'Sara' }, ...others];
  dispatch({ type: GET_PROFILE, payload: { athletes } });
  await showInTabs({ library: Library }, 'library');
  await openSheet();
  const ticked = () =>
    screen.getAllByRole('checkbox', { checked: true }).map((box) => box.getAttribute('aria-label'));
  expect(ticked()).toEqual(['Ali']);
  await act(async () => screen.getByRole('checkbox', { name: 'Select all' }).click());
  server.addExerciseToWorkout.mockImplementation(async (_, { user_id }) => {
    if (user_id !== '102') throw refusal;
  });
  await press('Assign to 7 athletes');
  const notice = await screen.findByRole('alert');
  // Between signs that keep a Persian name among English words together.
  const names = ['Sara', 'A1', 'A2', 'A3', 'A4'].map((name) => `\u2068${name}\u2069`);
  const told = `Assignments: 1 succeeded, 6 failed. ${names.join(', ')} …`;
  expect(notice.textContent).toContain(told);

  server.addExerciseToWorkout.mockReset().mockResolvedValue({});
  await openSheet();
  await press('Assign to 6 athletes');
  const reached = server.addExerciseToWorkout.mock.calls.map(([, { user_id }]) => user_id);
  expect(reached).toEqual([101, 1, 2, 3, 4, 5]);
  await openSheet();
  expect(ticked()).toEqual(['Ali']);
});

test('the day is the one that the library was last opened for, else today', async () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 24, 20), toFake: ['Date'] });
  await showInTabs({ library: Library }, 'library', { data: { date: '1403/1/15' } });
  await openSheet();
  await button('Wednesday, 3 April 2024');
  const params = { data: { date: '1403/01/20', workoutType: 9 } };
  await act(async () => navigationRef.dispatch(CommonActions.navigate('library', params)));
  await button('Monday, 8 April 2024');
  expect(text()).toContain('No workouts found');

  await press('Today');
  await button('Sunday, 24 March 2024');
  vi.setSystemTime(new Date(2024, 2, 25, 8));
  await press('Cancel');
  await press('Clear filters');
  await press('Add Steep to calendar');
  await button('Monday, 25 March 2024');
});

test('a save that ends late leaves the next opening alone', async () => {
  const onRequestClose = vi.fn();
  const modal = (visible: boolean) => (
    <AddToLibraryModal
      visible={visible}
      onRequestClose={onRequestClose}
      workoutData={{ title: 'Long' }}
    />
  );
  let answer = () => {};
  server.addExercise.mockImplementation(() => new Promise<void>((done) => (answer = done)));
  const { rerender } = render(modal(true));
  await press(/Hills/);
  await press('Add');
  expect(server.addExercise).toHaveBeenCalledWith(1, { data: { exercise: { title: 'Long' } } });
  rerender(modal(false));
  rerender(modal(true));
  await act(async () => answer());
  expect(toasts()).toEqual([['success', 'Workout added to the library.']]);
  expect(onRequestClose).not.toHaveBeenCalled();
});

test('a workout that was kept without an answer isn’t sent again', async () => {
  const onRequestClose = vi.fn();
  const workoutData = { title: 'Steep', workout_type_id: 1, total_time_planned: 3600 };
  render(<AddToLibraryModal visible workoutData={workoutData} onRequestClose={onRequestClose} />);
  server.addExercise.mockRejectedValue(new ApiError('', '', {}));
  await press(/Hills/);
  await press('Add');
  // The folder has another workout of that name.
  await waitFor(() => expect(toasts().map(([type]) => type)).toEqual(['error']));
  const kept = { id: 12, title: 'Steep', workout_type: { id: 1 }, total_time_planned: '3600' };
  folders = [{ id: 1, exercises: [kept] }];
  await press('Add');
  await waitFor(() => expect(onRequestClose).toHaveBeenCalled());
  expect(server.addExercise).toHaveBeenCalledTimes(1);
});

test('the same workout that another device has just kept isn’t taken for one that never arrived', async () => {
  vi.spyOn(ApiService, 'keptLibrary').mockReturnValueOnce({ data: folders });
  folders = [{ id: 1, exercises: [{ id: 12, title: 'Flat', workout_type_id: 1 }] }];
  const silence = new ApiError('', '', {});
  server.addExercise.mockRejectedValue(silence);
  const flat = { exercise: { title: 'Flat', workout_type_id: 1 }, tags: null };
  await expect(createLibraryWriter().addExercise(1, flat)).rejects.toBe(silence);
});

test('a workout that was changed after a save without an answer is kept beside the former one', async () => {
  const silence = new ApiError('', '', {});
  const change = vi.spyOn(ApiService, 'updateExercise');
  server.addExercise.mockRejectedValueOnce(silence);
  server.getAllLibrary.mockResolvedValueOnce({ data: folders }).mockRejectedValueOnce(silence);
  const { addExercise } = createLibraryWriter();
  const flat = { title: 'Flat', workout_type_id: 1 };
  await expect(addExercise(1, { exercise: flat, tags: null })).rejects.toBe(silence);
  folders[0]?.exercises?.push({ id: 12, ...flat });
  const hilly = { exercise: { ...flat, title: 'Hilly' }, tags: null };
  await addExercise(1, hilly);
  expect(server.addExercise).toHaveBeenLastCalledWith(1, { data: hilly });
  expect(change).not.toHaveBeenCalled();
});

test.each<[string, Partial<WorkoutRecord> | undefined, boolean]>([
  ['steps', { structure: { structure: [{}] } }, true],
  ['only a file', { structure: { structure: [] }, files: [{ id: 1 }] as never }, true],
  ['a recording', { fit_file: true }, true],
  ['an empty name of one', { fit_file: ' ', files: [] }, false],
  ['nothing', undefined, false],
])('a workout with %s can be kept: %s', (_, workout, kept) => {
  expect(canAddWorkoutToLibrary(workout as WorkoutRecord)).toBe(kept);
});

test('what is no workout leaves the others on the screen', async () => {
  const exercises = [null, { id: '12', workout_type: 'x' }, { id: 13, title: 'Flat' }];
  folders = [null, { id: 1, exercises: {} }, { id: 2, lib_name: 'Lakes', exercises }] as never;
  await showInTabs({ library: Library }, 'library');
  await press('Lakes, workouts: 2');
  await button('Add Flat to calendar');
});
