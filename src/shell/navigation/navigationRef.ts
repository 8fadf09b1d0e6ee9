import { createNavigationContainerRef } from '@react-navigation/native';
import type { RootRoutes } from './routeParams';

/** The one handle on the app's navigation container. */
export const navigationRef = createNavigationContainerRef<RootRoutes>();

function rootRoute() {
  if (!navigationRef.isReady()) return undefined;
  const state = navigationRef.getRootState();
  return state?.routes[state.index ?? 0];
}

/** The root stack's current route, or nothing while navigation can't take commands. */
export const getRootRouteName = (): string | undefined => rootRoute()?.name;

/** Whether the tabs are drawn: a screen that is opened in them before that may get lost. */
export function areTabsOpen(): boolean {
  const route = rootRoute();
  return route?.name === 'Tab' && route.state !== undefined;
}
