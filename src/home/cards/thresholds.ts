import { listIn } from '#/backend/api/readers';
import type { Id, Numeric, ZoneSettings } from '#/backend/types';
import { serverDay } from '#/locale/serverDay';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';

type Maybe<Value> = Value | null | undefined;

/** An effort of half an hour is what a threshold pace can be told from. */
const EFFORT_SECONDS = 1800;

interface RunningEffort {
  duration_sec?: Maybe<Numeric>;
  pace_sec_per_km?: Maybe<Numeric>;
  distance_m?: Maybe<Numeric>;
  quality_score?: Maybe<Numeric>;
  confidence?: Maybe<Numeric>;
  activity_id?: Maybe<Id>;
  activity_date?: Maybe<string>;
  grade_avg?: unknown;
  quality_flags?: unknown;
}

/** What is read here of the server's running profile. */
export interface RunningEfforts {
  status?: Maybe<string>;
  processing?: Maybe<{ ready?: Maybe<Numeric> }>;
  profile?: Maybe<{ duration_sec?: Maybe<Numeric>; observed?: Maybe<RunningEffort> }[]>;
}

export interface RunningThresholdEstimate {
  secondsPerKm: number;
  activityId: number;
  date: string;
}

const UNFIT = /spike|invalid|excluded|downhill|low_quality|gap/i;

const isFlat = (grade: unknown): boolean =>
  grade == null || (typeof grade === 'number' && Math.abs(grade) <= 3);

function readEffort(effort: RunningEffort): RunningThresholdEstimate | undefined {
  const pace = positiveNumber(effort.pace_sec_per_km);
  const distance = positiveNumber(effort.distance_m);
  const activityId = positiveNumber(effort.activity_id);
  const date = serverDay(effort.activity_date);
  if (pace === null || distance === null || activityId === null || !date) return undefined;
  const paceOfDistance = (1000 * EFFORT_SECONDS) / distance;
  const isSound =
    Math.abs(paceOfDistance - pace) / pace <= 0.05 &&
    (serverNumber(effort.quality_score) ?? 0) >= 0.7 &&
    (serverNumber(effort.confidence) ?? 0) >= 0.5 &&
    isFlat(effort.grade_avg) &&
    !listIn(effort.quality_flags)?.some((flag) => UNFIT.test(String(flag)));
  return isSound ? { secondsPerKm: pace, activityId, date } : undefined;
}

/** The threshold pace that the best half hour of running speaks for. */
export function estimateRunningThresholdPace(
  running: Maybe<RunningEfforts>,
): RunningThresholdEstimate | null {
  if (running?.status !== 'ready') return null;
  let best: RunningThresholdEstimate | null = null;
  for (const { duration_sec, observed } of running.profile ?? []) {
    if (Number(duration_sec) !== EFFORT_SECONDS) continue;
    if (Number(observed?.duration_sec) !== EFFORT_SECONDS) continue;
    const effort = observed && readEffort(observed);
    if (effort && (!best || effort.secondsPerKm < best.secondsPerKm)) best = effort;
  }
  return best;
}

export interface ReadinessThresholdValues {
  ftp: number | null;
  lthr: number | null;
  /** In seconds for a kilometre. */
  pace: number | null;
}

/** A pace of the zones may be anybody's guess: it counts for those who do run. */
const hasRun = ({ status, processing, profile }: RunningEfforts): boolean =>
  status === 'ready' &&
  (positiveNumber(processing?.ready) !== null ||
    profile?.some(({ observed }) => positiveNumber(observed?.pace_sec_per_km) !== null) === true);

export function readinessThresholds(
  zones: Maybe<ZoneSettings>,
  running: Maybe<RunningEfforts>,
): ReadinessThresholdValues {
  const zonePace = running && hasRun(running) ? zones?.speed_zones?.pace_seconds_per_km : null;
  return {
    ftp: positiveNumber(zones?.ftp) ?? positiveNumber(zones?.power_zones?.threshold),
    lthr: positiveNumber(zones?.lt_hr),
    pace: estimateRunningThresholdPace(running)?.secondsPerKm ?? positiveNumber(zonePace),
  };
}
