import { ApiService } from '#/backend/api/apiService';
import { getNotification } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { phoneDay } from '#/locale/serverDay';
import { createHomeFeed, type HomeFeed } from './homeFeed';
import { type HomeSnapshot, isSameHome, readHomeSnapshot } from './snapshot';

/** The home of an athlete whom a coach looks at; without one, that of the signed-in user. */
export function createAthleteFeed(athleteId?: Id): HomeFeed<HomeSnapshot> {
  const feed: HomeFeed<HomeSnapshot> = createHomeFeed<HomeSnapshot>({
    kept: readHomeSnapshot(ApiService.keptAthleteHome(athleteId)),
    isSame: isSameHome,
    async read(renews) {
      if (athleteId === undefined) void getNotification(dispatch, false, 1, true);
      // A copy may be seconds old and still be of yesterday.
      const force = renews || feed.getState().value?.readOn !== phoneDay();
      return readHomeSnapshot(
        await ApiService.getAthleteHome(athleteId, { force, standIn: false }),
      );
    },
  });
  return feed;
}
