import { ensurePushNotificationChannel, PUSH_CHANNEL_ID } from '#/backend/services/pushDisplay';
import { isRecordingUnderWay } from '#/backend/services/restartHolds';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { dispatch } from '#/backend/store/store';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { isAppActive, subscribeAppActive } from '#/platform/appState';
import { offerLocation } from '#/platform/location';
import { showNotification } from '#/platform/notifications';
import { subscribePageClose } from '#/platform/pageClose';
import { sleep } from '#/platform/sleep';
import { vibrate } from '#/platform/vibration';
import { RecordingService } from '../engine/RecordingService';
import { routePreview } from '../map/routePreview';
import { RecordingStorage } from '../storage/RecordingStorage';
import type {
  FinishedRecording,
  RecordingSession,
  RecordingStartOptions,
  RecordingState,
} from '../types';
import {
  completeForegroundService,
  leaveForegroundService,
  startForegroundService,
  stopForegroundService,
  updateForegroundNotification,
} from './foregroundService';
import { playWorkoutCue } from './playWorkoutCue';
import { updateRecordingState } from './storeActions';

// What goes on beside the engine from the start of a recording to its end: cues, notification, the
// way on the map and the word to other screens. The record screen may be gone meanwhile.

const NOTIFY_EVERY_S = 10;
const STORAGE_VIBRATION_MS = 1000;
/** The summary doesn't wait longer for the service to end. */
const LONGEST_STOP_MS = 2000;
/** Time for the screen to show that it is busy: reading back a long ride takes a while. */
const FRAME_MS = 50;

let cuesWanted = true;

/** Follows the preference, also after the screen that holds it has gone. */
export const wantCues = (wanted: boolean): void => {
  cuesWanted = wanted;
};

export const cue = (): void => {
  if (cuesWanted) void playWorkoutCue();
};

function follow(state: RecordingState): void {
  const { status, elapsedTime, lastSample } = state;
  if (status === 'recording') {
    if (elapsedTime % NOTIFY_EVERY_S === 0) void updateForegroundNotification(elapsedTime);
    else void completeForegroundService(elapsedTime);
  }
  if (isAppActive()) dispatch(updateRecordingState(state));
  if (status === 'recording' || status === 'paused') {
    routePreview.add(lastSample.lat, lastSample.lng);
  }
}

/** Nobody may find out at home that the phone was full: this is said whatever the preferences are. */
async function tellStorageIsFull(): Promise<void> {
  vibrate(STORAGE_VIBRATION_MS);
  void playWorkoutCue();
  await ensurePushNotificationChannel();
  await showNotification({
    id: 'workout_storage',
    title: t('recorder.storagePaused.title'),
    body: t('recorder.storagePaused.body'),
    channelId: PUSH_CHANNEL_ID,
  });
}

RecordingService.on('state', follow);
RecordingService.on('workoutCue', cue);
RecordingService.on('lap', cue);
RecordingService.on('storagePause', () => void tellStorageIsFull().catch(() => undefined));
// In the background the app may be ended at any moment.
subscribeAppActive(() => RecordingService.checkpoint());

/** A browser's page takes a moment to save: the question whether to close it gives it that. */
subscribePageClose(() => {
  RecordingService.checkpoint();
  return !isRecordingUnderWay();
});

// Where one athlete has been is nothing to the next.
registerSignOutStep('store', () => {
  routePreview.clear();
  dispatch(updateRecordingState(null));
});

// Whoever finds the sign-in instead of the ride just finished would take it for lost.
registerSignOutStep('store', ({ expired }) => {
  const { userId } = RecordingService.getState();
  const isUnsent = (session: RecordingSession) => session.userId === userId && session.awaitsUpload;
  if (expired && RecordingStorage.getStoredRecordings().some(isUnsent)) {
    systemAlert(t('recorder.signedOut.title'), t('recorder.signedOut.body'));
  }
});

/** False when the phone may stop the app as soon as another one is in front. */
export async function startRecording(options: RecordingStartOptions): Promise<boolean> {
  const type = options.sportType === 'heartRate' ? 'connectedDevice' : 'location';
  try {
    const kept = await startForegroundService(0, type);
    routePreview.clear();
    await RecordingService.start(options);
    // Nobody has to answer: what the service still lacks begins once location is on. Where there is none at
    // all, that was offered before.
    if (type === 'location' && kept) void offerLocation().catch(() => undefined);
    cue();
    return kept;
  } catch (failure) {
    if (RecordingService.getStatus() === 'idle') await stopForegroundService();
    throw failure;
  }
}

/** Nothing when there is no recording, as after a second press. */
export async function finishRecording(): Promise<FinishedRecording | null> {
  await sleep(FRAME_MS);
  if (RecordingService.getStatus() === 'idle') return null;
  const finished = RecordingService.stop();
  await Promise.race([leaveForegroundService(), sleep(LONGEST_STOP_MS)]);
  return finished;
}
