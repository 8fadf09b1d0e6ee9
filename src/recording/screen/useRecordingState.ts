import { useEffect, useState, useSyncExternalStore } from 'react';
import { isRecordingUnderWay } from '#/backend/services/restartHolds';
import { isAppActive } from '#/platform/appState';
import { RecordingService } from '../engine/RecordingService';
import { useReadings } from '../live/sensorLinks';
import type { RecordingState } from '../types';

function subscribeStatus(listener: () => void): () => void {
  RecordingService.on('status', listener);
  return () => void RecordingService.off('status', listener);
}

export const useIsUnderWay = (): boolean =>
  useSyncExternalStore(subscribeStatus, isRecordingUnderWay);

/** The recording as it is shown: drawn in front only, with live readings also while it stands. */
export function useRecordingState(): RecordingState {
  const [state, setState] = useState(() => RecordingService.getState());
  useEffect(() => {
    const show = (next: RecordingState) => {
      if (isAppActive()) setState(next);
    };
    show(RecordingService.getState());
    RecordingService.on('state', show);
    return () => void RecordingService.off('state', show);
  }, []);
  const { status, lastSample } = state;
  const standing = status === 'idle' || status === 'paused';
  const readings = useReadings(standing);
  if (!standing) return state;
  const speed = readings.speed ?? (status === 'paused' ? lastSample.speed : null);
  return { ...state, lastSample: { ...lastSample, ...readings, speed } };
}
