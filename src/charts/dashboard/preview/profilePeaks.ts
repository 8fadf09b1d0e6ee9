/*
 * Finds out which peaks a profile should preview and loads them. The sport, taken from the profile
 * or else from the workouts, gives the metric, and today with the locale gives the two ranges. The
 * loader then asks for both ranges at once and sorts the outcome into a refusal, a full failure, a
 * partial answer or a whole one.
 */
import { recordsOf } from '#/backend/api/readers';
import { getHttpStatus } from '#/backend/http/errors';
import type { AthleteHomeSnapshot, Id, WorkoutRecord } from '#/backend/types';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { languages } from '#/locale/languages';
import { addDays, type ServerDay, weekdayOfDay } from '#/locale/serverDay';
import type { LocaleCode } from '#/locale/translate';
import { resolveCheckinSport } from '#/workout-model/sports/checkinSport';
import { RIDE_FILE, RUN_FILE } from '#/workout-model/sports/sportIds';
import { readPeakCurve } from '../curve/peakAnswers';
import { type CurveMetric, METRIC_PEAKS } from '../curve/peakTypes';

type ProfileSport = 'running' | 'cycling' | 'other';

/**
 * There is no flag for upper case, so names must be in lower case before the test. A bare "run"
 * counts only as the whole name.
 */
const RUNNING = /running|trail.?run|^run$|دویدن|دو.?میدانی/;
const CYCLING = /cycl|bik|دوچرخه/;

function workoutSport({ fit_sport, workout_type }: WorkoutRecord): ProfileSport {
  const name = (workout_type?.english_name || workout_type?.name || '').toLowerCase();
  // Running is tested first and wins where number and name disagree: a ride's number with a
  // running name counts as running.
  if (Number(fit_sport) === RUN_FILE || RUNNING.test(name)) return 'running';
  return Number(fit_sport) === RIDE_FILE || CYCLING.test(name) ? 'cycling' : 'other';
}

/** The sport of the profile; who has none, or several, is known by the latest workouts. */
export function profilePeakSport(
  athlete: unknown,
  home: AthleteHomeSnapshot | null | undefined,
): ProfileSport {
  // The athlete's own record goes before the home data.
  const sport = resolveCheckinSport(athlete) ?? resolveCheckinSport(home);
  if (sport === 'running' || sport === 'cycling') return sport;
  // Only a missing sport or multisport goes on to the workouts; any other named sport is settled
  // here.
  if (sport && sport !== 'multisport') return 'other';
  const sports = recordsOf(home?.workouts).map(workoutSport);
  const count = (wanted: ProfileSport) => sports.filter((each) => each === wanted).length;
  // Three runs and one ride give 2, which means running. Equal counts, and so also no workouts at
  // all, give other.
  const lead = count('running') - count('cycling');
  if (lead === 0) return 'other';
  return lead > 0 ? 'running' : 'cycling';
}

export interface PeakComparison {
  /** This week until today. */
  current: CurveDateRange;
  /** The year before this week. */
  previous: CurveDateRange;
}

/** Weeks begin on Monday in English, else on Saturday. */
export function profilePeakComparison(today: ServerDay, locale: LocaleCode): PeakComparison {
  const { firstWeekday } = languages[locale];
  // Adding 7 keeps the remainder from going negative: weekday 0 with a first weekday of 1 goes 6
  // days back instead of one day ahead.
  const week = addDays(today, -((weekdayOfDay(today) - firstWeekday + 7) % 7));
  return {
    current: { start: week, end: today },
    previous: { start: addDays(week, -365), end: addDays(week, -1) },
  };
}

const METRICS: Record<ProfileSport, CurveMetric> = {
  running: 'pace',
  cycling: 'power',
  other: 'heart',
};

export const sportMetric = (sport: ProfileSport): CurveMetric => METRICS[sport];

export interface ProfilePeakPreview {
  metric: CurveMetric;
  currentCurve: PeakCurvePoint[];
  compareCurve: PeakCurvePoint[];
  /** One of the two is missing. */
  partialError: boolean;
}

/**
 * A failure without a status counts as 0 and so is no refusal.
 */
const isRefused = (failure: unknown): boolean => [401, 403].includes(getHttpStatus(failure) ?? 0);

/** Both curves of a metric, as far as they arrive; hearts beat also where no power is measured. */
export async function loadProfilePeakPreview(
  athleteId: Id,
  metric: CurveMetric,
  { current, previous }: PeakComparison,
  signal?: AbortSignal,
): Promise<ProfilePeakPreview> {
  const table = metric === 'pace' ? 'pace_by_distance_peak' : METRIC_PEAKS[metric];
  // Waiting for both to settle lets one curve survive the loss of the other. The answers keep the
  // order of the ranges, current first, and the unpacking below relies on it.
  const answers = await Promise.allSettled(
    [current, previous].map((range) => readPeakCurve(athleteId, range, table, signal)),
  );
  const failures = answers.flatMap((each) => (each.status === 'rejected' ? [each.reason] : []));
  // Checked before anything else, so that a refusal is never passed off as a partial answer.
  const refusal = failures.find(isRefused);
  if (refusal) throw refusal;
  if (failures.length === answers.length) throw failures[0];
  const [currentCurve = [], compareCurve = []] = answers.map((each) =>
    each.status === 'fulfilled' ? each.value : [],
  );
  // Only two successful answers can prove that there is no data.
  const empty = failures.length === 0 && currentCurve.length + compareCurve.length === 0;
  // The second round asks for the heart rate and can't get here again, so it happens at most once.
  if (metric === 'power' && empty) {
    return loadProfilePeakPreview(athleteId, 'heart', { current, previous }, signal);
  }
  return { metric, currentCurve, compareCurve, partialError: failures.length > 0 };
}
