import { useNavigation, useRoute } from '@react-navigation/native';
import { useMemo } from 'react';
import {
  Back,
  type Navigator,
  navigate,
  openOver,
  openWorkout,
  removeScreen,
  replaceScreen,
  returnTo,
} from './navigate';
import type { OpenArguments, ScreenName, ScreenParams, WorkoutRouteParams } from './routeParams';

/**
 * What a screen was opened with, and the ways on from it. It names its own route:
 * `const { params, open, back } = useScreen<'notes'>();`
 */
export function useScreen<Name extends ScreenName>() {
  const navigation = useNavigation() as unknown as Navigator;
  const route = useRoute();
  return useMemo(() => {
    const params = route.params as ScreenParams[Name];
    return {
      /** Tells the routes apart that show one screen. */
      name: route.name as Name,
      params,
      /** Opens a screen of the same stack, or of the tab that is named. */
      open<Next extends ScreenName>(screen: Next, ...next: OpenArguments<Next>): void {
        navigate(navigation, screen, ...next);
      },
      openWorkout: (workout: WorkoutRouteParams): void => openWorkout(navigation, workout),
      /** Opens a screen like this one over it. */
      openOver: (next: ScreenParams[Name] & object): void => openOver(navigation, route.name, next),
      /** Opens another screen of the stack in the place of this one. */
      replace: <Next extends ScreenName>(screen: Next, next: ScreenParams[Next] & object): void =>
        replaceScreen(navigation, route.key, screen, next),
      /** Takes away a screen of the stack whose work is done. */
      remove: (screen: ScreenName): void => removeScreen(navigation, screen),
      /** Back to a screen below, with what it is to show now. */
      returnTo: <Next extends ScreenName>(screen: Next, next: ScreenParams[Next] & object): void =>
        returnTo(navigation, screen, next),
      /** To where the screen was opened from. */
      back: (): void => Back(navigation, route.params, route.key),
      /** For what takes the screen's navigation itself. */
      navigation,
    };
  }, [navigation, route.key, route.name, route.params]);
}
