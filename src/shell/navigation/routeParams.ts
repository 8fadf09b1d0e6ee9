export type TabName = 'homeTab' | 'calendarStack' | 'charts' | 'records' | 'atp' | 'setting';

/** A screen to return to: a tab, and a screen inside it. */
export interface ReturnTarget {
  tab: TabName;
  screen?: string;
}

/** Where a workout was opened from, when leaving it should lead back there. */
export type WorkoutOrigin = 'athleteHome' | 'chart' | 'records' | 'coachPeakTrends';

export interface WorkoutRouteParams {
  id: number;
  /** The workout's Jalali date, when the opener knows it. */
  year?: number;
  month?: number;
  day?: number;
  /** 0 for Sunday to 6 for Saturday. */
  dayOfWeek?: number;
  userId?: number;
  from?: WorkoutOrigin;
  returnTo?: ReturnTarget;
}

/** What a linked service's sign-in page hands back through the app's link. */
export interface IntegrationCallbackParams {
  garminCallback?: Record<string, string>;
  wahooCallback?: Record<string, string>;
  cloudIntegrationCallback?: Record<string, string>;
}

/** The sign-up wizard's start: a sign-in token to complete, or a number to register. */
export interface RegisterParams {
  data?: string;
  mobile?: string;
}

/** The tabs' start: a tab, and what that tab is to show. */
export interface TabRouteParams {
  screen?: TabName;
  params?: object;
  data?: unknown;
}

export interface RootRoutes {
  [route: string]: object | undefined;
  splash: undefined;
  loginRegister: undefined;
  OTP: { mobile?: string } | undefined;
  Register: RegisterParams | undefined;
  Tab: TabRouteParams | undefined;
}
