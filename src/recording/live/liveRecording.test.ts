import { beforeEach, expect, it, vi } from 'vitest';
import { runSignOutStep } from '#/backend/session/signOutSteps';
import { getState } from '#/backend/store/store';
import { RecordingService } from '../engine/RecordingService';
import { routePreview } from '../map/routePreview';
import { recordingState } from '../recordingState.fixture';
import { RecordingStorage } from '../storage/RecordingStorage';

const told = vi.hoisted(() => ({
  cue: vi.fn(),
  vibrate: vi.fn(),
  notification: vi.fn(async () => undefined),
  active: true,
  service: vi.fn(async () => true),
  offer: vi.fn(async () => Promise.reject(new Error('declined'))),
}));
vi.mock('#/platform/location', () => ({ offerLocation: told.offer }));
vi.mock('./foregroundService', async (original) => ({
  ...(await original<object>()),
  startForegroundService: told.service,
}));
vi.mock('./playWorkoutCue', () => ({ playWorkoutCue: told.cue }));
vi.mock('#/platform/vibration', () => ({ vibrate: told.vibrate }));
vi.mock('#/platform/notifications', async (original) => ({
  ...(await original<object>()),
  showNotification: told.notification,
}));
vi.mock('#/platform/appState', async (original) => ({
  ...(await original<object>()),
  isAppActive: () => told.active,
}));

const { finishRecording, startRecording, wantCues } = await import('./liveRecording');

beforeEach(() => void vi.clearAllMocks());

it('signals steps and laps as wished, and a full phone in any case', async () => {
  RecordingService.emit('workoutCue', 'low');
  expect(told.cue).toHaveBeenCalledTimes(1);
  wantCues(false);
  RecordingService.emit('workoutCue', 'step');
  expect(told.cue).toHaveBeenCalledTimes(1);
  RecordingService.emit('storagePause');
  expect(told.cue).toHaveBeenCalledTimes(2);
  expect(told.vibrate).toHaveBeenCalled();
  await vi.waitFor(() => expect(told.notification).toHaveBeenCalled());
});

it('goes on with the route behind a locked screen, and spares the other screens', () => {
  const at = (elapsedTime: number) => {
    const { lastSample } = recordingState();
    const place = { ...lastSample, lat: 35 + elapsedTime / 1000, lng: 51 };
    const state = recordingState({ status: 'recording', elapsedTime, lastSample: place });
    RecordingService.emit('state', state);
  };
  at(1);
  told.active = false;
  at(2);
  expect(getState().recording.recordingState?.elapsedTime).toBe(1);
  expect(routePreview.route()).toHaveLength(2);
});

it('has nothing to finish after a second press', async () => {
  expect(await finishRecording()).toBeNull();
});

it('records whether or not anybody answers the offer to switch location on', async () => {
  told.offer.mockReturnValueOnce(new Promise(() => {}));
  const start = vi.spyOn(RecordingService, 'start').mockResolvedValue('1');
  await startRecording({ userId: 1, sportType: 'heartRate' });
  expect(told.offer).not.toHaveBeenCalled();
  for (const at of [2, 3]) {
    await startRecording({ userId: 1, sportType: 'cycling' });
    expect(start).toHaveBeenCalledTimes(at);
    expect(told.offer).toHaveBeenCalledTimes(at - 1);
  }
});

it('says that a ride is safe when the server has ended the session meanwhile', async () => {
  const alert = vi.fn();
  vi.stubGlobal('alert', alert);
  const { userId } = RecordingService.getState();
  vi.spyOn(RecordingStorage, 'getStoredRecordings').mockReturnValue([
    {
      id: '1',
      userId,
      startedAt: '',
      sportType: 'cycling',
      status: 'finished',
      awaitsUpload: true,
    },
  ]);
  await runSignOutStep('store', { expired: false });
  expect(alert).not.toHaveBeenCalled();
  await runSignOutStep('store', { expired: true });
  expect(alert).toHaveBeenCalledTimes(1);
});
