import type {
  AssistantWorkoutDraft,
  Athlete,
  CalendarEvent,
  Id,
  WorkoutRecord,
} from '#/backend/types';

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
  /** Whose workout it is; here and below the selected athlete's when it is left out. */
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

/** The add screens are told their day, as "1403/01/05". */
interface DayToAddTo {
  data?: { date?: string };
  returnTo?: ReturnTarget;
}

/** A Jalali date. */
export interface JalaliDay {
  year: number;
  month: number;
  day: number;
  /** 0 for Sunday to 6 for Saturday. */
  dayOfWeek?: number;
}

export interface WorkoutFormParams {
  data: {
    /** What the form does, and where it leads afterwards. */
    route: 'add' | 'calendar' | 'workout' | 'library' | 'libraryEdit';
    /** As "1403/01/05"; today when it is left out. */
    date?: string;
    workoutType?: Id;
    workoutTypeName?: string;
    workoutTypeEnglishName?: string;
    /** 1 for the entry, 2 for the builder. */
    tab?: 1 | 2;
    /** The workout to edit. */
    id?: Id;
    /** The folder that takes a new exercise. */
    libraryId?: number;
    /** The exercise to edit. */
    exerciseId?: number;
    assistantDraft?: AssistantWorkoutDraft;
    athleteId?: number;
  };
}

export interface EventFormParams {
  /** The event to edit. */
  eventId?: Id;
  data?: Partial<CalendarEvent> & { date?: string; eventId?: Id };
  /** Told by the calendar's days and read by nobody: the form leads back there anyhow. */
  returnToCalendar?: true;
  returnTo?: ReturnTarget;
}

export interface EventScreenParams extends Partial<JalaliDay> {
  code: Id;
  userId?: number;
  untilEvent?: number | string;
  /** Whether the event lies ahead. */
  bool?: boolean;
  returnTo?: ReturnTarget;
}

export interface MetricRouteParams extends JalaliDay {
  code: string;
  userId?: number;
  created_at?: string | null;
  name?: string;
  /** False opens the values for editing. */
  read?: boolean;
}

export interface NoteFormParams {
  /** With an id and the type 1 the note is edited. */
  data?: { date?: string; id?: Id; type?: 1 };
}

export interface NoteScreenParams extends JalaliDay {
  id: Id;
}

export interface RecordWorkoutParams {
  plannedWorkout?: WorkoutRecord;
  recordingSport?: 'cycling' | 'running' | 'heartRate';
  workoutTypeId?: number;
  workoutTypeName?: string;
  returnTo?: ReturnTarget;
}

interface ZoneScreenParams {
  from?: string;
  returnTo?: ReturnTarget;
}

/** Whose trend is shown, and of what. */
interface TrendParams {
  athleteId?: Id;
  metric?: string;
}

interface AccountParams {
  /** 1 for the profile of the signed-in user, 2 for that of the selected athlete. */
  data?: { type?: 1 | 2 };
}

/**
 * The screens of each tab's stack with what they are opened with. Who builds a screen writes here
 * what it takes; where `undefined` is among it, the screen can be opened without.
 */
export interface HomeScreens {
  homeDashboard: undefined;
  health: undefined;
  athleteDetails: { athlete: Athlete };
  athletePerformanceCurve: {
    athleteId: Id;
    metric?: 'power' | 'heart' | 'pace';
    startDate?: string;
    endDate?: string;
    /** The days that are compared with. */
    comparisonRange?: { start: string; end: string };
  };
  PowerZone: ZoneScreenParams | undefined;
  HeartZone: ZoneScreenParams | undefined;
  SpeedZone: ZoneScreenParams | undefined;
  readinessChart: TrendParams | undefined;
  trainingLoadChart: TrendParams | undefined;
  distanceChart: TrendParams | undefined;
  durationChart: TrendParams | undefined;
}

export interface CalendarScreens {
  /** A new token makes the calendar load again. */
  calendar: { change?: number } | undefined;
  readinessChart: TrendParams | undefined;
  PowerZone: ZoneScreenParams | undefined;
  event: EventScreenParams;
  metric: MetricRouteParams;
  metricTrends: TrendParams | undefined;
  metricForm: DayToAddTo | undefined;
  SettingMetrics: undefined;
  eventForm: EventFormParams | undefined;
  add: DayToAddTo | undefined;
  workout: WorkoutRouteParams;
  workoutForm: WorkoutFormParams;
  /** The workout's id. */
  comment: { data: Id };
  notification: undefined;
  aiAssistant: { returnTo?: ReturnTarget } | undefined;
  textForm: NoteFormParams | undefined;
  notes: NoteScreenParams;
  library: { data?: { date?: string; workoutType?: number } } | undefined;
  upcoming: { data: CalendarEvent[] };
  recordWorkout: RecordWorkoutParams | undefined;
  sensorPair: undefined;
  /** A recording just finished or found, or the list of all. */
  recordSummary: { history?: boolean; userId?: Id; autoSave?: boolean; sessionId?: string };
  comparison:
    | { workoutAId?: Id; workoutBId?: Id; workoutAUserId?: Id; workoutBUserId?: Id }
    | undefined;
  batchComparison: undefined;
  account: AccountParams | undefined;
}

export interface ChartScreens {
  chart: undefined;
  PowerZone: ZoneScreenParams | undefined;
}

export interface SettingScreens {
  /** The header names the screen once more; nobody reads that. */
  setting: (IntegrationCallbackParams & { screen?: 'setting' }) | undefined;
  health: undefined;
  athleteSettings: undefined;
  connections: { connectionScope?: 'account' | 'profile'; returnTo?: ReturnTarget } | undefined;
  appearance: undefined;
  language: undefined;
  sensorPair: undefined;
  account: AccountParams | undefined;
  notificationSetting: undefined;
  settingZones: undefined;
  HeartZone: ZoneScreenParams | undefined;
  PowerZone: ZoneScreenParams | undefined;
  SpeedZone: ZoneScreenParams | undefined;
  SettingMetrics: undefined;
}

export interface TabScreens {
  homeTab: HomeScreens;
  calendarStack: CalendarScreens;
  charts: ChartScreens;
  setting: SettingScreens;
}

/** The two tabs that are a single screen. */
interface LoneScreens {
  records: undefined;
  atp: undefined;
}

export type ScreenParams = HomeScreens &
  CalendarScreens &
  ChartScreens &
  SettingScreens &
  LoneScreens;
export type ScreenName = keyof ScreenParams;

/** The sign-up wizard's start: a sign-in token to complete, or a number to register. */
export interface RegisterRouteParams {
  mobile?: string;
  /** The token of a signed-in user whose registration is incomplete. */
  data?: string | null;
  /** The server has said that the number has no account. */
  isNew?: boolean;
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
  Register: RegisterRouteParams | undefined;
  Tab: TabRouteParams | undefined;
}

type OpenParams = ScreenParams & Pick<RootRoutes, 'Register'>;
export type RouteName = keyof OpenParams;

/** The tabs that have the screen in their stack. */
type TabWith<Name extends RouteName> = {
  [Tab in keyof TabScreens]: Name extends keyof TabScreens[Tab] ? Tab : never;
}[keyof TabScreens];

/** What a route is opened with, and in which tab unless it is in the same stack. */
export type OpenArguments<Name extends RouteName> = undefined extends OpenParams[Name]
  ? [params?: OpenParams[Name], tab?: TabWith<Name>]
  : [params: OpenParams[Name], tab?: TabWith<Name>];
