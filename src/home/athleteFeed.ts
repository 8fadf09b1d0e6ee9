import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import { getHttpStatus } from '#/backend/http/errors';
import { getNotification } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { phoneDay } from '#/locale/serverDay';
import { createHomeFeed, type HomeFeed } from './homeFeed';
import {
  type HomeSnapshot,
  isSameHome,
  readHomeSnapshot,
  serversToday,
  withOwnDay,
} from './snapshot';

/** What the phone has kept of a home and, where the server was on another day, of the phone's. */
function keptHome(athleteId: Id, subject: Id | undefined): HomeSnapshot | undefined {
  const home = readHomeSnapshot(ApiService.keptAthleteHome(subject));
  const today = phoneDay();
  if (!home || home.day === today) return home;
  const [entry] = answerList(ApiService.keptCalendar(athleteId, `${today}:${today}`));
  return withOwnDay(home, entry, today);
}

/** An athlete's home: the signed-in user's own, or that of an athlete whom a coach looks at. */
export function createAthleteFeed(athleteId: Id, isOwn = false): HomeFeed<HomeSnapshot> {
  const subject = isOwn ? undefined : athleteId;
  const feed: HomeFeed<HomeSnapshot> = createHomeFeed<HomeSnapshot>({
    kept: keptHome(athleteId, subject),
    isSame: isSameHome,
    async read(renews, keepPart) {
      if (isOwn) void getNotification(dispatch, false, 1, true);
      const today = phoneDay();
      const isOfToday = () => feed.getState().value?.day === today;
      // A copy may be seconds old and still be of yesterday.
      const force = renews || !isOfToday();
      const readDay = () => ApiService.getCalenderEvents(athleteId, today, today, { force });
      // Both at a time: on a slow line the home would come twice as late.
      const ownDay = serversToday() === today ? undefined : readDay();
      ownDay?.catch(() => undefined);
      const answer = await ApiService.getAthleteHome(subject, { force, standIn: false });
      const home = readHomeSnapshot(answer);
      if (!home || home.day === today) return home;
      try {
        return withOwnDay(home, answerList(await (ownDay ?? readDay()))[0], today);
      } catch (error) {
        // Who may see the home but not the calendar has the server's day.
        if (getHttpStatus(error) === 403) return home;
        if (!isOfToday()) keepPart(home);
        throw error;
      }
    },
  });
  return feed;
}
