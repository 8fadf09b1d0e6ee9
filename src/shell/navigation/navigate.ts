import { CommonActions, StackActions } from '@react-navigation/native';
import { removeScreens } from '#/design/sheets/openModals';
import { focusedTab, tabOfStack } from './navigationRef';
import type {
  OpenArguments,
  ReturnTarget,
  RouteName,
  TabName,
  WorkoutOrigin,
  WorkoutRouteParams,
} from './routeParams';
import { leaveForTab } from './unsavedForms';

interface NavigatorState {
  key?: string;
  type?: string;
  routeNames?: readonly string[];
  routes?: readonly { key: string; name: string }[];
}

/** What these helpers need of a navigation object; screens hand in their own. */
export interface Navigator {
  navigate(route: string, params?: object, options?: { pop?: boolean }): void;
  dispatch(action: { type: string; payload?: object }): void;
  canGoBack(): boolean;
  goBack(): void;
  getState?(): NavigatorState | undefined;
  getParent?(): Partial<Navigator> | undefined;
}

export type MaybeNavigator = Partial<Navigator> | null | undefined;

/** The screen that each tab's stack begins with. */
export const stackRoots = {
  homeTab: 'homeDashboard',
  calendarStack: 'calendar',
  charts: 'chart',
  setting: 'setting',
} as const;

/**
 * There is one of a stack's first screen and one of the recorder: whoever goes there leaves what
 * lies above it. Other screens may lie on one another.
 */
const isSingle = (screen: string): boolean => screen === 'recordWorkout' || isRoot(screen);

const isRoot = (screen: string): boolean =>
  (Object.values(stackRoots) as string[]).includes(screen);

const originTab: Record<WorkoutOrigin, TabName> = {
  coachPeakTrends: 'homeTab',
  athleteHome: 'homeTab',
  records: 'records',
  chart: 'charts',
};

/** The tab the app opens on. */
export const initialMobileTab = (): TabName => 'homeTab';

/**
 * Leaves one route and nothing behind it, so that "back" can't return to what was before. Settles once it
 * is there: on iPhones open modals leave first.
 */
export function resetStack(
  navigation: MaybeNavigator,
  route: string,
  data?: unknown,
): Promise<void> {
  const params =
    route === 'Tab'
      ? { data, screen: initialMobileTab(), params: { screen: stackRoots.homeTab } }
      : { data };
  const reset = CommonActions.reset({ index: 0, routes: [{ name: route, params }] });
  return removeScreens(() => navigation?.dispatch?.(reset));
}

/**
 * The outermost navigator around a screen that has the route: the settings tab and the first screen
 * in it share a name, and only from there the tab is meant.
 */
export function navigatorWith(
  route: string,
  navigation: MaybeNavigator,
): Partial<Navigator> | undefined {
  if (!navigation) return undefined;
  const outer = navigatorWith(route, navigation.getParent?.());
  return outer ?? (navigation.getState?.()?.routeNames?.includes(route) ? navigation : undefined);
}

/** What a tab is given to show a screen of its stack, which leads back to the tab in front by now. */
export function insideTab(screen: string, params?: object) {
  const tab = isRoot(screen) || resolveReturnTarget(params) ? undefined : focusedTab();
  return {
    screen,
    params: tab ? { ...params, returnTo: { tab } } : params,
    // A stack opened for the first time keeps its own first screen beneath.
    initial: false,
    ...(isSingle(screen) && { pop: true }),
  };
}

function goToTab(
  navigation: Partial<Navigator>,
  tab: string,
  inside?: { pop?: boolean },
  then?: () => void,
): void {
  const tabs = navigatorWith(tab, navigation) ?? navigation;
  leaveForTab(tab, inside?.pop === true, () => {
    tabs.navigate?.(tab, inside);
    then?.();
  });
}

/** Opens a screen, inside the navigator of `parent` when one is given. */
export function navigate<Name extends RouteName>(
  navigation: MaybeNavigator,
  screen: Name,
  ...[params, parent]: OpenArguments<Name>
): void {
  if (!navigation?.dispatch) return;
  if (parent) goToTab(navigation, parent, insideTab(screen, params));
  else if (isSingle(screen)) navigation.navigate?.(screen, params, { pop: true });
  else navigation.navigate?.(screen, params);
}

export function openWorkout(navigation: MaybeNavigator, params: WorkoutRouteParams): void {
  navigate(navigation, 'workout', params, 'calendarStack');
}

export function resolveReturnTarget(
  params: { from?: string; returnTo?: Partial<ReturnTarget> } | undefined,
): ReturnTarget | undefined {
  const { from, returnTo } = params ?? {};
  if (returnTo?.tab) return { ...returnTo, tab: returnTo.tab };
  if (from && Object.hasOwn(originTab, from)) return { tab: originTab[from as WorkoutOrigin] };
  return undefined;
}

/** Lays a screen over one of its kind, to which "back" then leads. */
export function openOver(navigation: MaybeNavigator, screen: string, params: object): void {
  navigation?.dispatch?.(StackActions.push(screen, params));
}

/** Puts another screen in the place of one, wherever in its stack that lies. */
export function replaceScreen(
  navigation: MaybeNavigator,
  key: string,
  screen: string,
  params?: object,
): void {
  const target = navigation?.getState?.()?.key;
  navigation?.dispatch?.({ ...StackActions.replace(screen, params), source: key, target } as {
    type: string;
  });
}

/** Takes away a screen of the stack whose work is done, by name or key, from below the others as well. */
export function removeScreen(navigation: MaybeNavigator, screen: string): void {
  const { key, routes } = navigation?.getState?.() ?? {};
  const route = routes?.find((each) => each.name === screen || each.key === screen);
  if (!route) return;
  navigation?.dispatch?.({ ...StackActions.pop(), source: route.key, target: key } as {
    type: string;
  });
}

/** Back to a screen that lies below, which is now to show something else. */
export function returnTo(navigation: MaybeNavigator, screen: string, params: object): void {
  navigation?.dispatch?.(StackActions.popTo(screen, params));
}

/** Where a screen leads back to if that isn't in its own stack. */
function originElsewhere(
  navigation: Partial<Navigator>,
  params: Parameters<typeof resolveReturnTarget>[0],
): ReturnTarget | undefined {
  const target = resolveReturnTarget(params);
  return target?.tab === tabOfStack(navigation.getState?.()?.key) ? undefined : target;
}

function showOrigin(
  navigation: Partial<Navigator>,
  { tab, screen }: ReturnTarget,
  then?: () => void,
): void {
  // The screen is still there, with the params it was opened with.
  const inside = screen ? { screen, merge: true, pop: true } : undefined;
  goToTab(navigation, tab, inside, then);
}

/**
 * Leaves a screen: to where it was opened from, else one screen back, else to the calendar. Its key
 * has it taken from its stack also where that is in another tab: it would come up there later.
 */
export function Back(
  navigation: MaybeNavigator,
  params?: { from?: string; returnTo?: Partial<ReturnTarget> },
  key?: string,
): void {
  if (!navigation) return;
  const origin = originElsewhere(navigation, params);
  if (origin) {
    showOrigin(navigation, origin, () => key && removeScreen(navigation, key));
  } else if (navigation.canGoBack?.()) {
    navigation.goBack?.();
  } else {
    const screen = resolveReturnTarget(params)?.screen ?? 'calendar';
    goToTab(navigation, 'calendarStack', insideTab(screen));
  }
}

interface StackScreen {
  route: { key: string; params?: object };
  navigation: Partial<Navigator> & { isFocused(): boolean };
}

/**
 * What a stack listens to so that the phone's back button and a swipe lead where `Back` does: they
 * only take the screen away, when the user has agreed to lose what was typed in it.
 */
export function wayBackListeners() {
  let left: { key: string; origin: ReturnTarget } | undefined;
  return ({ route, navigation }: StackScreen) => ({
    beforeRemove({ data: { action } }: { data: { action: { type: string; source?: string } } }) {
      const byPhone =
        action.type === 'GO_BACK' || (action.type === 'POP' && action.source === route.key);
      const origin = byPhone && navigation.isFocused() && originElsewhere(navigation, route.params);
      left = origin ? { key: route.key, origin } : undefined;
    },
    state({ data: { state } }: { data: { state: { routes: readonly { key: string }[] } } }) {
      if (!left || state.routes.some(({ key }) => key === left?.key)) return;
      const { origin } = left;
      left = undefined;
      showOrigin(navigation, origin);
    },
  });
}
