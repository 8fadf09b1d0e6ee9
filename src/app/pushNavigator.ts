import type { PushNavigator } from '#/backend/services/push';
import { getRootRouteName, navigationRef } from './navigation/navigationRef';

/** What opened notifications may do with navigation. */
export const pushNavigator: PushNavigator = {
  isReady: () => navigationRef.isReady(),
  navigate: (route, params) => navigationRef.navigate(route, params as object),
  getCurrentRouteName: getRootRouteName,
};
