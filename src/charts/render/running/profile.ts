import { isRecord } from '#/backend/api/readers';
import type { Id, Numeric } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { textFor } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { paceFromKmh } from '#/workout-model/pace';

type Maybe<Value> = Value | null | undefined;

export interface RunningEffort {
  /** The workout's id. */
  activity_id: number;
  activity_date?: string;
  speed_kmh?: Maybe<Numeric>;
  confidence?: string | number;
  /** Where the effort lies in the workout. */
  start_offset_sec?: number;
  end_offset_sec?: number;
}

export interface CompetitionReference {
  key: string;
  edition?: string;
  basis?: string;
  status?: string;
  /** Percent of the world reference. */
  reference_score?: Maybe<Numeric>;
  reference_pace_sec_per_km?: Maybe<Numeric>;
  meets_reference?: boolean;
  gap_percentage_points?: Maybe<Numeric>;
  source_url?: Maybe<string>;
}

interface Percentile {
  percentile?: Maybe<Numeric>;
  effort?: Maybe<RunningEffort>;
}

export interface WorldScore {
  /** Percent of the speed of the world reference. */
  score?: Maybe<Numeric>;
  effort?: Maybe<RunningEffort>;
  above_reference?: boolean;
  rolling_start?: boolean;
  competition_references?: Maybe<CompetitionReference[]>;
}

export interface RunningProfilePoint {
  duration_sec: number;
  observed?: Maybe<RunningEffort>;
  all_time?: Maybe<RunningEffort>;
  benchmark?: Maybe<Percentile>;
  all_time_benchmark?: Maybe<Percentile>;
  world_benchmark?: Maybe<WorldScore>;
  all_time_world_benchmark?: Maybe<WorldScore>;
  change_percent?: Maybe<Numeric>;
}

export interface DomainSummary {
  domain_scores?: Maybe<Record<string, Maybe<Numeric>>>;
  /** From 0 to 1. */
  domain_coverage?: Maybe<Record<string, Maybe<Numeric>>>;
  strength?: Maybe<string>;
  opportunity?: Maybe<string>;
  phenotype?: Maybe<string>;
}

export interface RunningProfile extends DomainSummary {
  athlete_id: Id;
  start_date: string;
  end_date: string;
  status?: string;
  profile: RunningProfilePoint[];
  processing: { pending?: number };
  benchmark: { status?: string; minimum_population?: number };
  world_benchmark?: Maybe<DomainSummary & { status?: string; source_url?: Maybe<string> }>;
}

/** What an effort is measured by. */
export const RUNNING_PROFILE_VIEWS = ['world', 'benchmark', 'speed', 'pace'] as const;
export type RunningProfileView = (typeof RUNNING_PROFILE_VIEWS)[number];

/** An empty record arrives as an empty list. */
export const isRunningProfile = (value: unknown): value is RunningProfile =>
  isRecord(value) &&
  Array.isArray(value.profile) &&
  Array.isArray(value.classes) &&
  serverNumber(value.athlete_id) !== null &&
  [value.processing, value.domain_scores, value.domain_coverage, value.benchmark].every(
    (part) => typeof part === 'object' && part !== null,
  );

/** The app's word for what the server names; what it has none for keeps the server's. */
export function profileWord(group: string, name: Maybe<string>): string {
  if (!name) return MISSING;
  const key = `charts.runningProfile.${group}.${name}`;
  const text = textFor(key);
  return text === key ? name.replaceAll('_', ' ') : text;
}

export const oneDecimal = (value: Maybe<Numeric>): string =>
  serverNumber(value)?.toFixed(1) ?? MISSING;

/** How a point is rated in a view, in the chosen range or ever; the rating names its effort. */
function ratingOf(point: RunningProfilePoint, view: RunningProfileView, history: boolean) {
  if (view === 'world') {
    const world = history ? point.all_time_world_benchmark : point.world_benchmark;
    return { value: world?.score, effort: world?.effort };
  }
  if (view === 'benchmark') {
    const community = history ? point.all_time_benchmark : point.benchmark;
    return { value: community?.percentile, effort: community?.effort };
  }
  const effort = history ? point.all_time : point.observed;
  return { value: effort?.speed_kmh, effort };
}

/** The height in the plot: paces are drawn as speeds, so that faster is higher. */
export function runningPlotValue(
  point: RunningProfilePoint,
  view: RunningProfileView,
  history = false,
): number | undefined {
  const { value } = ratingOf(point, view, history);
  return serverNumber(value) ?? undefined;
}

export function formatRunningProfileValue(
  point: RunningProfilePoint,
  view: RunningProfileView,
  history = false,
): string {
  const value = runningPlotValue(point, view, history);
  return view === 'pace' ? paceFromKmh(value) : oneDecimal(value);
}

export const runningEffortForView = (
  point: RunningProfilePoint,
  view: RunningProfileView,
  history = false,
): RunningEffort | undefined => ratingOf(point, view, history).effort ?? undefined;

export const durationLabel = (seconds: number): string =>
  seconds < 60 ? `${seconds}s` : `${Number((seconds / 60).toFixed(1))}m`;
