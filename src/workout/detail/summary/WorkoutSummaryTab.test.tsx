/*
 * Renders the summary tab with fixture workouts and English texts, and checks what a reader sees
 * and what the handlers receive. The helpers wrap drawing and the passing of time in `act`, so
 * effects and promises have run before a test looks. The clock is faked because the question of
 * how it felt comes after a delay, which tests skip with `pass`.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { AppModal } from '#/design/sheets/AppModal';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { WorkoutSummaryTab } from './WorkoutSummaryTab';
import { plannedRide, ride, run } from './workouts.fixture';

type TabProps = ComponentProps<typeof WorkoutSummaryTab>;

const onCommentSubmit = vi.fn();
const onAttachmentsChanged = vi.fn();
const onFeelingSave = vi.fn();

// The texts are loaded before the locale is set, once for all tests, as these look elements up by
// their English words.
beforeAll(async () => {
  await loadTexts('en', 'start');
  await loadTexts('en', 'app');
  setRuntimeLocale('en');
});
beforeEach(() => {
  // The fake clock also moves along with real time, so waits that aren't skipped by hand still
  // end.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  // A reset also drops one-time answers left by an earlier test; the handlers then resolve again.
  onCommentSubmit.mockReset().mockResolvedValue(undefined);
  onFeelingSave.mockReset().mockResolvedValue(undefined);
});
afterEach(() => {
  // Unmounting comes first, so timers are cleared on the same clock that set them.
  cleanup();
  vi.useRealTimers();
});

/**
 * `props` come last and may replace the default handlers.
 */
const draw = (data: WorkoutRecord, props: Partial<TabProps> = {}) =>
  act(async () =>
    render(
      <WorkoutSummaryTab
        data={data}
        onCommentSubmit={onCommentSubmit}
        onAttachmentsChanged={onAttachmentsChanged}
        {...props}
      />,
    ),
  );
const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
/**
 * Several matches are fine and none gives false, where a `getBy` query would throw.
 */
const has = (text: string | RegExp) => screen.queryAllByText(text).length > 0;
const tabs = () => screen.queryAllByRole('tab').map((tab) => tab.textContent);

describe('what is shown', () => {
  test('of a planned workout: the plan alone, and nothing to write on', async () => {
    await draw(plannedRide);
    expect(tabs()).toEqual([]);
    expect(['Planned', 'Structured steps', 'Workout files'].every(has)).toBe(true);
    expect(screen.queryByRole('textbox')).toBeNull();
  });

  test('of one that was entered by hand: the result above the plan, whose table stays', async () => {
    const athlete_outcome = { method: 'manual', duration_seconds: 2730 } as const;
    await draw({ ...plannedRide, athlete_outcome });
    const page = document.body.textContent ?? '';
    // 2730 seconds are 45 minutes and 30 seconds. The pattern checks the order too: the result has
    // to come before the plan.
    expect(page).toMatch(/Actual result.*00:45:30.*Planned.*01:07:00—/);
  });

  test('of a day off: its comments alone, all of them', async () => {
    const { comments } = ride;
    await draw({ id: 9, workout_type: { id: 7 }, comments, description: 'Sleep in' });
    // The author's name is counted in place of the comments: three here, against two for the ride
    // below, where a button leads to the rest.
    expect(screen.getAllByText('نگار کریمی')).toHaveLength(3);
    expect(['Total duration', 'Sleep in', 'Workout files'].some(has)).toBe(false);
  });

  test('of a ride: its last two comments, and no load of power that is in doubt', async () => {
    // This method makes the load null although the ride may carry one, so its label must be gone
    // too.
    await draw({ ...ride, training_load_method: 'pwr_quarantined' });
    expect(tabs()).toEqual(['Sensor stats', 'Plan comparison', 'Laps']);
    expect(screen.getAllByText('نگار کریمی')).toHaveLength(2);
    expect(has('View all (3)')).toBe(true);
    expect(has('TSS')).toBe(false);
  });

  test('of a run without its own metrics: what the sensors say', async () => {
    await draw({ ...run, running_metrics: null });
    expect(has('Heart rate')).toBe(true);
    expect(has('Running metrics')).toBe(false);
  });
});

test('details that come late don’t move what the reader has chosen', async () => {
  const { details, ...early } = { ...ride, structure: null };
  // At first the details hold laps alone. The full ones arrive after the tap and bring the number
  // of tabs to three.
  const { rerender } = await draw({ ...early, details: { lap_data: details?.lap_data } });
  expect(has('Done')).toBe(true);
  fireEvent.click(screen.getByRole('tab', { name: 'Laps' }));
  await act(async () => rerender(<WorkoutSummaryTab data={{ ...early, details }} />));
  expect(tabs()).toHaveLength(3);
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Laps');
});

test('a comment is sent once, and stays in its field until it is stored', async () => {
  const field = () => screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Note / comment' });
  await draw(ride);
  fireEvent.change(field(), { target: { value: '  Thank you! ' } });
  // The first attempt fails, so the field must keep its text, outer spaces included.
  onCommentSubmit.mockRejectedValueOnce(new Error('offline'));
  await act(async () => press('Post comment'));
  expect(field().value).toBe('  Thank you! ');
  // Both presses fall into one `act`, before the first has been stored. Two calls in all are thus
  // the failed attempt and a single repeat, each with trimmed text.
  await act(async () => {
    press('Post comment');
    press('Post comment');
  });
  expect(onCommentSubmit.mock.calls).toEqual([['Thank you!'], ['Thank you!']]);
  expect(field().value).toBe('');
});

describe('how it felt', () => {
  const isAsked = () => has('How do you feel?');

  test('is asked once, when nothing else is open', async () => {
    const open = (data: WorkoutRecord, covered: boolean) => (
      <>
        <AppModal visible={covered} />
        <WorkoutSummaryTab data={data} onFeelingSave={onFeelingSave} />
      </>
    );
    // An open modal covers the tab, and even two seconds bring no question.
    const { rerender } = await act(async () => render(open(run, true)));
    await pass(2000);
    expect(isAsked()).toBe(false);
    // The copy is a new object, as if the workout had been read again. The second copy, after
    // Cancel, shows that a new record doesn't bring the question back.
    await act(async () => rerender(open({ ...run }, false)));
    await pass(700);
    expect(isAsked()).toBe(true);
    press('Cancel');
    await pass(1000);
    await act(async () => rerender(open({ ...run }, false)));
    await pass(1000);
    expect(isAsked()).toBe(false);
  });

  test('begins with the effort that the result was reported with', async () => {
    const report = { method: 'manual', status: 'completed', rpe: '7' } as const;
    await draw({ ...run, athlete_outcome: report }, { onFeelingSave });
    await pass(1000);
    fireEvent.click(screen.getByRole('radio', { name: 'Very strong' }));
    await act(async () => press('Save'));
    // The reported "7" was filled in beforehand and is saved as 7. What stood before is still
    // null, since the report isn't a stored answer.
    expect(onFeelingSave).toHaveBeenCalledWith(
      { feeling: 5, rpe: 7 },
      { feeling: null, rpe: null },
    );
  });

  test('is not asked again after an answer, which shows at once', async () => {
    // A feeling is already stored, so the dialog has to be opened by hand.
    await draw({ ...ride, feeling: '2', rpe: null }, { onFeelingSave });
    await pass(1000);
    expect(isAsked()).toBe(false);
    press('Edit feeling and RPE');
    await pass(500);
    fireEvent.click(screen.getByRole('radio', { name: 'Very strong' }));
    await act(async () => press('Save'));
    // Gives feeling 2 as `before` and 5 as `after`, both without an effort.
    const [before, after] = [2, 5].map((feeling) => ({ feeling, rpe: null }));
    expect(onFeelingSave).toHaveBeenLastCalledWith(after, before);
    await pass(1000);
    expect(isAsked()).toBe(false);
    expect(has('Very strong')).toBe(true);
    // It can be put back before the workout has been read again.
    press('Edit feeling and RPE');
    await pass(500);
    fireEvent.click(screen.getByRole('radio', { name: 'Weak' }));
    await act(async () => press('Save'));
    // The arguments have changed places: the record still says 2, yet the answer just saved counts
    // as what stood before.
    expect(onFeelingSave).toHaveBeenLastCalledWith(before, after);
  });
});
