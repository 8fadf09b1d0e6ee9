import { NavigationContext } from '@react-navigation/native';
import { useContext } from 'react';
import type { WorkoutRecord } from '#/backend/types';
import { type MaybeNavigator, openWorkout, stackRoots } from '#/shell/navigation/navigate';
import type { WorkoutOrigin } from '#/shell/navigation/routeParams';
import { routeDay } from '#/workout-model/days/dayInfo';
import { positiveNumber } from '#/workout-model/numbers';
import { workoutDay } from './workoutRow';

/**
 * Workouts open in the calendar's stack. From the calendar's own screens the way back is one screen
 * back; from another tab it leads to that tab.
 */
function originOf(navigation: MaybeNavigator): WorkoutOrigin | undefined {
  const screens = navigation?.getState?.()?.routeNames ?? [];
  if (screens.includes(stackRoots.charts)) return 'chart';
  return screens.includes(stackRoots.homeTab) ? 'athleteHome' : undefined;
}

/** Opens a workout that a chart leads to; what has no id stays closed. */
export function useOpenWorkout() {
  const navigation = useContext(NavigationContext) as unknown as MaybeNavigator;
  return (workout: Partial<WorkoutRecord>, day = workoutDay(workout)): void => {
    const id = positiveNumber(workout.id);
    if (id === null) return;
    openWorkout(navigation, { id, ...routeDay(day), from: originOf(navigation) });
  };
}
