/*
 * Renders the home's card with a hand-made check-in state and checks two things. A refused earlier
 * day must be offered beside today without the two presses being mixed up, and the energy slider
 * must not claim an answer before one was given.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { CheckinContext } from '../checkinContext';
import { dayOf } from '../checkins.fixture';
import { emptyView } from '../dailyCheckin';
import type { DailyCheckinState } from '../types';
import { DailyCheckinCard } from './DailyCheckinCard';

/**
 * Given to the provider as its first metrics, since there is no device here to measure them.
 */
const frame = { x: 0, y: 0, width: 390, height: 844 };
const insets = { top: 0, left: 0, right: 0, bottom: 0 };

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

/**
 * The click runs in act, so that updates it causes are finished before the next look at the page.
 */
const press = (name: RegExp) =>
  act(async () => void fireEvent.click(screen.getByRole('button', { name })));

test.each(['default', 'welcome'] as const)(
  'the %s card of the home names an earlier day that was refused, beside today',
  async (presentation) => {
    // Only the two actions that the presses should reach are supplied, hence the cast below.
    const actions = { correct: vi.fn(), open: vi.fn() };
    // Today has no answers yet while the day before was refused, so both offers have to stand on
    // the card at once.
    const view = { ...emptyView, today: dayOf('2024-05-05', null), refusedDay: '2024-05-04' };
    const card = (
      <SafeAreaProvider initialMetrics={{ frame, insets }}>
        <CheckinContext value={{ ...view, ...actions } as unknown as DailyCheckinState}>
          <DailyCheckinCard variant="home" presentation={presentation} />
        </CheckinContext>
      </SafeAreaProvider>
    );
    await act(async () => void render(card));
    await press(/Saturday 4 May weren’t accepted/);
    expect(actions.correct).toHaveBeenCalledExactlyOnceWith('2024-05-04');
    // The pattern is anchored at both ends, so the button of the refused day cannot match it.
    await press(/^(Start, Daily check-in|Check in today)$/);
    expect(actions.open).toHaveBeenCalledOnce();
  },
);

test('the energy of the home is said in words, and not before it was chosen', async () => {
  await act(
    async () =>
      void render(
        <SafeAreaProvider initialMetrics={{ frame, insets }}>
          <CheckinContext
            value={
              { ...emptyView, today: dayOf('2024-05-05', null) } as unknown as DailyCheckinState
            }
          >
            <DailyCheckinCard variant="home" presentation="default" />
          </CheckinContext>
        </SafeAreaProvider>,
      ),
  );
  const slider = screen.getByRole('slider');
  // The thumb already rests at 1, yet the spoken value has to say that nothing was chosen.
  expect(slider.getAttribute('aria-valuetext')).toBe('—');
  // End moves the slider to its highest step, 5.
  fireEvent.keyDown(slider, { key: 'End' });
  expect(slider.getAttribute('aria-valuetext')).toBe('Very high');
});
