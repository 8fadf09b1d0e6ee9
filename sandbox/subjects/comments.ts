/*
 * Creates comments on workouts, through a pair of routes and through a helper for other code that
 * saves a workout form. All of them change the comments held by the stored workout itself, so a
 * change is visible to the next reader without a separate save. Comment type 1 marks the planner's
 * note, which the form replaces; other types are left alone there.
 */
import { clockText } from '../data/days.ts';
import type { Workout } from '../data/workouts.ts';
import { list, number, record, requiredNumber, requiredText, text } from '../http/fields.ts';
import { type App, bodyOf, type Call, done, ok, workoutOf } from '../http/session.ts';

const nowText = (c: Call) => {
  const now = new Date();
  // At 01:02:03 this is 3600 + 120 + 3 = 3723. Only the time of day comes from the clock; the date
  // is the store's own.
  const seconds = now.getHours() * 3600 + now.getMinutes() * 60 + now.getSeconds();
  return clockText(c.var.store.today, seconds);
};

/** The planner's own note travels with the form; comments of the discussion stay. */
export function keepNote(c: Call, workout: Workout, comments: unknown): void {
  const notes = list(comments).flatMap((each) => text(record(each).description) ?? []);
  // The notes in the form replace the old ones entirely, so a form without notes removes them.
  workout.comments = [
    ...notes.map((description) => comment(c, workout, 1, description)),
    ...workout.comments.filter((each) => each.comment_type !== 1),
  ];
}

const comment = (c: Call, workout: Workout, type: number, description: string) => ({
  id: c.var.store.newId(),
  workout_id: workout.id,
  user_id: c.var.user.id,
  comment_type: type,
  description,
  created_at: nowText(c),
});

export function commentRoutes(app: App) {
  const path = '/api/v1/mobile/workout';

  app.post(`${path}/add-comment`, (c) => {
    const fields = bodyOf(c);
    const workout = workoutOf(c, requiredNumber(fields, 'workout_id'));
    // Type 2 is the default, so a comment posted without a type outlives the next keepNote.
    const added = comment(
      c,
      workout,
      number(fields.comment_type) ?? 2,
      requiredText(fields, 'description'),
    );
    workout.comments.push(added);
    return ok(c, { comment: added });
  });

  app.delete(`${path}/comment/:id`, (c) => {
    const id = Number(c.req.param('id'));
    // The path names only the comment, so its workout has to be searched for.
    const workout = [...c.var.store.workouts.values()].find((each) =>
      each.comments.some((entry) => entry.id === id),
    );
    // Called for its check alone, and therefore before the removal.
    workoutOf(c, workout?.id);
    if (workout) workout.comments = workout.comments.filter((entry) => entry.id !== id);
    return done(c);
  });
}
