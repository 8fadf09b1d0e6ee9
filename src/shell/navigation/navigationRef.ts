import { createNavigationContainerRef } from '@react-navigation/native';
import type { RootRoutes } from './routeParams';

/** The one handle on the app's navigation container. */
export const navigationRef = createNavigationContainerRef<RootRoutes>();

function rootRoute() {
  if (!navigationRef.isReady()) return undefined;
  const state = navigationRef.getRootState();
  return state?.routes[state.index ?? 0];
}

/** The tabs and the stacks in them; nothing while they aren't drawn. */
export function tabsState() {
  if (!navigationRef.isReady()) return undefined;
  return navigationRef.getRootState()?.routes.find(({ name }) => name === 'Tab')?.state;
}

export function focusedTab(): string | undefined {
  const tabs = tabsState();
  return tabs?.routes[tabs.index ?? 0]?.name;
}

/** The tab that has this stack in it; that of the calendar while the tabs aren't drawn. */
export const tabOfStack = (key: string | undefined): string =>
  tabsState()?.routes.find(({ state }) => state && state.key === key)?.name ?? 'calendarStack';

/** The key of the screen in front, however deep it lies. */
export const screenInFront = (): string | undefined =>
  navigationRef.isReady() ? navigationRef.getCurrentRoute()?.key : undefined;

/** The root stack's current route, or nothing while navigation can't take commands. */
export const getRootRouteName = (): string | undefined => rootRoute()?.name;

/** Whether the tabs are drawn: a screen that is opened in them before that may get lost. */
export function areTabsOpen(): boolean {
  const route = rootRoute();
  return route?.name === 'Tab' && route.state !== undefined;
}
