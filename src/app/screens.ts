/*
 * Ties the route names of the four tab stacks to the components that show them, and puts off
 * loading the code of nearly all of them. Components are made once at the top and then placed in
 * the tables, so a screen that several stacks share is one component with one loader. The types of
 * the tables come from the route params: a route added there fails to compile until its table has
 * a screen for it.
 */
import type { ComponentType } from 'react';
import { Home } from '#/home/Home';
import type {
  CalendarScreens,
  ChartScreens,
  HomeScreens,
  SettingScreens,
} from '#/shell/navigation/routeParams';
import { lazyScreen } from './lazyScreen';

/** One screen for each route that can be opened, and no other. */
type ScreensOf<Stack> = Record<keyof Stack, ComponentType>;

/**
 * The import stands inside a function, so reading this module loads none of the screen's code. It
 * yields the whole module, from which the loader takes the one named export.
 */
const PowerZones = lazyScreen(async () => (await import('#/zones/PowerZones')).PowerZones);
const HeartRateZones = lazyScreen(
  async () => (await import('#/zones/HeartRateZones')).HeartRateZones,
);
const SpeedZones = lazyScreen(async () => (await import('#/zones/SpeedZones')).SpeedZones);
const SettingZones = lazyScreen(async () => (await import('#/zones/SettingZones')).SettingZones);
/**
 * In this module the name hides the browser's global `Event`, as `Comment` and `Notification` do
 * further down. If one of these constants were removed, its name in the table would mean the
 * browser's class instead.
 */
const Event = lazyScreen(async () => (await import('#/calendar/entries/events/Event')).Event);
const UpcomingEvents = lazyScreen(
  async () => (await import('#/calendar/entries/events/UpcomingEvents')).UpcomingEvents,
);
const EventForm = lazyScreen(
  async () => (await import('#/calendar/entries/events/EventForm')).EventForm,
);
const TextForm = lazyScreen(
  async () => (await import('#/calendar/entries/notes/TextForm')).TextForm,
);
const Note = lazyScreen(async () => (await import('#/calendar/entries/notes/Note')).Note);
const Workout = lazyScreen(async () => (await import('#/workout/detail/Workout')).Workout);
const Comment = lazyScreen(async () => (await import('#/workout/detail/comments/Comment')).Comment);
const Metric = lazyScreen(async () => (await import('#/calendar/entries/metrics/Metric')).Metric);
const MetricForm = lazyScreen(
  async () => (await import('#/calendar/entries/metrics/MetricForm')).MetricForm,
);
const Add = lazyScreen(async () => (await import('#/workout/planning/Add')).Add);
const Library = lazyScreen(async () => (await import('#/workout/library/Library')).Library);
const WorkoutForm = lazyScreen(
  async () => (await import('#/workout/planning/form/WorkoutForm')).WorkoutForm,
);
const Connections = lazyScreen(async () => (await import('#/settings/Connections')).Connections);
const SensorPair = lazyScreen(
  async () => (await import('#/recording/sensors/SensorPair')).SensorPair,
);
const RecordSummary = lazyScreen(
  async () => (await import('#/recording/summary/RecordSummary')).RecordSummary,
);
const RecordWorkout = lazyScreen(
  async () => (await import('#/recording/screen/RecordWorkout')).RecordWorkout,
);
/**
 * It is both the first route of the calendar stack and the first entry in `screensAtHand`.
 */
const CalendarScreen = lazyScreen(
  async () => (await import('./composed/CalendarScreen')).CalendarScreen,
);
const Notification = lazyScreen(
  async () => (await import('#/notifications/Notification')).Notification,
);
/**
 * No route shows this one, so it is no component, just an object with a `preload` that can stand
 * in the list beside the lazy screens. A repeated call costs little, since a module that is loaded
 * once is kept.
 */
const analysis = { preload: () => import('#/workout/analysis/tab/MobileWorkoutMapTab') };
/** Those that are opened most come first. */
export const screensAtHand = [
  ...[CalendarScreen, Workout, analysis],
  ...[RecordWorkout, SensorPair, RecordSummary, Notification],
];
/**
 * Five routes share this component: the four charts of the home stack, of which the calendar stack
 * has `readinessChart` too, and `metricTrends`. It comes from the same module as `Chart` below, so
 * loading either brings the code of both.
 */
const AthleteTrend = lazyScreen(async () => (await import('./composed/ChartScreens')).AthleteTrend);
const Chart = lazyScreen(async () => (await import('./composed/ChartScreens')).ChartTab);
const Health = lazyScreen(async () => (await import('#/wellness/health/Health')).Health);
/**
 * Stands behind three routes of its stack: `setting`, `appearance` and `language`. A change to it
 * touches them all.
 */
const Setting = lazyScreen(async () => (await import('#/settings/Setting')).Setting);

const SettingMetrics = lazyScreen(
  async () => (await import('#/settings/SettingMetrics')).SettingMetrics,
);
const Account = lazyScreen(async () => (await import('#/settings/account/Account')).Account);

/**
 * The route and the constant say `AthleteDetails`, while the module exports `AthleteDetailScreen`.
 */
const AthleteDetails = lazyScreen(
  async () => (await import('#/home/coach/AthleteDetailScreen')).AthleteDetailScreen,
);

/**
 * With `satisfies` the keys are checked as in the other tables, but each entry keeps its own type;
 * an annotation would widen them all to `ComponentType`.
 */
export const homeScreens = {
  // The tabs open on it: with code of its own, it would come later, and in many small files.
  homeDashboard: Home,
  health: Health,
  athleteDetails: AthleteDetails,
  athletePerformanceCurve: lazyScreen(
    async () =>
      (await import('#/charts/dashboard/preview/AthletePerformanceCurve')).AthletePerformanceCurve,
  ),
  PowerZone: PowerZones,
  HeartZone: HeartRateZones,
  SpeedZone: SpeedZones,
  readinessChart: AthleteTrend,
  trainingLoadChart: AthleteTrend,
  distanceChart: AthleteTrend,
  durationChart: AthleteTrend,
} satisfies ScreensOf<HomeScreens>;

/**
 * Some routes, such as `PowerZone` and `readinessChart`, stand in other stacks as well. React
 * Navigation tries the current navigator first, so a screen listed here opens on top of the
 * calendar's own screens and "back" returns to them.
 */
export const calendarScreens: ScreensOf<CalendarScreens> = {
  calendar: CalendarScreen,
  readinessChart: AthleteTrend,
  PowerZone: PowerZones,
  event: Event,
  metric: Metric,
  metricTrends: AthleteTrend,
  metricForm: MetricForm,
  SettingMetrics,
  eventForm: EventForm,
  add: Add,
  workout: Workout,
  workoutForm: WorkoutForm,
  comment: Comment,
  notification: Notification,
  aiAssistant: lazyScreen(async () => (await import('#/assistant/AiAssistant')).AiAssistant),
  textForm: TextForm,
  notes: Note,
  library: Library,
  upcoming: UpcomingEvents,
  recordWorkout: RecordWorkout,
  sensorPair: SensorPair,
  recordSummary: RecordSummary,
  comparison: lazyScreen(async () => (await import('#/workout/comparison/Comparison')).Comparison),
  batchComparison: lazyScreen(
    async () => (await import('#/workout/comparison/batch/BatchComparison')).BatchComparison,
  ),
  account: Account,
};

/**
 * The zone screens are the same components as in the home stack, so a change made for the settings
 * shows there too.
 */
export const settingScreens: ScreensOf<SettingScreens> = {
  setting: Setting,
  health: Health,
  athleteSettings: lazyScreen(
    async () => (await import('#/settings/AthleteSettings')).AthleteSettings,
  ),
  connections: Connections,
  appearance: Setting,
  language: Setting,
  sensorPair: SensorPair,
  account: Account,
  notificationSetting: lazyScreen(
    async () => (await import('#/settings/NotificationSetting')).NotificationSetting,
  ),
  settingZones: SettingZones,
  HeartZone: HeartRateZones,
  PowerZone: PowerZones,
  SpeedZone: SpeedZones,
  SettingMetrics,
};

/**
 * `PowerZone` is the one route that all four tables hold.
 */
export const chartScreens: ScreensOf<ChartScreens> = { chart: Chart, PowerZone: PowerZones };

/**
 * This screen and the next are exported by themselves, as they belong to none of the stack tables
 * above.
 */
export const AthleteRecords = lazyScreen(
  async () => (await import('#/records/AthleteRecords')).AthleteRecords,
);
export const ATPScreen = lazyScreen(
  async () => (await import('#/plan/screen/ATPScreen')).ATPScreen,
);

/** Params that a route starts with when its opener gives none. */
export const initialParams: Record<string, object> = { metricTrends: { metric: 'metrics' } };
