/*
 * Joins the list of notices in the store with the marks of what was read here, and gives a screen
 * the data and actions it needs. `load` asks for the first page; `look` wraps it and compares the
 * requests before and after, on focus, on return to the app and on refresh. A single notice is
 * marked at once and unmarked on failure, while reading all sets its marks only after success.
 * Both remember the session they began in, so that an answer arriving after a sign-out changes
 * nothing for the next user.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { invalidateNotificationRequests } from '#/backend/store/actions';
import { getNotification } from '#/backend/store/loaders';
import { dispatch, getState, useAppSelector } from '#/backend/store/store';
import type { Id, NotificationItem, NotificationPage } from '#/backend/types';
import { createSender } from '#/shell/requests/createSender';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useAppReturn } from '#/shell/requests/useSignals';
import { serverNumber } from '#/workout-model/numbers';
import { isCoachUser } from '#/workout-model/role';
import { addReadMarks, markRead, removeReadMark, useReadMarks, wasUnread } from './readMarks';
import { newlyAnswered, readPeople } from './requests';
import { allNotices } from './rows';

export type Load = () => Promise<NotificationPage | undefined>;

async function markOneRead(isCoach: boolean, id: Id, load: Load): Promise<void> {
  const isSameSession = captureAuthSessionScope();
  // Marked before the server is asked, so the notice looks read without a wait. The catch below
  // has to undo this.
  addReadMarks([id]);
  try {
    await ApiService.markNotificationsAsRead(isCoach, [id]);
    await getNotification(dispatch, isCoach, 1, true);
  } catch (failure) {
    // In another or an ended session there is nothing to undo: the marks are emptied at sign-out.
    if (!isSameSession() || (await leaveEndedSession(failure))) return;
    removeReadMark(id);
    await load();
  }
}

/** Whether it worked, as far as anybody still wants to know. */
async function markAllRead(isCoach: boolean, shown: Id[], load: Load): Promise<boolean> {
  const isSameSession = captureAuthSessionScope();
  invalidateNotificationRequests();
  try {
    await createSender()({
      send: () => ApiService.readAllNotifications(isCoach),
      // What proves the arrival is a freshly loaded page with an unread count of 0, and only while
      // the session is still the same.
      hasArrived: async () => isSameSession() && serverNumber((await load())?.unread_count) === 0,
    });
  } catch (failure) {
    // True here means that no failure is to be shown, since readAll turns false into
    // `readAllFailed`. Somebody who has signed out needn't hear of it.
    return !isSameSession() || (await leaveEndedSession(failure));
  }
  if (!isSameSession()) return true;
  // Only the notices that were on show get a mark, and only now, so a failure above leaves none to
  // take back.
  addReadMarks(shown);
  await load();
  return true;
}

/** The user's notices, as far as they were read from the server, and what marks them as read. */
export function useNotices() {
  const user = useAppSelector(({ Me }) => Me?.user);
  const held = useAppSelector(({ notifs }) => notifs);
  const marks = useReadMarks();
  const [refreshing, setRefreshing] = useState(false);
  const [readingAll, setReadingAll] = useState(false);
  const [readAllFailed, setReadAllFailed] = useState(false);
  const [loadingMore, setLoadingMore] = useState(false);

  const userId = user?.id;
  const isCoach = isCoachUser(user);
  // A list that was read in the other role counts as not loaded, or a coach could see an athlete's
  // notices after a change of role.
  const list = held && held.asCoach === isCoach ? held : undefined;
  const groups = markRead(list?.notifications ?? {}, (id) => marks.has(id));
  const nextPage = list?.pagination?.next_page;

  /** Brings what is new; `anew` forgets the further pages. */
  const load = useCallback(
    // Coaches and athletes have lists of their own, so nobody asks before the user is known.
    async (anew = false) =>
      userId === undefined ? undefined : getNotification(dispatch, isCoach, 1, false, !anew),
    [userId, isCoach],
  );
  /** Somebody may have accepted the user's request meanwhile, which concerns the whole app. */
  const look = useCallback(
    async (anew = false) => {
      // Taken before `load` runs, because that may replace the list in the store and leave nothing
      // to compare with. With no earlier list, any answered request counts as new.
      const before = getState().notifs;
      const answered = newlyAnswered(await load(anew), before);
      if (answered) await readPeople(isCoach, answered);
    },
    [load, isCoach],
  );
  // `void` keeps the promise from being returned: a focus effect may return only a cleanup
  // function. A new `look`, after a change of user or role, runs again while the screen has focus.
  useFocusEffect(useCallback(() => void look(), [look]));
  useAppReturn(() => void look());
  const failure = list?.error;
  useEffect(() => {
    if (failure) void leaveEndedSession(failure);
  }, [failure]);

  const refresh = async () => {
    setRefreshing(true);
    await look(true);
    setRefreshing(false);
  };

  const loadMore = async () => {
    // Reaching the end of the list repeatedly must not ask for the same page twice.
    if (loadingMore || !nextPage) return;
    setLoadingMore(true);
    await getNotification(dispatch, isCoach, nextPage);
    setLoadingMore(false);
  };

  const read = async (item: NotificationItem) => {
    // Items from `groups` already bear the local marks, so opening one again sends nothing.
    if (wasUnread(item)) await markOneRead(isCoach, item.id, load);
  };

  const readAll = async () => {
    const shown = allNotices(groups);
    // An empty list sends nothing, and neither does a second press while the first is under way.
    if (shown.length === 0 || readingAll) return;
    setReadingAll(true);
    setReadAllFailed(false);
    const ids = shown.map(({ id }) => id);
    setReadAllFailed(!(await markAllRead(isCoach, ids, load)));
    setReadingAll(false);
  };

  return {
    isCoach,
    groups,
    /** There is nothing to show yet, nor a reason why not. */
    loading: !list?.notifications && (!list?.error || refreshing),
    /** Why there is nothing to show. */
    error: list?.notifications ? undefined : (list?.error ?? undefined),
    load,
    refreshing,
    refresh,
    more: nextPage ? { loading: loadingMore, failed: list?.moreError === true } : undefined,
    loadMore,
    read,
    readAll,
    readingAll,
    readAllFailed,
  };
}
