/*
 * Works out whether a workout supports a higher FTP, and reports one already applied with the
 * values kept in the store.
 */
import { notFound } from '../http/problem.ts';
import type { Store } from './store.ts';
import type { Workout } from './workouts.ts';

/** The FTP before and after, by the workout that suggested it. */
export const appliedThresholds = (store: Store) =>
  store.part('applied thresholds', () => new Map<number, [before: number, after: number]>());

/** The threshold that the hardest twenty minutes of a workout speak for. */
export function ftpRecommendation(store: Store, workout: Workout) {
  const person = store.people.get(workout.user_id);
  if (!person) throw notFound();
  const current = store.thresholdsOn(person, store.today).ftp;
  // An applied suggestion is answered from what was kept, before the recording is looked at.
  const [before, after] = appliedThresholds(store).get(workout.id) ?? [];
  if (before !== undefined) {
    return {
      status: 'applied',
      current_ftp_watts: current,
      previous_ftp_watts: before,
      proposed_ftp_watts: after ?? null,
    };
  }
  const best = workout.recording?.track.best('power', 1200);
  // Takes 95 percent of the best 1200 seconds: 260 watts propose 247, which is ready only if the
  // current FTP is lower. Without a recording or power it is 0.
  const watts = best && workout.recording ? best.value * workout.recording.scale.power * 0.95 : 0;
  const proposed = Math.round(watts);
  const ready = proposed > current;
  return {
    status: ready ? 'ready' : 'not_available',
    current_ftp_watts: current,
    previous_ftp_watts: null,
    proposed_ftp_watts: ready ? proposed : null,
  };
}
