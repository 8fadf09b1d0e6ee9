/*
 * Drives the trend screen inside the tab navigator with the chart and zone requests mocked, and
 * checks what the user sees and how often charts are asked for. Every test opens the readiness
 * trend of athlete 5, then changes something around it: the selected athlete, the covering screen,
 * the session, the server's answer or the date. Most of them wait for the tools button first, as
 * it shows that the screen has settled before requests are counted.
 */
import { act, cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { persistAuthToken } from '#/backend/session/authSession';
import { GET_ATHLETE, GET_PROFILE } from '#/backend/store/actions';
import { noteSaved } from '#/backend/store/saved';
import { dispatch, getState } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { place, pressFound, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { holdForm } from '#/shell/navigation/unsavedForms';
import { AthleteTrendScreen } from './AthleteTrendScreen';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
// The mocks are set anew before each test, since one test leaves getCharts rejecting. The chart is
// a pmc_report because only that type offers a recalculation.
beforeEach(async () => {
  await persistAuthToken('the token of a session');
  vi.spyOn(ApiService, 'getAthleteZones').mockResolvedValue({ data: { zones: { ftp: 250 } } });
  vi.spyOn(ApiService, 'getCharts').mockImplementation(async () => ({
    data: [
      { chart_id: 4, chart_type: 'pmc_report', setting: { athlete_detail_metric: 'readiness' } },
    ],
  }));
});
afterEach(() => {
  cleanup();
  // The last test installs fake timers; the others wait in real time.
  vi.useRealTimers();
});

const inserts = { AnnualPlan: () => null, PowerPreview: () => null };
const Trend = () => <AthleteTrendScreen inserts={inserts} />;
/**
 * PowerZone is an empty screen: it only has to be a place to go to and come back from.
 */
const show = () =>
  showInTabs({ readinessChart: Trend, PowerZone: () => null }, 'readinessChart', {
    athleteId: 5,
    metric: 'readiness',
  });
const press = (name: string) => pressFound(screen.findByRole('button', { name }));

it('edits the FTP of the athlete whose load is calculated, and comes back to that', async () => {
  const requestLeave = vi.fn<(leave: () => void) => void>();
  // Stands for an open form with unsaved entries about an athlete. Its requestLeave is a mock that
  // doesn't call the function it gets, so leaving stays pending until the test agrees.
  const letGo = holdForm({ requestLeave, close: () => undefined, ofAthlete: true });
  dispatch({ type: GET_ATHLETE, payload: { id: 6, setting: { ftp: 300 } } });
  await show();
  await press(t('performance.tools'));
  await press(t('charts.pmcRecalculate.buttonTitle'));
  await act(async () =>
    fireEvent.click(screen.getByRole('switch', { name: t('native.n139397ea7fa1') })),
  );
  await press(t('native.n8e4da4fbd282'));
  // What is written for the other one is lost only when the user agrees.
  expect(getState().athlete?.id).toBe(6);
  // Calling the function handed to requestLeave plays the user's consent. Only then may athlete 5
  // replace athlete 6 in the store and PowerZone open.
  await act(async () => requestLeave.mock.lastCall?.[0]());
  letGo();
  expect(place()).toBe('calendarStack › calendar › readinessChart › PowerZone');
  expect(getState().athlete?.id).toBe(5);

  await act(async () => navigationRef.goBack());
  // The sheet is still open after the way back, and its switch is still off as the click left it.
  const whole = await screen.findByRole('switch', { name: t('native.n139397ea7fa1') });
  expect((whole as HTMLInputElement).checked).toBe(false);
});

it('names the athlete, whoever is selected meanwhile', async () => {
  const athletes = [
    { id: 5, full_name: 'Sara' },
    { id: 6, full_name: 'Ali' },
  ];
  dispatch({ type: GET_PROFILE, payload: { athletes } });
  await show();
  // The store now holds Ali as the selected athlete, while the route still names Sara's id.
  act(() => void dispatch({ type: GET_ATHLETE, payload: athletes[1] }));
  expect(await screen.findByText('Sara')).toBeTruthy();
  expect(screen.queryByText('Ali')).toBeNull();
});

it('asks for nothing while another screen covers it, and once when it is seen again', async () => {
  await show();
  await screen.findByRole('button', { name: t('performance.tools') });
  // Opening the screen has already sent requests, so later counts are compared with this number
  // and not with 1.
  const asked = vi.mocked(ApiService.getCharts).mock.calls.length;
  // Waits 350 ms of real time, so that a request sent with a short delay would still be counted.
  const pause = () => act(() => new Promise<void>((resolve) => void setTimeout(resolve, 350)));
  await act(async () => navigationRef.navigate('PowerZone'));
  // Two saves while the screen is covered have to end in a single request.
  noteSaved(5);
  noteSaved(5);
  await pause();
  expect(ApiService.getCharts).toHaveBeenCalledTimes(asked);
  await act(async () => navigationRef.goBack());
  await waitFor(() => expect(ApiService.getCharts).toHaveBeenCalledTimes(asked + 1));
  // waitFor stops at the first matching count; this pause would reveal a second request for the
  // second save.
  await pause();
  expect(ApiService.getCharts).toHaveBeenCalledTimes(asked + 1);
});

it('shows what a watch has brought while the app was away', async () => {
  await show();
  await screen.findByRole('button', { name: t('performance.tools') });
  const asked = vi.mocked(ApiService.getCharts).mock.calls.length;
  await act(async () => noteSignedInAgain());
  await waitFor(() => expect(ApiService.getCharts).toHaveBeenCalledTimes(asked + 1));
});

it('says why the server refuses a range, and offers no second try', async () => {
  await show();
  await screen.findByRole('button', { name: t('performance.tools') });
  const data = { message: 'At most 100 days' };
  // A 422 is shown in the server's own words, and the retry is left out because the same range
  // would be refused again.
  vi.mocked(ApiService.getCharts).mockRejectedValue(new ApiError('', '', { status: 422, data }));
  await pressFound(screen.findByRole('tab', { name: t('charts.range365') }));
  await screen.findByText('At most 100 days');
  expect(screen.queryByText(t('native.n8ea79cd585d1'))).toBeNull();
  // Another failure may be over by then.
  vi.mocked(ApiService.getCharts).mockRejectedValue(new ApiError('', '', { status: 500 }));
  await pressFound(screen.findByRole('tab', { name: t('charts.range30') }));
  await screen.findByText(t('native.n8ea79cd585d1'));
});

it('asks anew when another day begins', async () => {
  // Time starts ten minutes before midnight. shouldAdvanceTime keeps the fake clock moving with
  // the real one, which lets the find queries go on polling.
  vi.useFakeTimers({ shouldAdvanceTime: true, now: new Date(2026, 4, 1, 23, 50) });
  await show();
  await screen.findByRole('button', { name: t('performance.tools') });
  const asked = vi.mocked(ApiService.getCharts).mock.calls.length;
  // 900,000 ms are 15 minutes: 23:50 becomes 00:05 on the next day.
  await act(() => vi.advanceTimersByTimeAsync(900_000));
  expect(ApiService.getCharts).toHaveBeenCalledTimes(asked + 1);
});
