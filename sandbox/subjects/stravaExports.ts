import type { Workout } from '../data/workouts.ts';
import { type App, type Call, ok, workoutOf } from '../http/session.ts';

/** What is told of an export that was asked for, one after the other with each question. */
const WAY = ['pending', 'processing', 'completed'];

/** How the latest workouts of everybody stand, from the second one on. */
const TROUBLES = [
  { status: 'failed', error_code: null },
  { status: 'uncertain', error_code: null },
  { status: 'completed', error_code: 'activity_removed' },
  { status: 'failed', error_code: 'reconnect' },
];

function troubleOf(c: Call, { id, user_id }: Workout) {
  const done = c.var.store.workoutsOf(user_id).filter(({ recording }) => recording);
  return TROUBLES[done.reverse().findIndex((each) => each.id === id) - 1];
}

export function stravaExportRoutes(app: App, path: string) {
  /** How often the way of each export has been asked for. */
  const asked = (c: Call) => c.var.store.part('strava exports', () => new Map<number, number>());

  const answer = (c: Call, workout: Workout) => {
    const linked = c.var.user.connected_apps.strava === true;
    const steps = asked(c).get(workout.id);
    if (!linked || !workout.recording) {
      return ok(c, {
        status: 'disconnected',
        error_code: null,
        activity_id: null,
        can_send: false,
      });
    }
    if (steps === undefined) {
      const trouble = troubleOf(c, workout);
      const state = trouble ?? { status: 'ready', error_code: null };
      const can_send = !trouble || trouble.status === 'uncertain';
      return ok(c, { ...state, activity_id: null, can_send });
    }
    const status = WAY[Math.min(steps, WAY.length - 1)];
    const activity_id = status === 'completed' ? 9_000_000 + workout.id : null;
    return ok(c, { status, error_code: null, activity_id, can_send: false });
  };

  app.get(path, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    const steps = asked(c).get(workout.id);
    if (steps !== undefined) asked(c).set(workout.id, steps + 1);
    return answer(c, workout);
  });

  app.post(path, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    const steps = asked(c).get(workout.id);
    // Asked for again while it is under way, nothing is sent twice.
    if (steps === undefined) asked(c).set(workout.id, 0);
    return answer(c, workout);
  });
}
