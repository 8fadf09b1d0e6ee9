import type { PushNavigator } from '#/backend/services/push';
import { areTabsOpen, getRootRouteName, navigationRef } from '#/shell/navigation/navigationRef';
import type { TabRouteParams } from '#/shell/navigation/routeParams';

/** What opened notifications may do with navigation. */
export const pushNavigator: PushNavigator = {
  isReady: areTabsOpen,
  navigate(route, params) {
    const { params: inside, ...tab }: TabRouteParams = params ?? {};
    // The stack's own first screen stays beneath, so "back" leads there.
    navigationRef.navigate(route, { ...tab, params: inside && { ...inside, initial: false } });
  },
  getCurrentRouteName: getRootRouteName,
};
