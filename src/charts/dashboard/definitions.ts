import { isRecord, listIn } from '#/backend/api/readers';
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import type { ChartEntry, ChartSetting } from '#/backend/types';
import { chartGrouping, groupingName } from '#/charts/render/kit/days';
import { MISSING } from '#/locale/digits';
import type { TextKey } from '#/locale/texts';
import { localeValue, t, textFor } from '#/locale/translate';

/** The keys of the small line above a chart's title, and of the title. */
type LineKeys = readonly [eye: TextKey, title: TextKey];

/** What a chart is called: a small line, and the title below it. */
export interface ChartDisplay {
  eye: string;
  title: string;
}

const CHART_DEF_META = new Map<unknown, LineKeys>([
  ['running_profile', ['charts.runningProfile.title', 'charts.runningProfile.title']],
  ['readiness_trend', ['charts.eyes.readiness_trend', 'display.se613bcfad4af']],
  ['pmc_report', ['charts.eyes.pmc_report', 'display.saf4138aa64c4']],
  ['fitness_summery_chart', ['charts.eyes.fitness_summery_chart', 'display.s7086299562f1']],
  ['fitness_summery_report', ['charts.eyes.fitness_summery_report', 'display.se16b0f8d23e3']],
  ['nutrition_chart', ['charts.eyes.nutrition_chart', 'display.s1cab91634c8e']],
  ['periodic_chart', ['charts.eyes.periodic_chart', 'display.s802294993ed8']],
  ['power_profile', ['display.s4ab19140e223', 'display.s4ab19140e223']],
  ['time_in_zone', ['charts.eyes.time_in_zone', 'display.s073a1d37e470']],
  ['metrics_chart', ['charts.eyes.metrics_chart', 'display.s303f5e6fcc26']],
]);

/** The charts that divide training among sports, by what they count. */
const FITNESS_SUMMARY_LABELS = new Map<unknown, LineKeys>([
  ['distance', ['display.s7086299562f1', 'display.s30236f500a67']],
  ['total_time', ['display.s56e9d18c0588', 'display.s013c9b465c55']],
  ['tss_actual', ['display.s4655e78beb3d', 'display.s056acc34bdee']],
  ['calories', ['display.s666ebe26f52a', 'display.sbaa980504224']],
  ['distance_planned', ['display.s1ad7c7c4c929', 'display.s18d1613a1927']],
  ['tss_planned', ['display.s624eeae9f919', 'display.s76b85907c01f']],
  ['calories_planned', ['display.s59d83c52b07e', 'display.sd43266565fd6']],
  ['planned_duration', ['display.sd482e1857f78', 'display.sbaabaec90a81']],
  ['if_actual', ['display.sdde2e58c9103', 'display.s24f993d7e454']],
  ['total_ascent', ['display.se6a9fbd3772e', 'display.s0b25b2283fa7']],
  ['total_descent', ['display.se6a9fbd3772e', 'display.sd66bd6a9943d']],
  ['work', ['display.s92390a659a36', 'display.saf8d0b089cd5']],
]);

const TIME_IN_ZONE_LABELS = new Map<unknown, LineKeys>([
  ['time_in_zone_hr', ['display.sd68f860c93a0', 'display.s7208f7a83a1d']],
  ['time_in_zone_pw', ['display.s17512e2bb7c6', 'display.s17a14b2788b1']],
  ['time_in_zone_sd', ['display.s1a268dcd7e84', 'display.s69cf710ec95f']],
  ['time_in_zone_cd', ['display.sa63344dcd479', 'display.sac07f37f770e']],
]);

/** TSS and IF are called so in every language. */
const PERIODIC_METRIC_LABELS = new Map<string, TextKey | 'TSS' | 'IF'>([
  ['tss_actual', 'TSS'],
  ['total_time', 'display.s611e211b9254'],
  ['distance', 'display.s53e4b74e582d'],
  ['calories', 'display.sf266486560d8'],
  ['work', 'display.s92390a659a36'],
  ['if_actual', 'IF'],
  ['total_ascent', 'display.s21522712d919'],
  ['total_descent', 'display.sa48032d553f6'],
]);

/** Charts that are called what the library calls them. */
const NAMED_BY_LIBRARY = [
  'pmc_report',
  'power_profile',
  'running_profile',
  'readiness',
  'metrics_chart',
  'nutrition_chart',
] as const;

/** Charts that may count some sports only. */
const COUNTS_SPORTS = [
  'periodic_chart',
  'time_in_zone',
  'fitness_summery_report',
  'fitness_summery_chart',
];

/** What a chart sums up, and by which periods. */
export function periodicChoice(setting: ChartSetting | null | undefined) {
  const { workout_summery: summary } = setting ?? {};
  const { workout_summery_types: metric, group_by: group } = isRecord(summary) ? summary : {};
  return { metric: String(metric || 'tss_actual'), group: chartGrouping(group) };
}

const UNITS = new Map<string, TextKey>([
  ['distance', 'pmcSummary.units.distance'],
  ['distance_planned', 'pmcSummary.units.distance'],
  ['total_time', 'sportDuration.unit'],
  ['planned_duration', 'sportDuration.unit'],
  ['calories', 'pmcSummary.units.calories'],
  ['calories_planned', 'pmcSummary.units.calories'],
  ['total_ascent', 'workoutCurve.metres'],
  ['total_descent', 'workoutCurve.metres'],
]);

/** What the numbers of a chart count, where its title can't tell. */
export function chartUnitName({ chart_type: type, setting }: ChartEntry): string | undefined {
  const counted =
    type === 'periodic_chart' ? periodicChoice(setting).metric : fitnessMetric(type, setting);
  // The name of the sports' chart has it already.
  const key =
    counted === 'work' && type === 'periodic_chart'
      ? 'pmcSummary.units.work'
      : UNITS.get(String(counted));
  return key && t(key);
}

const USUAL_METRIC = new Map<unknown, string>([
  ['fitness_summery_chart', 'distance'],
  ['fitness_summery_report', 'total_time'],
]);

/** What is divided among the sports; nothing for other charts. */
const fitnessMetric = (
  type: unknown,
  setting: ChartSetting | null | undefined,
): string | undefined =>
  USUAL_METRIC.has(type) ? String(setting?.fitness_type ?? USUAL_METRIC.get(type)) : undefined;

function linesOf(type: unknown, setting: ChartSetting): LineKeys | undefined {
  if (type === 'time_in_zone') {
    return TIME_IN_ZONE_LABELS.get(setting.zone_type ?? 'time_in_zone_hr');
  }
  return FITNESS_SUMMARY_LABELS.get(fitnessMetric(type, setting));
}

function resolveBaseChartDisplay({ chart_type: type, setting }: ChartEntry): ChartDisplay {
  const meta = CHART_DEF_META.get(type);
  const [eyeKey, title] = linesOf(type, setting ?? {}) ?? meta ?? [];
  const eye = eyeKey ? t(eyeKey) : String(type ?? '');
  if (type === 'periodic_chart') {
    const { metric, group } = periodicChoice(setting);
    const name = textFor(PERIODIC_METRIC_LABELS.get(metric) ?? metric);
    return { eye, title: `${name} · ${groupingName(group)}` };
  }
  const named = NAMED_BY_LIBRARY.find((each) => each === type);
  const shown = named
    ? t(`charts.library.types.${named}.title`)
    : t(title ?? 'native.n0bec8dd5b275');
  if (type === 'power_profile') return { eye: shown, title: shown };
  return { eye, title: shown };
}

/** The sports that a chart counts; none stands for all of them. */
export function countedSports(setting: ChartSetting | null | undefined): number[] {
  const { workout_types: types } = setting ?? {};
  const ids = (listIn(types) ?? []).map(Number);
  return ids.includes(0) ? [] : ids;
}

/** Sports by the ids of workout types, which are not those of the sport types. */
function sportNames(ids: readonly number[]): string {
  const names = new Map(getLocalWorkoutTypes().map(({ id, name }) => [Number(id), name]));
  return ids.map((id) => names.get(id) ?? MISSING).join(localeValue('، ', ', '));
}

export function resolveChartDisplay(entry: ChartEntry): ChartDisplay {
  const display = resolveBaseChartDisplay(entry);
  const { chart_type: type, setting } = entry;
  if (type === 'periodic_chart' && typeof setting?.chart_title === 'string') {
    const own = setting.chart_title.trim();
    if (own) return { ...display, title: own };
  }
  const sports = COUNTS_SPORTS.includes(String(type)) ? countedSports(setting) : [];
  if (sports.length > 0) display.title += ` · ${sportNames(sports)}`;
  return display;
}
