/*
 * Reports whether the power of a ride is in doubt and takes requests to have it reviewed. At most
 * one ride per user is doubted, picked by its place in the list, and the ids of requested reviews
 * are kept in a set in the store. The version in each answer follows from that set, which lets
 * requestReview notice an outdated request.
 */
import type { Store } from '../data/store.ts';
import type { Workout } from '../data/workouts.ts';
import { requiredNumber, requiredText } from '../http/fields.ts';
import { demand, Problem } from '../http/problem.ts';
import { type App, bodyOf, ok, workoutOf } from '../http/session.ts';

/** The ride of about two weeks ago whose power nobody believes yet. */
const PLACE_FROM_END = -8;

export const isDoubted = (store: Store, { id, user_id }: Workout): boolean =>
  id ===
  store.derived(user_id, 'doubted ride', () => {
    // Only recorded rides with an average power count. Of ten such rides the one at index 2 is
    // chosen; with fewer than eight, at() gives undefined and no ride is doubted.
    const rides = store.workoutsOf(user_id).filter((each) => each.recording && each.power_average);
    return rides.at(PLACE_FROM_END)?.id;
  });

const requests = (store: Store) => store.part('power reviews', () => new Set<number>());

function powerQuality(store: Store, workout: Workout) {
  const quarantined = isDoubted(store, workout);
  const requested = requests(store).has(workout.id);
  // No counter is stored: the version is 1 until a review is requested and 2 from then on.
  return {
    quarantined,
    restoration_pending: false,
    reason: quarantined ? 'power_duration_review' : null,
    review_requested: requested,
    version: requested ? 2 : 1,
  };
}

function requestReview(store: Store, workout: Workout, version: number) {
  // The version must be compared before the id is added. If two clients both hold version 1, the
  // first succeeds and the second gets 409; a repeat with version 2 passes and leaves the set
  // unchanged.
  if (version !== powerQuality(store, workout).version) {
    throw new Problem(409, 'این مورد در این فاصله تغییر کرده است.');
  }
  requests(store).add(workout.id);
  return powerQuality(store, workout);
}

export function powerQualityRoutes(app: App) {
  const path = '/api/v1/mobile/workout';

  app.get(`${path}/:id{[0-9]+}/power-quality`, (c) =>
    ok(c, powerQuality(c.var.store, workoutOf(c, c.req.param('id')))),
  );

  app.post(`${path}/:id{[0-9]+}/power-quality/review-request`, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    const fields = bodyOf(c);
    demand({ note: requiredText(fields, 'note').length >= 3 || 'توضیح خیلی کوتاه است.' });
    return ok(c, requestReview(c.var.store, workout, requiredNumber(fields, 'version')));
  });
}
