/*
 * Shows the threshold power proposed from a workout and applies it on request. Applying works out
 * the offer again instead of taking a figure from the client, sets it for the workout's owner,
 * records it and adds a notice.
 */
import { appliedThresholds, ftpRecommendation } from '../data/ftpOffers.ts';
import { Problem } from '../http/problem.ts';
import { type App, ok, workoutOf } from '../http/session.ts';
import { addNotice } from './notices.ts';

export function ftpOfferRoutes(app: App) {
  const path = '/api/v1/mobile/workout';

  app.get(`${path}/:id{[0-9]+}/ftp-recommendation`, (c) =>
    ok(c, ftpRecommendation(c.var.store, workoutOf(c, c.req.param('id')))),
  );

  app.post(`${path}/:id{[0-9]+}/ftp-recommendation/apply`, (c) => {
    const workout = workoutOf(c, c.req.param('id'), 'edit_zones');
    const offer = ftpRecommendation(c.var.store, workout);
    const person = c.var.store.people.get(workout.user_id);
    // An offer that is not ready, or proposes null or 0, changes nothing.
    if (!person || offer.status !== 'ready' || !offer.proposed_ftp_watts) {
      throw new Problem(422, 'پیشنهادی برای اعمال وجود ندارد.');
    }
    c.var.store.setThresholds(person, { ftp: offer.proposed_ftp_watts });
    // Keeps the old and new figures as a pair. The offer was computed before the threshold
    // changed, so it still holds the old one.
    appliedThresholds(c.var.store).set(workout.id, [
      offer.current_ftp_watts,
      offer.proposed_ftp_watts,
    ]);
    addNotice(c.var.store, {
      to: workout.user_id,
      about: workout.user_id,
      type: 'Workout',
      item: workout.id,
      description: 'ftp_applied',
    });
    return ok(c, ftpRecommendation(c.var.store, workout));
  });
}
