import type { ChartSetting } from '#/backend/types';
import { WORKOUT_GROUP_BY_OPTIONS } from '#/charts/render/kit/days';
import { searchKey } from '#/locale/searchKey';
import { textFor } from '#/locale/translate';
import { countedSports, periodicChoice } from '../definitions';
import { type LibraryChartOption, OPTIONAL_PERFORMANCE_INSIGHTS } from '../layout/items';
import type { ThumbnailKind } from './thumbnails';

/** The headings of the library, in their order. */
export const LIBRARY_GROUPS = ['load', 'performance', 'volume', 'zones', 'other'] as const;

type LibraryGroup = (typeof LIBRARY_GROUPS)[number];

export const LIBRARY_TYPES = new Map<string, readonly [LibraryGroup, ThumbnailKind]>([
  ['pmc_report', ['load', 'pmc']],
  ['annual_monitoring', ['load', 'annual']],
  ['readiness_trend', ['load', 'readiness']],
  ['readiness', ['load', 'readiness']],
  ['power_duration', ['performance', 'curve']],
  ['power_profile', ['performance', 'powerProfile']],
  ['running_profile', ['performance', 'runningLine']],
  ['estimated_ftp', ['performance', 'ftp']],
  ['durability', ['performance', 'durability']],
  ['w_prime', ['performance', 'reserve']],
  ['peak_trends', ['performance', 'peaks']],
  ['periodic_chart', ['volume', 'bars']],
  ['fitness_summery_report', ['volume', 'donut']],
  ['fitness_summery_chart', ['volume', 'donut']],
  ['nutrition_chart', ['volume', 'bars']],
  ['time_in_zone', ['zones', 'zones']],
  ['metrics_chart', ['other', 'metrics']],
]);

/** What the library offers: a chart from a template, or an analysis card. */
export interface LibraryEntry {
  type: string;
  /** The template; analysis cards have none. */
  id?: number;
  title: string;
  description: string;
  group: LibraryGroup;
}

function libraryEntry(type: string, option?: LibraryChartOption): LibraryEntry {
  const known = LIBRARY_TYPES.get(type);
  const text = (part: string) => textFor(`charts.library.types.${type}.${part}`);
  return {
    type,
    id: option?.id,
    title: known ? text('title') : option?.name || type,
    description: known ? text('description') : '',
    group: known?.[0] ?? 'other',
  };
}

/** One entry a type. */
export function libraryCatalogue(available: readonly LibraryChartOption[]): LibraryEntry[] {
  const entries = new Map<string, LibraryEntry>();
  for (const option of available) {
    entries.set(option.chart_type, libraryEntry(option.chart_type, option));
  }
  for (const type of OPTIONAL_PERFORMANCE_INSIGHTS) entries.set(type, libraryEntry(type));
  return [...entries.values()];
}

export const isFound = (search: string, ...texts: string[]): boolean =>
  texts.some((text) => searchKey(text).includes(searchKey(search)));

/** One thing to choose about a chart before it is added. */
interface VariantChoice {
  name: 'metric' | 'group' | 'sport';
  values: readonly (string | number)[];
  /** Chosen at first. */
  usual: string | number;
  /** With a value behind it, the key of that value's label. */
  labels: string;
}

export type Picked = Partial<Record<VariantChoice['name'], string | number>>;

const SPORT: VariantChoice = {
  name: 'sport',
  values: [0, 2, 1],
  usual: 0,
  labels: 'charts.library.sports',
};

const METRICS = { name: 'metric', labels: 'charts.library.metrics' } as const;

const SUMMARY: readonly VariantChoice[] = [
  {
    ...METRICS,
    values: ['distance', 'total_time', 'tss_actual', 'calories'],
    usual: 'total_time',
  },
  SPORT,
];

/** The charts that come in several kinds. */
const VARIANTS = new Map<string, readonly VariantChoice[]>([
  [
    'periodic_chart',
    [
      {
        ...METRICS,
        values: ['total_ascent', 'work', 'calories', 'if_actual', 'total_descent'],
        usual: 'calories',
      },
      {
        name: 'group',
        values: WORKOUT_GROUP_BY_OPTIONS,
        usual: 'week',
        labels: 'charts.pmcSettings.groupBy',
      },
      SPORT,
    ],
  ],
  ['fitness_summery_report', SUMMARY],
  ['fitness_summery_chart', SUMMARY],
  [
    'time_in_zone',
    [
      SPORT,
      {
        name: 'metric',
        values: ['time_in_zone_hr', 'time_in_zone_pw', 'time_in_zone_sd', 'time_in_zone_cd'],
        usual: 'time_in_zone_hr',
        labels: 'charts.library.zones',
      },
    ],
  ],
]);

export const variantChoices = (type: string): readonly VariantChoice[] => VARIANTS.get(type) ?? [];

export const usualChoices = (type: string): Picked =>
  Object.fromEntries(variantChoices(type).map(({ name, usual }) => [name, usual]));

/** What a new chart is created with; nothing for those of one kind only. */
export function pickedSetting(type: string, picked: Picked): ChartSetting | undefined {
  const { metric, group, sport } = picked;
  if (variantChoices(type).length === 0) return undefined;
  const workout_types = [sport];
  if (type === 'time_in_zone') return { zone_type: metric, workout_types };
  if (type !== 'periodic_chart') return { fitness_type: metric, workout_types };
  const summary = { workout_summery_types: metric, group_by: group, show_workout_summery: true };
  return { workout_types, workout_summery: summary };
}

/** Names what a chart shows, of which sports. */
function variantOf(type: string, setting: ChartSetting | null | undefined): string {
  const sports = [...new Set(countedSports(setting))].sort((a, b) => a - b);
  const { metric, group } = periodicChoice(setting);
  const { fitness_type, zone_type } = setting ?? {};
  const shown = new Map<string, unknown>([
    ['periodic_chart', `${metric} ${group}`],
    ['fitness_summery_report', fitness_type ?? 'total_time'],
    ['fitness_summery_chart', fitness_type ?? 'total_time'],
    ['time_in_zone', zone_type ?? 'time_in_zone_hr'],
  ]).get(type);
  return `${sports} ${shown}`;
}

/** Whether two charts of a type would show the same. */
export const libraryVariantMatches = (
  type: string,
  a: ChartSetting | null | undefined,
  b: ChartSetting | null | undefined,
): boolean => variantOf(type, a) === variantOf(type, b);
