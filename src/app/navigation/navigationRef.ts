import { createNavigationContainerRef } from '@react-navigation/native';
import type { RootRoutes } from './routeParams';

/** The one handle on the app's navigation container. */
export const navigationRef = createNavigationContainerRef<RootRoutes>();

/** The root stack's current route, or nothing while navigation can't take commands. */
export function getRootRouteName(): string | undefined {
  if (!navigationRef.isReady()) return undefined;
  const state = navigationRef.getRootState();
  return state?.routes[state.index ?? 0]?.name;
}
