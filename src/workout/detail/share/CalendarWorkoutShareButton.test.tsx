import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import type { WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { CalendarWorkoutShareButton } from './CalendarWorkoutShareButton';
import type { ShareInput } from './loadShareInput';

vi.mock('#/platform/alert');
// An output element has the implicit role of status, which is how the opened input is found again.
vi.mock('./WorkoutShareModal', () => ({
  WorkoutShareModal: ({ workout, streamRaw }: ShareInput) => (
    <output>{JSON.stringify([workout.id, workout.details, streamRaw])}</output>
  ),
}));

/**
 * The zones show up in a result only where the details call failed, since an answer to that call
 * replaces them with lap data.
 */
const ride: WorkoutRecord = { id: 7, total_time: 60, has_details: true, details: { zones: {} } };
const refused = async () => {
  throw new Error('refused');
};
const spyOnCalls = () => ({
  day: vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({ data: { workout: ride } }),
  details: vi
    .spyOn(ApiService, 'getWorkoutDetails')
    .mockResolvedValue({ data: { workoutDetails: { lap_data: [] } } }),
  data: vi.spyOn(ApiService, 'getWorkoutData').mockResolvedValue({ data: [{ power: 1 }] }),
});
let calls: ReturnType<typeof spyOnCalls>;

// Clearing forgets the recorded calls but not the behaviour, so spying anew also puts the default
// answers back over a refusal from the test before.
beforeEach(() => {
  vi.clearAllMocks();
  calls = spyOnCalls();
});

/**
 * The async act lets the mocked answers settle before the test goes on.
 */
const press = () =>
  act(async () => fireEvent.click(screen.getByLabelText(t('workoutShareAndroid.story'))));
/**
 * Without a modal there is no status element, and the text 'null' parses to null.
 */
const opened = () => JSON.parse(screen.queryByRole('status')?.textContent ?? 'null');

test.each<[string, () => void, unknown]>([
  ['everything', () => {}, [7, { lap_data: [] }, [{ power: 1 }]]],
  [
    'no details',
    () => calls.details.mockImplementation(refused),
    [7, { zones: {} }, [{ power: 1 }]],
  ],
  ['no samples', () => calls.data.mockImplementation(refused), [7, { lap_data: [] }, null]],
  ['no workout', () => calls.day.mockImplementation(refused), null],
])('what opens when the server gives %s', async (_, prepare, expected) => {
  prepare();
  render(<CalendarWorkoutShareButton workoutId={7} />);
  await press();
  expect(opened()).toEqual(expected);
  expect(systemAlert).toHaveBeenCalledTimes(expected ? 0 : 1);
});

test('a workout without a recording has no samples to ask for', async () => {
  calls.day.mockResolvedValue({ data: { workout: { ...ride, has_details: false } } });
  render(<CalendarWorkoutShareButton workoutId={7} />);
  await press();
  expect(opened()).toEqual([7, { lap_data: [] }, null]);
  expect(calls.data).not.toHaveBeenCalled();
});

test('a button that comes to stand for another workout drops the load and can be pressed', async () => {
  let answer = () => {};
  calls.day.mockImplementationOnce(
    () =>
      new Promise((resolve) => {
        answer = () => resolve({ data: { workout: ride } });
      }),
  );
  const { rerender } = render(<CalendarWorkoutShareButton workoutId={7} />);
  await press();
  // The first load is still pending here, so this press must not ask again.
  await press();
  expect(calls.day).toHaveBeenCalledTimes(1);
  rerender(<CalendarWorkoutShareButton workoutId={8} />);
  await act(async () => answer());
  expect(opened()).toBeNull();
  await press();
  expect(calls.day).toHaveBeenLastCalledWith(8, expect.anything());
  // The default answer carries workout 7 whatever id was asked for, so only the opening itself is
  // checked.
  expect(opened()).not.toBeNull();
});
