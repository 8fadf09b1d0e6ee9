import { sameId } from '#/backend/store/ids';
import { type RootState, useAppSelector } from '#/backend/store/store';
import type { Athlete, Id, User, WorkoutRecord } from '#/backend/types';
import { positiveNumber } from '#/workout-model/numbers';

export interface WorkoutPeople {
  viewer?: User | null;
  /** Whose workout it is. */
  ownerId?: number;
  isOwn: boolean;
  /** The owner as the viewer's lists know him; nothing for an athlete who isn't among them. */
  owner?: Athlete | User | null;
  /** The owner as the best source of his thresholds. */
  trained?: Partial<Athlete> | null;
}

/** Who looks at a workout, and whose it is. */
function workoutPeople(
  workout: WorkoutRecord | undefined,
  userId: Id | undefined,
  { Me, athlete, header }: Pick<RootState, 'Me' | 'athlete' | 'header'>,
): WorkoutPeople {
  const viewer = Me?.user;
  if (!workout) return { viewer, isOwn: false };
  const named = workout.user_id ?? workout.user?.id ?? userId ?? athlete?.id ?? viewer?.id;
  const ownerId = positiveNumber(named) ?? undefined;
  const isOwn = sameId(ownerId, viewer?.id);
  const owner = isOwn ? viewer : header?.athletes?.find(({ id }) => sameId(id, ownerId));
  const trained = sameId(ownerId, athlete?.id) ? athlete : (owner ?? workout.user);
  return { viewer, ownerId, isOwn, owner, trained };
}

/** `userId` is whose the opener says it is: not every record names its athlete. */
export function useWorkoutPeople(workout: WorkoutRecord | undefined, userId?: Id): WorkoutPeople {
  const Me = useAppSelector((state) => state.Me);
  const athlete = useAppSelector((state) => state.athlete);
  const header = useAppSelector((state) => state.header);
  return workoutPeople(workout, userId, { Me, athlete, header });
}
