import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { isDefinitelyOffline } from '#/backend/http/connectivity';
import { resetWorkout } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { outbox, useRide } from '#/rides/outbox';
import type { Ride, RideProblem } from '#/rides/ride';
import { useAppReturn } from '#/shell/requests/useSignals';
import { useIsUnderWay } from '../screen/useRecordingState';
import type { FinishedRecording } from '../types';
import { holdRecording, recordedRides } from './recordedRides';

const MESSAGES: Record<RideProblem, TextKey> = {
  offline: 'recordSummary.offline',
  unanswered: 'native.recordingUploadTimeoutBody',
  failed: 'recordSummary.saveFailed',
  refused: 'recordSummary.saveFailed',
  unprocessed: 'recordSummary.processingFailed',
  late: 'recordSummary.notReady',
};

function storedRide(id: string): Ride | null {
  try {
    return recordedRides.read(id);
  } catch {
    return null;
  }
}

/** How far a recording is on its way. It opens as a workout once it is one, and it is sent by a press. */
export function useRecordedRide(
  recording: FinishedRecording,
  autoSave: boolean,
  openWorkout: (id: number) => void,
) {
  const { sessionId, samples } = recording;
  const [stored] = useState(() => storedRide(sessionId));
  const own = useRide(sessionId);
  const { stage, problem, message, importName, workoutId } = own ?? stored ?? {};
  const [offline, setOffline] = useState(isDefinitelyOffline);
  useAppReturn(() => setOffline(isDefinitelyOffline()));

  const push = () => {
    if (samples.length > 0) outbox.push(recordedRides, sessionId);
  };
  const begin = useEffectEvent(() => {
    holdRecording(recording);
    if (autoSave || stage === 'processing') push();
  });
  useEffect(() => {
    begin();
    return () => holdRecording();
  }, []);

  const opened = offline ? undefined : workoutId;
  const navigation = useNavigation();
  const open = useEffectEvent((id: number) => {
    // Another workout that was opened over the summary has its record there.
    if (navigation.isFocused()) void resetWorkout(dispatch);
    openWorkout(id);
  });
  useEffect(() => {
    if (opened) open(opened);
  }, [opened]);

  const isBusy = useIsUnderWay();
  const isDue = own ? !problem : autoSave && samples.length > 0;
  const uploaded = stage === 'processing' || stage === 'saved';
  const tracked = Boolean(importName || workoutId);
  const key = problem ? MESSAGES[problem] : uploaded && !tracked && 'recordSummary.noTracking';
  const isNext = stage === 'waiting' && isDue;
  return {
    uploaded,
    uploading: stage === 'sending' || (isNext && !isBusy),
    /** Nothing is sent while another one is being recorded. */
    isHeld: isNext && isBusy,
    preparing: uploaded && tracked && !problem && !offline,
    /** The server knows it by something that can be followed. */
    tracked,
    // The server's own words say why.
    message: key ? [t(key), stage === 'refused' && message].filter(Boolean).join('\n') : undefined,
    push,
  };
}
