/*
 * Defines what the library offers and what can be chosen about it. Templates and analysis cards
 * become entries with texts and a group; a table of variants gives the choices of each type and
 * their first values. Picked values are turned into the setting of a new chart, and two settings
 * are compared by a string that names what they show. The first values here and the defaults in
 * that comparison must agree, or a chart without a stored setting would not be recognised as the
 * usual one.
 */
import type { ChartSetting } from '#/backend/types';
import { WORKOUT_GROUP_BY_OPTIONS } from '#/charts/render/kit/days';
import { searchKey } from '#/locale/searchKey';
import type { KeyBelow, TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { countedSports, periodicChoice } from '../definitions';
import { type LibraryChartOption, OPTIONAL_PERFORMANCE_INSIGHTS } from '../layout/items';
import type { ThumbnailKind } from './thumbnails';

/** The headings of the library, in their order. */
export const LIBRARY_GROUPS = ['load', 'performance', 'volume', 'zones', 'other'] as const;

type LibraryGroup = (typeof LIBRARY_GROUPS)[number];

/**
 * Each type maps to its heading and its kind of thumbnail. Using satisfies checks the pairs but
 * keeps the exact keys, from which isLibraryType narrows a string. A new type also needs a title
 * and a description among the texts.
 */
export const LIBRARY_TYPES = {
  pmc_report: ['load', 'pmc'],
  annual_monitoring: ['load', 'annual'],
  readiness_trend: ['load', 'readiness'],
  readiness: ['load', 'readiness'],
  power_duration: ['performance', 'curve'],
  power_profile: ['performance', 'powerProfile'],
  running_profile: ['performance', 'runningLine'],
  estimated_ftp: ['performance', 'ftp'],
  durability: ['performance', 'durability'],
  w_prime: ['performance', 'reserve'],
  peak_trends: ['performance', 'peaks'],
  periodic_chart: ['volume', 'bars'],
  fitness_summery_report: ['volume', 'donut'],
  fitness_summery_chart: ['volume', 'donut'],
  nutrition_chart: ['volume', 'bars'],
  time_in_zone: ['zones', 'zones'],
  metrics_chart: ['other', 'metrics'],
} satisfies Record<string, readonly [LibraryGroup, ThumbnailKind]>;

/**
 * Looks at own keys only: the in operator would also accept inherited names such as constructor.
 */
export const isLibraryType = (type: string): type is keyof typeof LIBRARY_TYPES =>
  Object.hasOwn(LIBRARY_TYPES, type);

/** What the library offers: a chart from a template, or an analysis card. */
export interface LibraryEntry {
  type: string;
  /** The template; analysis cards have none. */
  id?: number;
  title: string;
  description: string;
  group: LibraryGroup;
}

/**
 * A known type takes its title and description from the texts and not from the template's name.
 */
function libraryEntry(type: string, option?: LibraryChartOption): LibraryEntry {
  const entry = { type, id: option?.id };
  if (!isLibraryType(type)) {
    // An unknown type is still offered, under the last heading. An empty name falls back to the
    // type as well, which is why this uses || and not ??.
    return { ...entry, title: option?.name || type, description: '', group: 'other' };
  }
  return {
    ...entry,
    title: t(`charts.library.types.${type}.title`),
    description: t(`charts.library.types.${type}.description`),
    group: LIBRARY_TYPES[type][0],
  };
}

/** One entry a type. */
export function libraryCatalogue(available: readonly LibraryChartOption[]): LibraryEntry[] {
  // A later template of the same type replaces the earlier entry but keeps its place. With ids 7
  // and 9 both for periodic_chart, one entry with id 9 remains where 7 stood.
  const entries = new Map<string, LibraryEntry>();
  for (const option of available) {
    entries.set(option.chart_type, libraryEntry(option.chart_type, option));
  }
  // Added after the templates, so these cards come last within their group, and one would replace
  // a template entry of the same type.
  for (const type of OPTIONAL_PERFORMANCE_INSIGHTS) entries.set(type, libraryEntry(type));
  return [...entries.values()];
}

/**
 * Both sides go through searchKey, so spellings that it treats as equal find each other. The
 * search must occur as one piece within a single text.
 */
export const isFound = (search: string, ...texts: string[]): boolean =>
  texts.some((text) => searchKey(text).includes(searchKey(search)));

/** One thing to choose about a chart before it is added. */
interface VariantChoice {
  name: 'metric' | 'group' | 'sport';
  values: readonly (readonly [value: string | number, label: TextKey])[];
  /** Chosen at first. */
  usual: string | number;
}

/**
 * Partial, because a type has just the names that its own choices define.
 */
export type Picked = Partial<Record<VariantChoice['name'], string | number>>;

/**
 * The order of the values is the order of the buttons, so 2 comes before 1 on screen.
 */
const SPORT: VariantChoice = {
  name: 'sport',
  values: ([0, 2, 1] as const).map((sport) => [sport, `charts.library.sports.${sport}`]),
  usual: 0,
};

const GROUP: VariantChoice = {
  name: 'group',
  values: WORKOUT_GROUP_BY_OPTIONS.map((group) => [group, `charts.pmcSettings.groupBy.${group}`]),
  usual: 'week',
};

type Metric = KeyBelow<'charts.library.metrics'>;

/**
 * Builds the choice of a metric from the list a chart supports; usual should be one of metrics, or
 * no button would be selected at first.
 */
const metricChoice = (usual: Metric, metrics: readonly Metric[]): VariantChoice => ({
  name: 'metric',
  values: metrics.map((metric) => [metric, `charts.library.metrics.${metric}`]),
  usual,
});

/**
 * Shares the name metric with the other metric choices, so a picked value lands in the same field
 * and pickedSetting decides which setting it becomes.
 */
const ZONES: VariantChoice = {
  name: 'metric',
  values: (
    ['time_in_zone_hr', 'time_in_zone_pw', 'time_in_zone_sd', 'time_in_zone_cd'] as const
  ).map((zones) => [zones, `charts.library.zones.${zones}`]),
  usual: 'time_in_zone_hr',
};

const PERIODIC = ['total_ascent', 'work', 'calories', 'if_actual', 'total_descent'] as const;
const SUMMARY = ['distance', 'total_time', 'tss_actual', 'calories'] as const;

/** The charts that come in several kinds. */
const VARIANTS = new Map<string, readonly VariantChoice[]>([
  ['periodic_chart', [metricChoice('calories', PERIODIC), GROUP, SPORT]],
  ['fitness_summery_report', [metricChoice('total_time', SUMMARY), SPORT]],
  ['fitness_summery_chart', [metricChoice('total_time', SUMMARY), SPORT]],
  ['time_in_zone', [SPORT, ZONES]],
]);

/**
 * An empty list means that the type has one kind only, which callers use to tell whether it can be
 * added without opening the details.
 */
export const variantChoices = (type: string): readonly VariantChoice[] => VARIANTS.get(type) ?? [];

/**
 * For periodic_chart this gives metric calories, group week and sport 0; for a type without
 * choices, an empty object.
 */
export const usualChoices = (type: string): Picked =>
  Object.fromEntries(variantChoices(type).map(({ name, usual }) => [name, usual]));

/** What a new chart is created with; nothing for those of one kind only. */
export function pickedSetting(type: string, picked: Picked): ChartSetting | undefined {
  const { metric, group, sport } = picked;
  if (variantChoices(type).length === 0) return undefined;
  // One sport is picked at a time, but the setting holds a list.
  const workout_types = [sport];
  if (type === 'time_in_zone') return { zone_type: metric, workout_types };
  // What remains here are the two fitness summary types, since types without choices have already
  // returned. A new type in VARIANTS would also end up here unless it gets a case of its own.
  if (type !== 'periodic_chart') return { fitness_type: metric, workout_types };
  const summary = { workout_summery_types: metric, group_by: group, show_workout_summery: true };
  return { workout_types, workout_summery: summary };
}

/** Names what a chart shows, of which sports. */
function variantOf(type: string, setting: ChartSetting | null | undefined): string {
  // Duplicates are removed and the rest sorted as numbers, so [2, 1, 2] and ['1', 2] both become
  // 1,2.
  const sports = [...new Set(countedSports(setting))].sort((a, b) => a - b);
  const { metric, group } = periodicChoice(setting);
  const { fitness_type, zone_type } = setting ?? {};
  // Missing values get the same defaults as usualChoices, so a time_in_zone chart without a
  // setting equals one set to time_in_zone_hr.
  const shown = new Map<string, unknown>([
    ['periodic_chart', `${metric} ${group}`],
    ['fitness_summery_report', fitness_type ?? 'total_time'],
    ['fitness_summery_chart', fitness_type ?? 'total_time'],
    ['time_in_zone', zone_type ?? 'time_in_zone_hr'],
  ]).get(type);
  // A type outside the map ends in the word undefined on both sides, so the sports alone decide
  // whether two such charts match.
  return `${sports} ${shown}`;
}

/** Whether two charts of a type would show the same. */
export const libraryVariantMatches = (
  type: string,
  a: ChartSetting | null | undefined,
  b: ChartSetting | null | undefined,
): boolean => variantOf(type, a) === variantOf(type, b);
