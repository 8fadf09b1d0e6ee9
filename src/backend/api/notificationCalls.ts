/*
 * Reads pages of notices for athletes and coaches, answers coach requests and marks notices as
 * read. Both page reads share `page`, which rejects answers that tell nothing about notices. The
 * role picks the path, so each side has its own pair of accept and decline calls.
 */
import { isAccepted, type Verdict } from '#/backend/http/acceptedBody';
import type { Answer, Id, NotificationPage } from '#/backend/types';
import { get, postForm, put } from './calls';
import { answerField } from './readers';
import { serverUrl, toQueryString, urlFor } from './urls';

/** Whoever has no notices is told so: another answer doesn't take those away that are known. */
const tellsOfNotices: Verdict = (body) => {
  const answer = body as Answer<NotificationPage>;
  // The count is looked at only when the list is null or undefined. A count of 0 still passes,
  // since the test is against `undefined`: no notices is also news.
  const told = answerField(answer, 'notifications') ?? answerField(answer, 'unread_count');
  return isAccepted(body) && told !== undefined;
};

/**
 * Page 2 with `countOnly` asks for `page` 2 and `count_only` 1; otherwise `count_only` is
 * undefined, not 0.
 */
const page = (url: string, number: number, countOnly: boolean) =>
  get<NotificationPage>(
    `${url}?${toQueryString({ page: number, count_only: countOnly ? 1 : undefined })}`,
    { accepts: tellsOfNotices },
  );

export const notificationCalls = {
  getNotification: async (number = 1, countOnly = false) =>
    page(serverUrl`/athlete/notifications`, number, countOnly),
  getCoachNotifications: async (number = 1, countOnly = false) =>
    page(serverUrl`/notifications`, number, countOnly),

  acceptCoachRequest: async (requestId: Id) =>
    postForm(serverUrl`/athlete/notifications/coach-request/${requestId}/accept`),
  declineCoachRequest: async (requestId: Id) =>
    postForm(serverUrl`/athlete/notifications/coach-request/${requestId}/decline`),
  acceptCoachRequestAsCoach: async (requestId: Id) =>
    postForm(serverUrl`/account/notifications/coach-request/${requestId}/accept`),
  declineCoachRequestAsCoach: async (requestId: Id) =>
    postForm(serverUrl`/account/notifications/coach-request/${requestId}/decline`),

  // `urlFor` takes the opposite flag, true for the athlete's side, hence the negation.
  readAllNotifications: async (asCoach = false) =>
    put(urlFor(!asCoach)`/notifications/mark-all-as-read`),
  markNotificationsAsRead: async (asCoach: boolean, ids: Id[]) =>
    put(urlFor(!asCoach)`/notifications/mark-as-read`, { notification_ids: ids }),
};
