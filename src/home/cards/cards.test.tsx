/*
 * Tries the home's cards as a user meets them: rendered inside tabs, pressed by their accessible
 * names, and judged by the text on screen, the store or a callback. The store is the real one,
 * filled through `dispatch`, while the reads of `ApiService` are replaced by spies. Each test
 * therefore sets up its store and spies before `showInTabs`, because the cards begin to read once
 * they are shown. Small components stand in for the screens around a card.
 */
import { StackActions } from '@react-navigation/native';
import { act, cleanup, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { Text } from 'react-native';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { GET_ATHLETE, GET_ME, GET_PROFILE, resetAthlete } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import type { PeakRecord } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { phoneDay } from '#/locale/serverDay';
import { setRuntimeLocale, t } from '#/locale/translate';
import { Empty, pressFound, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { useScreen } from '#/shell/navigation/useScreen';
import { useHomeWays } from '../useHomeWays';
import { HomeEventCountdown } from './HomeEventCountdown';
import { HomeRecentRecords } from './HomeRecentRecords';
import { ReadinessThresholds } from './ReadinessThresholds';
import { TodayWorkoutCard } from './TodayWorkoutCard';

// The tests look for English wording such as 'Try again', so texts and locale have to be ready
// before the first render.
beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
// Unmounts first, so that no card is still on screen when the spies go and the selected athlete is
// reset.
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  void resetAthlete(dispatch);
});

/**
 * `findByRole` waits for the button, so a press may come before the data that brings it.
 */
const press = (name: string | RegExp) => pressFound(screen.findByRole('button', { name }));

/**
 * The id is a text here but the number 7 in the store; the two have to be matched all the same.
 */
const Details = () => <ReadinessThresholds variant="profile" athleteId="7" />;
const Zones = () => <Text>Power zones</Text>;

test('a coach reaches the zones of the athlete whose threshold was pressed', async () => {
  const athlete = { id: 7, full_name: 'Sara', latest_weight: 58 };
  dispatch({ type: GET_ME, payload: { user: { id: 1, role: 'coach' } } });
  dispatch({ type: GET_PROFILE, payload: { athletes: [athlete] } });
  // The 249.5 is shown rounded, hence the 250 in the button's name below.
  vi.spyOn(ApiService, 'getAthleteZones').mockResolvedValue({ data: { zones: { ftp: 249.5 } } });
  // A failed running profile must not take the power threshold down with it.
  vi.spyOn(ApiService, 'getRunningProfile').mockRejectedValue(new Error('down'));
  await showInTabs({ athleteDetails: Details, PowerZone: Zones }, 'athleteDetails');
  await press(/^Threshold power 250/);
  await screen.findByText('Power zones');
  // Expects the whole athlete from the profile's list, with name and weight, not a bare id.
  expect(getState().athlete).toEqual(athlete);
});

/**
 * A press on the text raises `refreshKey` while the card stays mounted, which is what asks for
 * another read.
 */
function Records() {
  const [key, setKey] = useState(0);
  return (
    <>
      <Text onPress={() => setKey(key + 1)}>Read anew</Text>
      <HomeRecentRecords athleteId={7} refreshKey={key} />
    </>
  );
}

test('records stay while they are read anew, and can be asked for again', async () => {
  const peak: PeakRecord = { id: 1, peak_type: 'pace5min', value: 245, record_date: phoneDay() };
  const read = vi.spyOn(ApiService, 'getRecordHistory').mockRejectedValueOnce(new Error('down'));
  // The answers queue up: the first read fails, and the one after 'Try again' brings the peak. Its
  // 245 seconds are 4 × 60 + 5, shown as 4:05.
  read.mockResolvedValueOnce({ data: [peak] });
  await showInTabs({ homeDashboard: Records }, 'homeDashboard');
  await press('Try again');
  await screen.findByText('4:05 /km');

  // `answer` is swapped for the promise's `resolve`, so the test decides when the read ends and
  // can look at the card before that.
  let answer = (_: { data: PeakRecord[] }) => {};
  read.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  act(() => screen.getByText('Read anew').click());
  // `getByText` doesn't wait: the old record has to be there while the new read is still open.
  screen.getByText('4:05 /km');
  await act(async () => answer({ data: [{ ...peak, value: 240 }] }));
  await screen.findByText('4:00 /km');
  // A read that fails after a good one leaves the last records and their link in place.
  read.mockRejectedValueOnce(new Error('down'));
  await pressFound(screen.findByText('Read anew'));
  screen.getByText('4:00 /km');
  screen.getByText(t('homeRecentRecords.viewAll'));
});

test('whoever is selected already stays as known as before', async () => {
  const athlete = { id: 7, latest_weight: 58 };
  // With an empty list of athletes, the weight can come just from the record selected on the next
  // line. Following the link must not replace that record with a poorer one.
  dispatch({ type: GET_PROFILE, payload: { athletes: [] } });
  dispatch({ type: GET_ATHLETE, payload: athlete });
  vi.spyOn(ApiService, 'getRecordHistory').mockResolvedValue({
    data: [{ id: 1, peak_type: 'pace5min', value: 245, record_date: phoneDay() }],
  });
  await showInTabs({ homeDashboard: Records, records: Empty }, 'homeDashboard');
  await pressFound(screen.findByRole('link', { name: t('homeRecentRecords.viewAll') }));
  expect(getState().athlete).toEqual(athlete);
});

/**
 * Both races share one day and hour, and the ids run downwards, so the order expected below is
 * that of the list and not one by id.
 */
const races = [9, 4].map((id) => ({
  id,
  name: `Race ${id}`,
  event_date: `${phoneDay()} 07:00:00`,
}));

function Countdown() {
  const today = phoneDay();
  const { showEvent, showEvents } = useHomeWays([], today);
  return (
    <HomeEventCountdown
      events={races}
      today={today}
      onOpen={showEvent}
      onList={() => showEvents(races)}
    />
  );
}

/**
 * Writes out what the route was given, which shows that `showEvents` passed on both races in
 * order.
 */
function Ahead() {
  const { params } = useScreen<'upcoming'>();
  return <Text>{params.data.map(({ name }) => name).join(', ')}</Text>;
}

test('the next race leads to the others ahead', async () => {
  await showInTabs({ athleteDetails: Countdown, upcoming: Ahead }, 'athleteDetails');
  await press('Upcoming events');
  await screen.findByText('Race 9, Race 4');
});

/**
 * The ids are 1 and 2, one more than the index; the spy on `getWorkoutDay` below counts on that.
 */
const today = ['Easy run', 'Hill run'].map((title, at) => ({
  id: at + 1,
  title,
  workout_type: { id: 1, name: 'دویدن' },
  workout_day: phoneDay(),
}));
const onStart = vi.fn();

const Today = () => (
  <TodayWorkoutCard
    complete
    workouts={today}
    refreshKey={0}
    onOpen={() => undefined}
    onStart={onStart}
    onCalendar={() => undefined}
  />
);

// A failed read brings the partial note. Covering the home with another screen and going back must
// read again without any press.
test('what could not load of a workout is asked for when the home is looked at again', async () => {
  const read = vi.spyOn(ApiService, 'getWorkoutDay').mockRejectedValue(new Error('down'));
  await showInTabs({ athleteDetails: Today, upcoming: Empty }, 'athleteDetails');
  await screen.findByText(t('home.todayCard.partial'));
  await act(async () => navigationRef.dispatch(StackActions.push('upcoming')));
  // Replaced while the home is covered, so that the read on return is the first to succeed. Id 1
  // gives `today[0]`.
  read.mockImplementation(async (id) => ({ data: { workout: today[Number(id) - 1] } }));
  await act(async () => navigationRef.goBack());
  // `queryByText` gives null for a text that is gone, where `getByText` would throw.
  await waitFor(() => expect(screen.queryByText(t('home.todayCard.partial'))).toBeNull());
});

test('of two workouts today each button says which one it is for', async () => {
  vi.spyOn(ApiService, 'getWorkoutDay').mockRejectedValue(new Error('down'));
  await showInTabs({ homeDashboard: Today }, 'homeDashboard');
  await press('Start, Hill run');
  // The start waits until the reads have ended, even in failure, and then hands over the record
  // from the list. The nested array stands for exactly one call with one argument.
  await waitFor(() => expect(onStart.mock.calls).toEqual([[today[1]]]));
  screen.getByRole('button', { name: 'Full workout details, Easy run' });
});
