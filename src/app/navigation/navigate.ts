import { CommonActions } from '@react-navigation/native';
import type { ReturnTarget, TabName, WorkoutOrigin, WorkoutRouteParams } from './routeParams';

/** What these helpers need of a navigation object; screens hand in their own. */
export interface Navigator {
  navigate(route: string, params?: object): void;
  dispatch(action: ReturnType<typeof CommonActions.reset>): void;
  canGoBack(): boolean;
  goBack(): void;
}

type MaybeNavigator = Partial<Navigator> | null | undefined;

const originTab: Record<WorkoutOrigin, TabName> = {
  coachPeakTrends: 'homeTab',
  athleteHome: 'homeTab',
  records: 'records',
  chart: 'charts',
};

/** The tab the app opens on. */
export const initialMobileTab = (): TabName => 'homeTab';

/** Leaves one route and nothing behind it, so that "back" can't return to what was before. */
export function resetStack(navigation: MaybeNavigator, route: string, data?: unknown): void {
  const params =
    route === 'Tab'
      ? { data, screen: initialMobileTab(), params: { screen: 'homeDashboard' } }
      : { data };
  navigation?.dispatch?.(CommonActions.reset({ index: 0, routes: [{ name: route, params }] }));
}

/** Opens a screen, inside the navigator of `parent` when one is given. */
export function navigate(
  navigation: MaybeNavigator,
  screen: string,
  params?: object,
  parent?: string,
): void {
  if (!navigation?.dispatch) return;
  // A stack opened for the first time keeps its own first screen beneath, so "back" stays in it.
  if (parent) navigation.navigate?.(parent, { screen, params, initial: false });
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

/** Leaves a screen: to where it was opened from, else one screen back, else to the calendar. */
export function Back(
  navigation: MaybeNavigator,
  params?: { from?: string; returnTo?: Partial<ReturnTarget> },
): void {
  if (!navigation) return;
  const target = resolveReturnTarget(params);
  if (target && target.tab !== 'calendarStack') {
    navigation.navigate?.(target.tab, target.screen ? { screen: target.screen } : undefined);
  } else if (navigation.canGoBack?.()) {
    navigation.goBack?.();
  } else {
    navigation.navigate?.('calendarStack', { screen: target?.screen ?? 'calendar' });
  }
}
