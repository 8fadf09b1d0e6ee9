import { ApiService } from '#/backend/api/apiService';
import { getNotification } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { createHomeFeed } from './homeFeed';
import { type HomeSnapshot, isSameHome, readHomeSnapshot } from './snapshot';

/** The home of an athlete whom a coach looks at; without one, that of the signed-in user. */
export const createAthleteFeed = (athleteId?: Id) =>
  createHomeFeed<HomeSnapshot>({
    kept: readHomeSnapshot(ApiService.keptAthleteHome(athleteId)),
    isSame: isSameHome,
    isCopy: (home) => home?.isCopy === true,
    async read(force) {
      if (athleteId === undefined) void getNotification(dispatch, false, 1, true);
      return readHomeSnapshot(await ApiService.getAthleteHome(athleteId, { force }));
    },
  });
