import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { read } from '#/backend/api/read';
import { workoutOf } from '#/backend/api/workoutReads';
import { isDefinitelyOffline } from '#/backend/http/connectivity';
import { getHttpStatus } from '#/backend/http/errors';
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

/** Where the line is bad, the phone's copy of the workout says soon enough that there is one to open. */
const isDeleted = (workoutId: number): Promise<boolean> =>
  read(workoutOf(workoutId)).then(
    () => false,
    (error) => getHttpStatus(error) === 404,
  );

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

  /** Its workout was deleted: what the phone keeps is all that is left. */
  const [isGone, setGone] = useState(false);
  const opened = offline || isGone ? undefined : workoutId;
  const navigation = useNavigation();
  const open = useEffectEvent(async (id: number, isWanted: () => boolean) => {
    if (id === stored?.workoutId) {
      const isLost = await isDeleted(id);
      if (!isWanted()) return;
      if (isLost) return setGone(true);
    }
    // Another workout that was opened over the summary has its record there.
    if (navigation.isFocused()) void resetWorkout(dispatch);
    openWorkout(id);
  });
  useEffect(() => {
    let wanted = true;
    if (opened) void open(opened, () => wanted);
    return () => {
      wanted = false;
    };
  }, [opened]);

  const isBusy = useIsUnderWay();
  const isDue = own ? !problem : autoSave && samples.length > 0;
  const uploaded = stage === 'processing' || stage === 'saved';
  const tracked = Boolean(importName || workoutId);
  const key = problem ? MESSAGES[problem] : uploaded && !tracked && 'recordSummary.noTracking';
  const isNext = stage === 'waiting' && isDue;
  const isHeld = isNext && isBusy;
  return {
    uploaded: uploaded && !isGone,
    uploading: stage === 'sending' || (isNext && !isBusy),
    preparing: uploaded && tracked && !problem && !offline && !isGone,
    /** Why there is nothing to press: nothing is sent while another one is being recorded. */
    note: isHeld ? t('recordSummary.afterRide') : isGone ? t('recordSummary.deleted') : undefined,
    /** The server knows it by something that can be followed. */
    tracked,
    // The server's own words say why.
    message: key ? [t(key), stage === 'refused' && message].filter(Boolean).join('\n') : undefined,
    push,
  };
}
