/*
 * Runs useOpenedWorkout inside the app's navigation while the test decides when the server
 * answers. Each getWorkoutDay call adds an entry to answers, so that list shows which workouts
 * were asked for and in what order, and a test settles an entry by its position. Probe turns the
 * hook's state into a title, 'failed' or 'loading', which shown reads back by workout id.
 */
import { act, cleanup, screen, waitFor } from '@testing-library/react';
import { Text, View } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { isStoredCopy } from '#/backend/storage/offlineReads';
import { resetWorkout } from '#/backend/store/actions';
import { noteSaved } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { useScreen } from '#/shell/navigation/useScreen';
import { useOpenedWorkout } from './useOpenedWorkout';

// With spy the real functions keep working, and a single test can still override isStoredCopy.
vi.mock('#/backend/storage/offlineReads', { spy: true });

/** The answers of the server, each given when the test says so. */
let answers: { id: Id; give: (title?: string) => void; refuse: () => void }[];

beforeEach(() => {
  answers = [];
  // The details answer at once and empty, so the tests wait on getWorkoutDay alone.
  vi.spyOn(ApiService, 'getWorkoutDetails').mockResolvedValue({ data: {} });
  vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(
    (id) =>
      new Promise((resolve, reject) => {
        answers.push({
          id,
          // The owner is 7 in each record; the saves noted for 7 further down rely on it.
          give: (title = `workout ${id}`) =>
            resolve({ data: { workout: { id: Number(id), user_id: 7, title } } }),
          refuse: () => reject(new Error('refused')),
        });
      }),
  );
});
// The screens go first, so that none of them reacts to the reset. The store outlives a test, and a
// workout left in it would show up in the next one.
afterEach(async () => {
  cleanup();
  await resetWorkout(dispatch);
});

function Probe({ id }: { id: Id }) {
  const { workout, error } = useOpenedWorkout(id);
  return (
    <View testID={`${id}`}>
      <Text>{workout?.title ?? (error ? 'failed' : 'loading')}</Text>
    </View>
  );
}
const Workout = () => <Probe id={useScreen<'workout'>().params.id} />;
/**
 * This route carries the workout's id under data, not id.
 */
const Comment = () => <Probe id={useScreen<'comment'>().params.data} />;
const screens = { workout: Workout, comment: Comment };
const shown = (id: Id) => screen.getByTestId(`${id}`).textContent;
/**
 * The position is that of the request, not the workout's id: give(1) settles the second request.
 */
const give = (at: number, title?: string) => act(async () => answers.at(at)?.give(title));
const go = (route: string, params?: object) =>
  act(async () => navigationRef.navigate(route, params));

test('of two workouts opened one after the other, each screen shows its own', async () => {
  await showInTabs(screens, 'workout', { id: 1 });
  await go('comment', { data: 2 });
  expect(answers.map(({ id }) => id)).toEqual([1, 2]);
  // Answered in reverse: workout 2 comes first, then the late answer for workout 1, whose screen
  // is covered by now. It must not take the one place in the store from workout 2.
  await give(1);
  await give(0);
  expect([shown(1), shown(2)]).toEqual(['loading', 'workout 2']);

  await act(async () => navigationRef.goBack());
  // Back in front, the first screen finds another workout in the store and asks again.
  expect(answers.map(({ id }) => id)).toEqual([1, 2, 1]);
  await give(2);
  expect(shown(1)).toBe('workout 1');
});

test('a workout that is shown stays while it is read again, and when that fails', async () => {
  await showInTabs(screens, 'workout', { id: 1 });
  await act(async () => answers[0]?.refuse());
  await waitFor(() => expect(shown(1)).toBe('failed'));
  act(() => void noteSaved(7));
  await waitFor(() => expect(answers).toHaveLength(2));
  expect(shown(1)).toBe('loading');
  await give(1, 'long run');

  // The workout belongs to 7, so the save of 8 asks for nothing and one new request follows.
  act(() => void noteSaved(8));
  act(() => void noteSaved(7));
  await waitFor(() => expect(answers).toHaveLength(3));
  await act(async () => answers[2]?.refuse());
  // The failed read leaves the stored record alone, and the hook gives an error only when there is
  // no workout.
  expect(shown(1)).toBe('long run');
});

test('who comes back to a workout that only the phone has told gets it from the server', async () => {
  vi.mocked(isStoredCopy).mockReturnValue(true);
  await showInTabs(screens, 'workout', { id: 1 });
  await give(0, 'as it was');
  // Restored only after the answer has come, because the hook asks whether it is a copy at that
  // moment.
  vi.mocked(isStoredCopy).mockRestore();
  await go('Tab', { screen: 'homeTab' });
  await go('Tab', { screen: 'calendarStack' });
  await give(1, 'as it is');
  expect(shown(1)).toBe('as it is');
  await go('Tab', { screen: 'homeTab' });
  await go('Tab', { screen: 'calendarStack' });
  // The second return asks nothing, since the last answer came from the server.
  expect(answers).toHaveLength(2);
});
