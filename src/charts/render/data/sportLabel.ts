import { sportNameDisplayLabel } from '#/backend/catalogues/sports';
import { localSportName } from '#/workout-model/days/workoutItem';

/** A ring's sport, which may be a sport of the server or a type of workout. */
export const sportLabel = (name: string): string => localSportName(sportNameDisplayLabel(name));
