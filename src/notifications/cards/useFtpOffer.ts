import { useRef, useState } from 'react';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import type { Id, WorkoutRecord } from '#/backend/types';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useAnswer } from '#/shell/requests/useAnswer';
import { positiveNumber } from '#/workout-model/numbers';
import type { WorkoutNotificationKind } from '../kinds';
import { applyRecommendation, loadRecommendation } from './cardData';

/** Whether it worked, as far as anybody still wants to know. */
async function isApplied(id: Id, athleteId: number | undefined): Promise<boolean> {
  const isSameSession = captureAuthSessionScope();
  try {
    await applyRecommendation(id, athleteId);
    return true;
  } catch (failure) {
    return !isSameSession() || leaveEndedSession(failure);
  }
}

/** What a workout says of the athlete's FTP, and the way to make it so. */
export function useFtpOffer(
  workout: WorkoutRecord,
  athleteId: number | undefined,
  kind: WorkoutNotificationKind | undefined,
) {
  const told = kind === 'workout_ftp_suggested' || kind === 'workout_ftp_applied';
  const intensity = positiveNumber(workout.if_actual ?? workout.intensity_factor) ?? 0;
  const { data, error, loading } = useAnswer({
    ask: told || intensity > 1 ? `ftp ${workout.id}` : undefined,
    athleteId,
    read: async () => loadRecommendation(workout.id),
  });
  const working = useRef(false);
  const [applying, setApplying] = useState(false);
  const [failed, setFailed] = useState(false);

  const applyFtp = async () => {
    if (working.current) return;
    working.current = true;
    setApplying(true);
    setFailed(false);
    setFailed(!(await isApplied(workout.id, athleteId)));
    working.current = false;
    setApplying(false);
  };

  const known = data?.status === 'ready' || data?.status === 'applied';
  return {
    offer: known ? data : undefined,
    /** Only a notice about the FTP has to say that nothing is known yet, or can't be. */
    checking: told && loading,
    failure: failed
      ? ('native.nb3d3d34a6b29' as const)
      : told && error !== undefined && !data
        ? ('native.nb42b9f3afca0' as const)
        : undefined,
    applying,
    applyFtp,
  };
}
