import type { PushNavigator } from '#/backend/services/push';
import { areTabsOpen, getRootRouteName, navigationRef } from '#/shell/navigation/navigationRef';
import type { TabRouteParams } from '#/shell/navigation/routeParams';
import { openFromOutside } from './openFromOutside';

/** What opened notifications may do with navigation. */
export const pushNavigator: PushNavigator = {
  isReady: areTabsOpen,
  navigate(route, params) {
    const { params: inside, ...tab }: TabRouteParams = params ?? {};
    // The stack's own first screen stays beneath, so "back" leads there.
    const whole = { ...tab, params: inside && { ...inside, initial: false } };
    void openFromOutside(() => navigationRef.navigate(route, whole));
  },
  getCurrentRouteName: getRootRouteName,
};
