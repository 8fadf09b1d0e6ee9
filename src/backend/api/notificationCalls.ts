import type { Id, NotificationPage } from '#/backend/types';
import { get, postForm, put } from './calls';
import { serverUrl, toQueryString, urlFor } from './urls';

const page = (url: string, number: number, countOnly: boolean) =>
  get<NotificationPage>(
    `${url}?${toQueryString({ page: number, count_only: countOnly ? 1 : undefined })}`,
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

  readAllNotifications: async (asCoach = false) =>
    put(urlFor(!asCoach)`/notifications/mark-all-as-read`),
  markNotificationsAsRead: async (asCoach: boolean, ids: Id[]) =>
    put(urlFor(!asCoach)`/notifications/mark-as-read`, { notification_ids: ids }),
};
