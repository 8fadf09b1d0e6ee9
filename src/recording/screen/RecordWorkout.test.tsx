/*
 * Runs the recording screen inside the app's tabs with the real recording service and storage,
 * while location, dialogs and server answers are replaced. The tests press its buttons and then
 * look at the service's status, the current route and what the dialogs said. The service and
 * storage outlive each test, so every test has to leave the recorder idle, and sessions left
 * unfinished are closed afterwards.
 */
import { act, cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import {
  GET_ATHLETE,
  GET_ME,
  GET_PROFILE,
  RESET_ATHLETE,
  RESET_HEADER,
  RESET_ME,
} from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { asyncStore } from '#/platform/kv';
import { place, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { RecordingService } from '../engine/RecordingService';
import { workoutPlan } from '../recordingState.fixture';
import { RecordingStorage } from '../storage/RecordingStorage';
import { RecordSummary } from '../summary/RecordSummary';
import type { RecordingSample } from '../types';
import { RecordWorkout } from './RecordWorkout';

/**
 * Hoisted because `vi.mock` is moved above the imports, and its factory would otherwise refer to a
 * variable that doesn't exist yet. `access` is the permission as it stands, `answer` what asking
 * for it gives; an empty answer repeats the access.
 */
const phone = vi.hoisted(() => ({ access: 'precise', answer: '' }));
vi.mock('#/platform/locationAccess', () => ({
  locationAccess: async () => phone.access,
  // On a phone that was locked meanwhile no answer comes, also where the place is allowed already.
  askLocationAccess: async () =>
    phone.access === 'precise' ? new Promise(() => undefined) : phone.answer || phone.access,
  findPosition: async () => ({ lat: 35, lng: 51, accuracy: 5 }),
}));
// Never reports a position; what comes back is the function that ends the watch.
vi.mock('#/platform/positionWatch', () => ({ watchPosition: () => () => undefined }));

const alert = vi.fn();
const confirm = vi.fn(() => false);
/**
 * Joins the texts of both kinds of dialog, so a test needn't care which of them was used.
 */
const told = () => [...alert.mock.calls, ...confirm.mock.calls].flat().join(' | ');

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  // Without a countdown a recording begins right at the press, and without cues it stays silent.
  // All three sports get this, whichever the screen picks.
  const started = { countdown: false, cues: false };
  const profiles = { cycling: started, running: started, heartRate: started };
  await asyncStore.set('XELTO_RECORDER_PROFILES_V1', JSON.stringify(profiles));
});
beforeEach(() => {
  Object.assign(phone, { access: 'precise', answer: '' });
  vi.stubGlobal('alert', alert.mockReset());
  vi.stubGlobal('confirm', confirm.mockReset().mockReturnValue(false));
  vi.spyOn(ApiService, 'getAthleteZones').mockResolvedValue({ data: { zones: { ftp: 250 } } });
  dispatch({ type: GET_ME, payload: { user: { id: 7, role: 'athlete' } } });
});
// Unmounts first, so that no screen reacts to the changes below. Sessions that a test left
// unfinished would be offered again in the next one; both owners used here, 7 and 9, are covered.
afterEach(() => {
  cleanup();
  for (const { id } of RecordingStorage.getOfferedSessions(7, 9)) {
    RecordingStorage.updateSessionStatus(id, 'finished');
  }
  dispatch({ type: RESET_ME });
});

const button = (name: string | RegExp) => screen.findByRole('button', { name });
/**
 * Waits until the button is enabled, since a click on a disabled one would be lost and the test
 * would fail later, at a place that says little.
 */
const press = async (name: string | RegExp) => {
  const found = await button(name);
  await waitFor(() => expect(found.getAttribute('aria-disabled')).not.toBe('true'));
  await act(async () => void fireEvent.click(found));
};
/** Presses that follow a change at once count as a part of the press before. */
const pressLater = async (name: 'Pause' | 'Resume') => {
  // Real time has to pass here, as the test runs without fake timers.
  await act(() => new Promise((resolve) => setTimeout(resolve, 700)));
  await press(name);
};
/**
 * Renders nothing: most tests look only at the route and its parameters.
 */
const Summary = () => null;
const open = (params?: object) =>
  showInTabs({ recordWorkout: RecordWorkout, recordSummary: Summary }, 'recordWorkout', params);

it('keeps the controls with whoever rides, signed in or not, and lets nobody leave', async () => {
  await open();
  await press('Start workout');
  await waitFor(() => expect(RecordingService.getStatus()).toBe('recording'));
  // Signing out in the middle of a ride must neither end the recording nor take its controls away,
  // and going back has to be refused with a message.
  await act(async () => void dispatch({ type: RESET_ME }));
  await act(async () => navigationRef.goBack());
  expect(place()).toContain('recordWorkout');
  expect(told()).toContain('Workout in progress');
  await pressLater('Pause');
  expect(RecordingService.getStatus()).toBe('paused');
  await pressLater('Resume');
  expect(RecordingService.getStatus()).toBe('recording');

  // Waits for the clock to move, so that the recording has some time in it before it is finished.
  await waitFor(() => expect(RecordingService.getState().elapsedTime).toBeGreaterThan(0));
  await pressLater('Pause');
  await press('Finish & save');
  await press('Save workout');
  await waitFor(() => expect(place()).toContain('recordSummary'));
  expect(RecordingService.getStatus()).toBe('idle');
});

it('says why it does not start, and starts once that is mended', async () => {
  phone.access = 'blocked';
  await open();
  await press('Start workout');
  await waitFor(() => expect(told()).toContain('Enable location permission'));
  expect(RecordingService.getStatus()).toBe('idle');
  phone.access = 'precise';
  // Fails a single time, after the permission is in place, so the second press gets past the first
  // obstacle and meets this one. The next lines expect advice about storage and not the raw error
  // text with its number.
  vi.spyOn(RecordingStorage, 'createSession').mockImplementationOnce(() => {
    throw Object.assign(new Error('Error code 13'), { code: 'ENOSPC' });
  });
  await press('Start workout');
  await waitFor(() => expect(told()).toContain('Check available storage'));
  expect(told()).not.toContain('13');
  // Nothing is being recorded after the failed starts, so leaving must work here, unlike during a
  // ride.
  await act(async () => navigationRef.goBack());
  expect(place()).not.toContain('recordWorkout');
});

it('asks for the place as long as the system does, and then leads to the settings', async () => {
  phone.access = 'blocked';
  await open();
  await press(t('recorder.checkGps'));
  await waitFor(() => expect(told()).toContain('Allow location access in your device settings'));
  // The permission still reads as blocked, but asking now grants it. The check must therefore ask
  // again instead of relying on the earlier refusal.
  phone.answer = 'precise';
  await press(t('recorder.checkGps'));
  await button(t('recorder.gpsReady'));
  // The one dialog belongs to the first attempt; the second, successful one shows none.
  expect(confirm).toHaveBeenCalledOnce();
});

it('follows the plan of a recording under way until that ends', async () => {
  const workout = { ...workoutPlan(), userId: 7 };
  // Started past the screen, which then has to take the plan from the running service, as it was
  // opened without parameters.
  await RecordingService.start({ userId: 7, sportType: 'cycling', workout });
  await open();
  // Looked up afresh at each call and null when absent, so the same helper shows the tab coming
  // and going.
  const steps = () => screen.queryByRole('tab', { name: t('recorder.page.workout') });
  await waitFor(() => expect(steps()).toBeTruthy());
  await waitFor(() => expect(RecordingService.getState().elapsedTime).toBeGreaterThan(0));
  await act(async () => void RecordingService.stop());
  await waitFor(() => expect(steps()).toBeNull());
});

it("doesn't follow the workout of another athlete", async () => {
  // The workout belongs to user 8 while 7 is signed in. The server's answer repeats it, so loading
  // it anew doesn't change the owner.
  const planned = { id: 3, user_id: 8, structure: { structure: [] } };
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({ data: { workout: planned } });
  await open({ plannedWorkout: planned });
  expect((await screen.findByRole('alert')).textContent).toContain('different athlete');
  expect((await button('Start workout')).getAttribute('aria-disabled')).toBe('true');
});

/**
 * Leaves a session as an app that was cut off would: still marked as recording, with its samples
 * stored and the storage released. Preparing has to come first, and releasing last, so that the
 * screen can open the storage itself.
 */
async function leaveUnfinished(id: string, samples: RecordingSample[], userId = 7) {
  await RecordingStorage.prepare();
  RecordingStorage.createSession({
    id,
    userId,
    startedAt: new Date(5).toISOString(),
    sportType: 'cycling',
    status: 'recording',
  });
  RecordingStorage.appendSampleChunk(id, samples);
  RecordingStorage.release();
}

it('offers all that was cut off: one opens at once, several as a list', async () => {
  const samples = [{ t: 1, ts: 1004, clock: 1, distance: 5, movingTime: 1 } as const];
  const params = () => navigationRef.getCurrentRoute()?.params;
  confirm.mockReturnValue(true);
  // Browsers take seconds for a long ride: another one could be started meanwhile.
  const reading = vi.spyOn(RecordingStorage, 'readRecording');
  onTestFinished(() => reading.mockRestore());
  // A promise that never settles stands for a very long read: the summary must open without
  // waiting for it.
  reading.mockReturnValue(new Promise(() => undefined));
  await leaveUnfinished('3_7', [...samples]);
  await open();
  await waitFor(() => expect(params()).toMatchObject({ sessionId: '3_7', autoSave: false }));
  cleanup();
  // The first session is still unfinished, since the clean-up runs only after the whole test. That
  // makes two, and the screen leads to the list instead of a single summary.
  await leaveUnfinished('4_7', [...samples]);
  await open();
  await waitFor(() => expect(params()).toEqual({ history: true, userId: 7 }));
  expect(told()).toContain('2 workouts');
});

it('offers a coach once what was cut off for an athlete who is not selected any more', async () => {
  onTestFinished(() => {
    dispatch({ type: RESET_HEADER });
    dispatch({ type: RESET_ATHLETE });
  });
  dispatch({ type: GET_ME, payload: { user: { id: 7, role: 'coach' } } });
  const athletes = [
    { id: 8, full_name: 'Ali' },
    { id: 9, full_name: 'Sara' },
  ];
  dispatch({ type: GET_PROFILE, payload: { athletes } });
  // Belongs to athlete 9, while the signed-in coach is 7 and has selected nobody.
  await leaveUnfinished('7_9', [{ t: 1, ts: 1004, clock: 1, distance: 5, movingTime: 1 }], 9);
  await open();
  await waitFor(() => expect(told()).toContain('Sara'));
  // The first offer was declined, as `confirm` returns false by default. Selecting athlete 8, who
  // has nothing unfinished, must not bring it up again.
  await act(async () => void dispatch({ type: GET_ATHLETE, payload: athletes[0] }));
  expect(confirm).toHaveBeenCalledOnce();
  confirm.mockReturnValue(true);
  // Selecting the owner leads to the session after all, now that the dialog is accepted.
  await act(async () => void dispatch({ type: GET_ATHLETE, payload: athletes[1] }));
  const params = { sessionId: '7_9', userId: 9, autoSave: false };
  await waitFor(() => expect(navigationRef.getCurrentRoute()?.params).toMatchObject(params));
});

it('asks in another language about no recording whose summary is open', async () => {
  await leaveUnfinished('6_7', [{ t: 1, ts: 1004, clock: 1, distance: 5, movingTime: 1 }]);
  confirm.mockReturnValue(true);
  // Uses the real summary, because the point is how the recording screen behaves while that one
  // lies open on top of it.
  await showInTabs({ recordWorkout: RecordWorkout, recordSummary: RecordSummary }, 'recordWorkout');
  await screen.findByText('Workout recorded');
  onTestFinished(() => setRuntimeLocale('en'));
  // The change of language renders the screens anew; the count below shows that this doesn't
  // repeat the question.
  await act(async () => setRuntimeLocale('ar'));
  await screen.findByText(t('recordSummary.recorded'));
  expect(confirm).toHaveBeenCalledOnce();
});

it('says of a recording that ended before its first sample that nothing is left of it', async () => {
  // A session without samples has nothing to open, so the screen must say so, not claim that it is
  // saved, and stop counting it as unfinished.
  await leaveUnfinished('5_7', []);
  await open();
  await waitFor(() => expect(told()).toContain('no saved samples yet'));
  expect(told()).not.toContain('is saved on this device');
  expect(RecordingStorage.getUnfinishedSession(7)).toBeNull();
});
