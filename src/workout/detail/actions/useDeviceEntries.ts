import type { WorkoutRecord } from '#/backend/types';
import {
  deviceSyncBusy,
  type GarminConnectionState,
  type IgpConnectionState,
  useAccountGarmin,
  useAccountIgp,
} from '#/shell/chrome/deviceConnections';
import { positiveNumber } from '#/workout-model/numbers';
import { BIKE } from '#/workout-model/sports/sportIds';
import { hasCalendarStructure } from '#/workout-model/structure/hasStructure';
import type { SheetEntries } from './WorkoutActionsSheet';

const isAtWork = (device: GarminConnectionState | IgpConnectionState | null): boolean =>
  deviceSyncBusy(device?.job.phase) && !device?.reaching;

/** Sends a workout with steps to the devices that take it. How that goes, the device hub shows. */
export function useDeviceEntries(workout: WorkoutRecord | undefined): SheetEntries {
  const garmin = useAccountGarmin();
  const igp = useAccountIgp();
  if (!workout || !hasCalendarStructure(workout)) return {};
  const type = positiveNumber(workout.workout_type?.id ?? workout.workout_type_id);
  const takes = { garmin: garmin?.saved, igp: igp?.canSendWorkouts && type === BIKE };
  return {
    sendToGarmin: Boolean(takes.garmin) && {
      onPress: () => void garmin?.sendWorkout(workout.id),
      disabled: isAtWork(garmin),
    },
    sendToIgp: Boolean(takes.igp) && {
      onPress: () => void igp?.sendWorkout(workout.id),
      disabled: isAtWork(igp),
    },
  };
}
