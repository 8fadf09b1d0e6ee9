/*
 * Names the two sides of a comparison for its legends. Both labels come from the same steps: the
 * translated fallback for an empty side, then title and day, then the segment or the athlete's
 * name where that tells the sides apart better.
 */
import { sameId } from '#/backend/store/ids';
import type { Athlete } from '#/backend/types';
import { compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import type { ComparisonSession, ComparisonWorkoutSummary } from './session';

type Roster = readonly Pick<Athlete, 'id' | 'full_name'>[];

const TEXTS = {
  A: { workout: 'native.n5290cfd05614', segment: 'native.nd1d70b0d3ddc' },
  B: { workout: 'native.n572a7e21aa9c', segment: 'native.ne19fdee221f9' },
} as const;

function titleAndDate({ title, workout_day }: ComparisonWorkoutSummary, fallback: string): string {
  // A title of nothing but blanks counts as missing.
  const name = title.trim() || fallback;
  return workout_day ? `${name} (${compactDayText(workout_day)})` : name;
}

/** What a side is called in legends: by its athlete, where two are compared. */
function resolveComparisonSeriesLabel(
  side: 'A' | 'B',
  { mode, workoutA, workoutB }: ComparisonSession,
  roster: Roster,
): string {
  const texts = TEXTS[side];
  const fallback = t(texts.workout);
  const workout = side === 'A' ? workoutA : workoutB;
  if (!workout) return fallback;
  const named = titleAndDate(workout, fallback);
  // Decided before the athletes are looked at: the segment's name is what sets the two sides apart
  // here.
  if (mode === 'one-workout-segments') return `${named} — ${t(texts.segment)}`;
  const [one, other] = [workoutA?.userId, workoutB?.userId];
  // An athlete's name helps only if both are known and differ; otherwise both sides could carry
  // the same one.
  if (!one || !other || one === other) return named;
  const owner = roster.find(({ id }) => sameId(id, workout.userId));
  // An athlete who is not in the roster, or has a blank name, leaves the title and day.
  return owner?.full_name?.trim() || named;
}

export const resolveComparisonSeriesLabels = (session: ComparisonSession, roster: Roster) => ({
  labelA: resolveComparisonSeriesLabel('A', session, roster),
  labelB: resolveComparisonSeriesLabel('B', session, roster),
});
