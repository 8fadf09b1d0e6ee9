import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, it, type Mock, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { phoneDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { WorkoutPickerModal } from './WorkoutPickerModal';

let search: Mock<typeof ApiService.searchCompletedWorkouts>;
const onSelect = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  const day = phoneDay();
  vi.spyOn(ApiService, 'getCalenderEvents').mockResolvedValue({
    data: [
      {
        workouts: [
          { id: 1, title: 'Climb', workout_day: '2026-02-01', total_time: 3725, tss_actual: 47.6 },
          { id: 2, title: 'Plan', workout_day: day, total_time: 0 },
          { id: 3, title: 'In the other slot', workout_day: day, total_time: 60 },
        ],
      },
    ],
  });
  search = vi.spyOn(ApiService, 'searchCompletedWorkouts').mockResolvedValue({
    data: { workouts: [{ id: 9, title: 'Race' }] },
  });
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const frame = { x: 0, y: 0, width: 390, height: 844 };
const insets = { top: 0, right: 0, bottom: 0, left: 0 };

const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

async function open() {
  render(
    <SafeAreaProvider initialMetrics={{ frame, insets }}>
      <WorkoutPickerModal
        visible
        athleteUserId={5}
        excludeId={3}
        onSelect={onSelect}
        onClose={() => undefined}
      />
    </SafeAreaProvider>,
  );
  await wait(500);
}

const type = (text: string) =>
  act(async () => {
    const field = screen.getByRole('textbox', { name: t('native.n568cc4ac9c59') });
    fireEvent.change(field, { target: { value: text } });
  });

it('offers what was done, and searches once the user has stopped typing', async () => {
  await open();
  expect(screen.getByText('01:02:05')).toBeTruthy();
  expect(screen.getByText(/TSS/).textContent).toBe('TSS 48');
  expect(screen.queryByText('Plan')).toBeNull();
  expect(screen.queryByText('In the other slot')).toBeNull();

  await type('ra');
  await wait(200);
  await type('rac ');
  await wait(299);
  expect(search).not.toHaveBeenCalled();
  expect(screen.queryByText(t('native.neab04241db62'))).toBeNull();
  await wait(50);
  expect(search.mock.calls.map((call) => call.slice(0, 3))).toEqual([[5, 'rac', 3]]);
  fireEvent.click(screen.getByText('Race'));
  expect(onSelect).toHaveBeenCalledWith(expect.objectContaining({ id: 9, userId: 5 }));
});

it('tells a failure from an empty list', async () => {
  search.mockRejectedValueOnce(new Error('busy'));
  await open();
  await type('race');
  await wait(400);
  expect(screen.getByRole('alert')).toBeTruthy();
  await act(async () => fireEvent.click(screen.getByText(t('common.retry'))));
  await wait(50);
  expect(screen.getByText('Race')).toBeTruthy();
});
