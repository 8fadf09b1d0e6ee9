/*
 * Follows a recording from the phone's storage to the server and back to the screen, with the
 * server played by spies on `ApiService`. Before each test a new disk receives one finished hour
 * of running, session 1_7 of user 7, and the shared `RecordingStorage` is pointed at it. Some
 * tests call the upload, the figures or `recordedRides.find` directly; others open the summary in
 * the navigation and press what a user would. What has been kept is checked on the disk, not in
 * the objects that the screens hold.
 */
import { act, cleanup, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import * as connectivity from '#/backend/http/connectivity';
import { ApiError } from '#/backend/http/errors';
import { persistAuthToken } from '#/backend/session/authSession';
import { GET_ME, GET_WORKOUT, RESET_ME } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import type { SyncedFitFile } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { openFileStages, rideId } from '#/rides/fileRides';
import { outbox } from '#/rides/outbox';
import { Empty, place, pressFound, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { RecordingService } from '../engine/RecordingService';
import { recordingTotals } from '../statistics/recordingTotals';
import { RecordingStorage } from '../storage/RecordingStorage';
import { createDisk } from '../storage/store.fixture';
import type { FinishedRecording, RecordingSample, RecordingSession } from '../types';
import { figureRows } from './figures';
import { handOver } from './handOver';
import { RecordSummary } from './RecordSummary';
import { recordedRides } from './recordedRides';
import { recordedUpload } from './recordedUpload';

// Vitest lifts this call above the imports, so the storage that is imported above already gets the
// fixture.
vi.mock('#/platform/recordingStore', () => import('#/platform/recordingStore.fixture'));

const START = Date.parse('2025-03-25T05:00:00Z');

/** Ten kilometres in an hour, with a strap that fell silent for a moment. */
const samples = Array.from({ length: 60 }, (_, index): RecordingSample => {
  // Runs from 60 to 3,600 s without the pause. The wall clock in `ts` jumps by five minutes after
  // 1,800 s, so the last sample lies 3,900 s after the start.
  const t = (index + 1) * 60;
  return {
    t,
    ts: START + t * 1000 + (t > 1800 ? 300_000 : 0),
    clock: 1,
    distance: (10_000 * t) / 3600,
    movingTime: t,
    hr: index === 5 ? 0 : 150,
    lat: 35.123456789,
    lng: 51.4,
  };
});

const recording: FinishedRecording = {
  sessionId: '1_7',
  userId: 7,
  startedAt: new Date(START).toISOString(),
  sportType: 'running',
  samples,
  laps: [],
  summary: recordingTotals(samples),
};

/**
 * Lets a test name just the fields of an import that matter to it; the others are undefined at run
 * time.
 */
const row = (fields: Partial<SyncedFitFile>) => fields as SyncedFitFile;

test('an upload says how long the recording took with and without its pauses', () => {
  const upload = recordedUpload(recording);
  // `elapsed_time` comes from the `ts` of the last sample, 3,600 s and the 300 s of the pause.
  // `timer_time` keeps the recorder's own count.
  expect(upload.summary).toEqual({
    elapsed_time: 3900,
    timer_time: 3600,
    moving_time: 3600,
    distance: 10_000,
  });
  // Latitude is cut to seven decimals and distance to two: 10,000 × 60 / 3,600 = 166.666… becomes
  // 166.67. `movingTime` isn't among the fields that are sent for a sample.
  expect(upload.samples[0]).toEqual({
    t: 60,
    ts: START + 60_000,
    clock: 1,
    hr: 150,
    lat: 35.1234568,
    lng: 51.4,
    distance: 166.67,
  });
  // JSON writes NaN as null too, so this also catches a number that could not be worked out.
  expect(JSON.stringify(upload)).not.toContain('null');
});

test('figures leave out what was not measured', () => {
  const figures = (each: FinishedRecording) => figureRows(each).map(([, value]) => value);
  // The zero of the sixth sample is left out of the mean; counted in, it would give 147.5. The
  // dashes are mean power, highest power and cadence, which no sample has.
  expect(figures(recording)).toEqual([
    '1:00:00',
    '10.00 km',
    '150 bpm',
    '150 bpm',
    '--',
    '--',
    '--',
    '6:00 min/km',
    '0',
    '60',
  ]);
  // Index 7 holds the pace of a run and the speed of other rides.
  expect(figures({ ...recording, sportType: 'cycling' })[7]).toBe('10.0 km/h');
  // Time, two figures of the pulse and two counts remain.
  expect(figures({ ...recording, sportType: 'heartRate' })).toHaveLength(5);
});

const session: RecordingSession = { ...recording, id: '1_7', status: 'finished' };
let disk: ReturnType<typeof createDisk>;

beforeEach(() => {
  disk = createDisk();
  const storage = disk.storage();
  storage.createSession(session);
  storage.appendSampleChunk('1_7', samples);
  storage.release();
  // Only the methods named here and below lead to the disk of the test. For others, such as
  // `updateSessionStatus`, the tests go through `disk.storage()`.
  const names = ['prepare', 'getStoredRecordings', 'getSession', 'readRecording'] as const;
  for (const name of [...names, 'reviewSession', 'saveUploadResult', 'finishSession'] as const) {
    // `bind` keeps `this` on the storage of this disk. As the methods are spies, a test can also
    // make one fail or check that it wasn't called.
    vi.spyOn(RecordingStorage, name).mockImplementation(storage[name].bind(storage) as never);
  }
  dispatch({ type: GET_ME, payload: { user: { id: 7, role: 'athlete' } } });
});

// Screens are unmounted first, while the outbox and the user they show are still there. The outbox
// is shared by the tests of the file, so a ride left in it would reach the next one.
afterEach(() => {
  cleanup();
  outbox.clear();
  dispatch({ type: RESET_ME });
});

const press = (key: TextKey) => pressFound(screen.findByText(t(key)));
/**
 * Asks the disk anew at each call, so it shows what was really written.
 */
const stored = () => disk.storage().getSession('1_7');

// Both leave open whether the server has the recording: the first call fails on the way, and the
// second returns an empty text, which `send` treats as a missing answer.
test.each([
  ['was cut off', () => Promise.reject(Object.assign(new Error(), { code: 'ERR_NETWORK' }))],
  ['got an empty answer', async () => '' as never],
])('a recording whose upload %s is sent again and opens as one workout', async (_, first) => {
  const upload = vi
    .spyOn(ApiService, 'uploadRecordedWorkout')
    .mockImplementationOnce(first)
    .mockResolvedValue({ data: { job_id: 'abc' } });
  // The row bears the name of the job from the second answer. It has no start time by which `find`
  // could tell it as this recording before that.
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([
    row({ filename: 'abc.fit', status: 'processed', workout_id: 31 }),
  ]);
  const screens = {
    recordWorkout: Empty,
    recordSummary: RecordSummary,
    workout: Empty,
  };
  await showInTabs(screens, 'recordWorkout');
  // With `autoSave` the first upload starts without a press on save.
  const params = { sessionId: '1_7', userId: 7, autoSave: true };
  await act(async () => navigationRef.navigate('recordSummary', params));

  expect(await screen.findByText(t('native.recordingUploadTimeoutBody'))).toBeTruthy();
  expect(stored()?.awaitsUpload).toBe(true);
  // The clock is faked only from here on. `shouldAdvanceTime` lets it run along with real time, so
  // that waiting for the screen still works.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  // Gives the real clock back also when an expectation below fails.
  onTestFinished(() => void vi.useRealTimers());
  await press('recordSummary.retry');
  // The server may still be about to list it.
  await act(() => vi.advanceTimersByTimeAsync(15_000));
  await vi.waitFor(() => expect(place()).toBe('calendarStack › calendar › workout'));
  // Sending again must repeat the very same content.
  expect(upload.mock.calls[1]).toEqual(upload.mock.calls[0]);
  expect(stored()).toMatchObject({ status: 'uploaded', uploadedWorkoutId: 31 });
  expect(stored()?.awaitsUpload).toBeUndefined();
});

test('a workout that is ready takes the place of its summary, whatever was opened over that', async () => {
  // The promise below runs its function at once, so `answer` is the real `resolve` before anything
  // is uploaded. The test thus decides when the server answers.
  let answer = (_: object) => {};
  const answered = new Promise<object>((resolve) => void (answer = resolve));
  vi.spyOn(ApiService, 'uploadRecordedWorkout').mockReturnValue(answered as never);
  const screens = { recordSummary: RecordSummary, workout: Empty, notification: Empty };
  await showInTabs(screens, 'recordSummary', { sessionId: '1_7', userId: 7, autoSave: true });
  // Opened while the upload is still pending, so the summary lies underneath when the answer
  // comes.
  await act(async () => navigationRef.navigate('notification'));
  // As a workout that is opened there.
  dispatch({ type: GET_WORKOUT, payload: { id: 30 } });
  await act(async () => answer({ data: { workout_id: 31 } }));
  // The workout replaces the summary in its place in the stack, and the notification stays on top.
  await vi.waitFor(() => expect(place()).toBe('calendarStack › calendar › workout › notification'));
  // Workout 30 is the one in the store; the arrival of 31 in the background must not push it out.
  expect(getState().workout?.workout?.id).toBe(30);
});

test('a recording is sent as soon as it is over, for no summary opens behind a locked screen', async () => {
  vi.spyOn(ApiService, 'uploadRecordedWorkout').mockResolvedValue({ data: { workout_id: 31 } });
  handOver(recording);
  await vi.waitFor(() => expect(stored()?.uploadedWorkoutId).toBe(31));
  // `handOver` holds the recording before it pushes the ride, so `send` finds it at hand and has
  // no need of the samples on the disk.
  expect(RecordingStorage.readRecording).not.toHaveBeenCalled();
});

test('a recording that was to be sent without a line is offered again', async () => {
  vi.spyOn(connectivity, 'isDefinitelyOffline').mockReturnValue(true);
  await showInTabs({ recordSummary: RecordSummary }, 'recordSummary', { history: true });
  await press('recordSummary.running');
  // Opened from the list, a recording isn't marked for sending until save is pressed.
  expect(stored()?.awaitsUpload).toBeUndefined();
  await press('recordSummary.save');
  expect(await screen.findByText(t('recordSummary.offline'))).toBeTruthy();
  expect(stored()?.awaitsUpload).toBe(true);
});

test('a recording that is to be sent during another one says that it waits for the end', async () => {
  const upload = vi.spyOn(ApiService, 'uploadRecordedWorkout');
  // The paused recording is another one; 1_7 itself is finished.
  vi.spyOn(RecordingService, 'getStatus').mockReturnValue('paused');
  await showInTabs({ recordSummary: RecordSummary }, 'recordSummary', { history: true });
  await press('recordSummary.running');
  await press('recordSummary.save');
  expect(await screen.findByText(t('recordSummary.afterRide'))).toBeTruthy();
  expect(screen.queryByTestId('save-recording')).toBeNull();
  expect(upload).not.toHaveBeenCalled();
});

test('a recording that was cut off is offered until its summary has been left', async () => {
  vi.stubGlobal('alert', vi.fn());
  // Puts the session back to the state in which a recording that was cut off remains.
  disk.storage().updateSessionStatus('1_7', 'recording');
  // Only the first read fails. The list with its card comes up then, and the press on it reads
  // again with success.
  vi.mocked(RecordingStorage.readRecording).mockRejectedValueOnce(new Error('Connection lost'));
  const params = { sessionId: '1_7', userId: 7 };
  await showInTabs({ recordSummary: RecordSummary }, 'recordSummary', params);
  await screen.findByText(t('recordSummary.local'));
  expect(disk.storage().getUnfinishedSession(7)).not.toBeNull();
  await press('recordSummary.running');
  await screen.findByText(t('recordSummary.save'));
  // Being listed, or being open, doesn't settle the recording yet.
  expect(disk.storage().getUnfinishedSession(7)).not.toBeNull();
  // Unmounting is what counts as leaving the summary, so it is called here and not left to
  // `afterEach`.
  cleanup();
  expect(disk.storage().getUnfinishedSession(7)).toBeNull();
});

test('the list says when a recording has arrived', async () => {
  vi.spyOn(ApiService, 'uploadRecordedWorkout').mockResolvedValue({ data: { workout_id: 31 } });
  await showInTabs({ recordSummary: RecordSummary }, 'recordSummary', { history: true });
  // With no ride in the outbox and the status 'finished', the card says 'local'.
  await screen.findByText(t('recordSummary.local'));
  // The list stays mounted, so the card has to follow the outbox by itself.
  await act(async () => outbox.push(recordedRides, '1_7'));
  expect(await screen.findByText(t('recordSummary.sent'))).toBeTruthy();
});

test('a recording that has arrived since its screen was opened is not sent again', async () => {
  const upload = vi.spyOn(ApiService, 'uploadRecordedWorkout');
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([]);
  await showInTabs({ recordSummary: RecordSummary }, 'recordSummary', { history: true });
  await press('recordSummary.running');
  await screen.findByText(t('recordSummary.save'));
  // Written past the open screen, which still offers to save. A job without a workout makes the
  // stage 'processing', and the press below has to notice that.
  RecordingStorage.saveUploadResult('1_7', { uploadJobId: 'abc' });
  await press('recordSummary.save');
  expect(await screen.findByText(t('recordSummary.preparing'))).toBeTruthy();
  expect(upload).not.toHaveBeenCalled();
  expect(stored()?.status).toBe('uploaded');
});

test('a recording that is still being read when its user signs out is not sent for the next one', async () => {
  await persistAuthToken('token-of-a-user');
  const upload = vi.spyOn(ApiService, 'uploadRecordedWorkout');
  // `send` notes the session before it first waits, so the change of token below falls between
  // that note and its check after reading.
  const sending = recordedRides.send({ id: '1_7', athleteId: 7, stage: 'sending' });
  await persistAuthToken('token-of-the-next');
  await expect(sending).rejects.toThrow();
  expect(upload).not.toHaveBeenCalled();
});

// Each row gives the end of the title, the `source` of the matching import and the number of
// uploads expected. Without a source the list of imports can't be fetched at all.
test.each([
  ['found among the recordings that arrived', 'recording', 0],
  ['sent where only a watch has brought the same', 'garmin', 1],
  ['sent where nobody can tell what arrived', undefined, 1],
])(
  'a recording noted as never sent is, after a restart of the browser, %s',
  async (_, source, sent) => {
    const storage = disk.storage();
    // An earlier recording that was sent as 'old': its row in the list teaches `find` which source
    // recordings arrive under.
    storage.createSession({ ...session, id: '0_7', uploadJobId: 'old', status: 'uploaded' });
    storage.appendSampleChunk('0_7', samples);
    // `tries: 0` marks it as never sent. On the web that isn't taken as proof, so the imports are
    // searched first.
    storage.finishSession('1_7', { tries: 0, problem: 'offline' });
    const list = vi.spyOn(ApiService, 'getSyncedFitFiles');
    if (source) {
      const done = { status: 'processed', start_time: START / 1000 };
      // An import without a start time may hold back a recording whose answer was lost, but not
      // one with `tries: 0`.
      const unread = { status: 'processing', start_time: null, source: 'recording' };
      // 'old.fit' starts at 1,000 s, far from `START`, so it names the source without being a
      // match itself. 'new.fit' starts at the same second as the recording.
      list.mockResolvedValue([
        row({ ...done, filename: 'old.fit', workout_id: 1, start_time: 1000, source: 'recording' }),
        row({ ...done, filename: 'new.fit', workout_id: 2, source }),
        row({ ...unread, filename: 'unread.fit' }),
      ]);
    } else list.mockRejectedValue(new Error('The server is busy'));
    const upload = vi
      .spyOn(ApiService, 'uploadRecordedWorkout')
      .mockResolvedValue({ data: { workout_id: 2 } });
    await outbox.resume(recordedRides);
    // Workout 2 is the result whether it was found or uploaded; only the number of uploads tells
    // the two apart.
    await vi.waitFor(() => expect(stored()?.uploadedWorkoutId).toBe(2));
    expect(upload).toHaveBeenCalledTimes(sent);
  },
);

test('the ride of a watch that was started with the phone is not taken for the recording', () => {
  const before = { ...session, id: '0_7', uploadJobId: 'old', status: 'uploaded' } as const;
  const storage = disk.storage();
  storage.createSession(before);
  storage.appendSampleChunk('0_7', samples);
  const done = { status: 'processed', start_time: START / 1000 };
  const imports = [
    row({ ...done, filename: 'old.fit', workout_id: 1, start_time: 1000, source: 'recording' }),
    row({ ...done, filename: 'watch.fit', workout_id: 2, source: 'garmin' }),
  ];
  const ride = { id: '1_7', athleteId: 7, stage: 'waiting' } as const;
  // 'watch.fit' starts at the same moment, but 'old.fit' has shown that recordings come from the
  // source 'recording', not 'garmin'.
  expect(recordedRides.find(ride, imports)).toBeUndefined();
  imports.push(row({ ...done, filename: 'new.fit', workout_id: 3, source: 'recording' }));
  expect(recordedRides.find(ride, imports)?.workout_id).toBe(3);
});

test('a file that this phone has brought from a watch is not taken for its first recording', () => {
  const watch = { filename: 'watch.fit', normalized_filename: 'watch.fit', file_size: 9 };
  const imports = [row({ ...watch, status: 'processed', workout_id: 2, start_time: START / 1000 })];
  // `tries` has to be above 0: with no known source, a ride noted as never sent matches nothing.
  const ride = { id: '1_7', athleteId: 7, stage: 'waiting', tries: 1 } as const;
  // No recording has been sent yet, so there is no source to compare. An import with the right
  // start is then taken unless this phone has sent it as a file.
  expect(recordedRides.find(ride, imports)).toBe(imports[0]);
  // The name differs from the row's in its capital, and the file must be recognised all the same.
  openFileStages(7).finish([rideId({ athleteId: 7, name: 'Watch.fit', size: 9 })]);
  expect(recordedRides.find(ride, imports)).toBeUndefined();
});

test('a recording waits for an import that may be its own, however often it is tried meanwhile', () => {
  const ride = { id: '1_7', athleteId: 7, stage: 'waiting', tries: 20 } as const;
  const lostAt = (minutes: number) => ({ ...ride, lostAt: Date.now() - minutes * 60_000 });
  // Under way and with no start time yet, so it could be any recording.
  const imports = [row({ filename: 'new.fit', status: 'processing', start_time: null })];
  // Ten minutes are within the 30 that a lost answer is waited for, so `find` throws rather than
  // let the recording go out twice. After 60 it finds nothing, and the recording may be sent
  // again.
  expect(() => recordedRides.find(lostAt(10), imports)).toThrow();
  expect(recordedRides.find(lostAt(60), imports)).toBeUndefined();
  // Once the start is known the row matches, though it is still being processed.
  Object.assign(imports[0] ?? {}, { start_time: START / 1000 });
  expect(recordedRides.find(lostAt(10), imports)).toBe(imports[0]);
});

test('a recording that the server could not use can be sent again', async () => {
  vi.spyOn(ApiService, 'uploadRecordedWorkout').mockResolvedValue({ data: { job_id: 'abc' } });
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([
    row({ id: 1, filename: 'abc.fit', status: 'failed' }),
  ]);
  await showInTabs({ recordSummary: RecordSummary }, 'recordSummary', { history: true });
  await press('recordSummary.running');
  await press('recordSummary.save');
  expect(await screen.findByText(t('recordSummary.processingFailed'))).toBeTruthy();
  // The failed import takes the session back from 'uploaded' to 'finished', which is why the
  // button to save returns.
  expect(stored()).toMatchObject({ status: 'finished', awaitsUpload: true });
  expect(screen.getByTestId('save-recording')).toBeTruthy();
});

test('after a restart the server’s reason for refusing a recording still stands there', async () => {
  const refusal = new ApiError('', '/', {
    status: 422,
    data: { message: 'The ride has no heart' },
  });
  vi.spyOn(ApiService, 'uploadRecordedWorkout').mockRejectedValue(refusal);
  outbox.push(recordedRides, '1_7');
  await vi.waitFor(() => expect(stored()?.upload?.refusals).toBe(1));
  // Stands in for the restart: the ride is gone from memory, so the reason shown below has to come
  // from the disk.
  outbox.clear();
  await showInTabs({ recordSummary: RecordSummary }, 'recordSummary', { history: true });
  await press('recordSummary.running');
  expect(await screen.findByText(/The ride has no heart/)).toBeTruthy();
});

test('an upload that the server took is no failure when the phone has no room to note it', async () => {
  vi.spyOn(ApiService, 'uploadRecordedWorkout').mockImplementation(async () => {
    // The disk fills up only once the upload has reached the server, so what fails is noting the
    // result.
    disk.full = true;
    return { data: {} };
  });
  await showInTabs({ recordSummary: RecordSummary }, 'recordSummary', { history: true });
  await press('recordSummary.running');
  await press('recordSummary.save');
  expect(await screen.findByText(t('recordSummary.noTracking'))).toBeTruthy();
  expect(screen.queryByText(t('recordSummary.saveFailed'))).toBeNull();
});

test('a recording whose workout was deleted shows what the phone keeps of it', async () => {
  const missing = new ApiError('', '/', { status: 404, data: {} });
  vi.spyOn(ApiService, 'getWorkoutDay').mockRejectedValue(missing);
  // The phone still knows the workout as 31, while the server answers 404 for it.
  RecordingStorage.saveUploadResult('1_7', { uploadJobId: 'abc', uploadedWorkoutId: 31 });
  const screens = { recordSummary: RecordSummary, workout: Empty };
  await showInTabs(screens, 'recordSummary', { history: true });
  await press('recordSummary.running');
  expect(await screen.findByText(t('recordSummary.deleted'))).toBeTruthy();
  expect(screen.getAllByRole('button', { name: t('recordSummary.export') })).toHaveLength(2);
  expect(screen.queryByTestId('save-recording')).toBeNull();
});

test('a recording that was opened without a line is followed once there is one', async () => {
  const offline = vi.spyOn(connectivity, 'isDefinitelyOffline').mockReturnValue(true);
  const returned = vi.spyOn(connectivity, 'subscribeReconnection');
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([
    row({ filename: 'abc.fit', status: 'processed', workout_id: 31 }),
  ]);
  // A job without a workout: the server has taken the recording, but the result is still to be
  // asked for.
  RecordingStorage.saveUploadResult('1_7', { uploadJobId: 'abc' });
  const screens = { recordSummary: RecordSummary, workout: Empty };
  await showInTabs(screens, 'recordSummary', { sessionId: '1_7', userId: 7 });
  expect(await screen.findByText(t('recordSummary.accepted'))).toBeTruthy();
  // Has to come before the listeners are called, or they would still find the phone offline.
  offline.mockReturnValue(false);
  await act(async () => {
    // The spy only watches `subscribeReconnection`, so its calls hold each listener that was
    // registered, and calling them plays the return of the line.
    for (const [listener] of returned.mock.calls) listener();
  });
  await vi.waitFor(() => expect(place()).toBe('calendarStack › calendar › workout'));
});
