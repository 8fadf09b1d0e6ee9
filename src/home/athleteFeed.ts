import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import { getHttpStatus } from '#/backend/http/errors';
import { getNotification } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { phoneDay } from '#/locale/serverDay';
import { createHomeFeed, type HomeFeed } from './homeFeed';
import { type HomeSnapshot, isSameHome, readHomeSnapshot, withOwnDay } from './snapshot';

/** What the phone has kept of a home and, where the server was on another day, of the phone's. */
function keptHome(athleteId: Id, subject: Id | undefined): HomeSnapshot | undefined {
  const home = readHomeSnapshot(ApiService.keptAthleteHome(subject));
  const today = phoneDay();
  if (!home || home.day === today) return home;
  const [entry] = answerList(ApiService.keptCalendar(athleteId, `${today}:${today}`));
  return withOwnDay(home, entry, today);
}

/** The home of the phone's day, also while the server is on the day before or after. */
async function onPhoneDay(
  home: HomeSnapshot | undefined,
  athleteId: Id,
  force: boolean,
): Promise<HomeSnapshot | undefined> {
  const today = phoneDay();
  if (!home || home.day === today) return home;
  try {
    const answer = await ApiService.getCalenderEvents(athleteId, today, today, { force });
    return withOwnDay(home, answerList(answer)[0], today);
  } catch (error) {
    // Who may see the home but not the calendar has the server's day.
    if (getHttpStatus(error) === 403) return home;
    throw error;
  }
}

/** An athlete's home: the signed-in user's own, or that of an athlete whom a coach looks at. */
export function createAthleteFeed(athleteId: Id, isOwn = false): HomeFeed<HomeSnapshot> {
  const subject = isOwn ? undefined : athleteId;
  const feed: HomeFeed<HomeSnapshot> = createHomeFeed<HomeSnapshot>({
    kept: keptHome(athleteId, subject),
    isSame: isSameHome,
    async read(renews) {
      if (isOwn) void getNotification(dispatch, false, 1, true);
      // A copy may be seconds old and still be of yesterday.
      const force = renews || feed.getState().value?.day !== phoneDay();
      const answer = await ApiService.getAthleteHome(subject, { force, standIn: false });
      return onPhoneDay(readHomeSnapshot(answer), athleteId, force);
    },
  });
  return feed;
}
