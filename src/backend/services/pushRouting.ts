import { jalaliOfDay, serverDay, weekdayOfDay } from '#/locale/serverDay';

const KEPT = [
  'type',
  'screen',
  'workout_id',
  'workout_day',
  'event_id',
  'link_url',
  'template',
] as const;

/** What is kept of a message to find the screen it is about. */
export type PushNavigationData = Partial<Record<(typeof KEPT)[number], string>>;

/** The kept part of a message's data, or null when it leads nowhere. */
export function navigationData(
  data: Record<string, unknown> | null | undefined,
): PushNavigationData | null {
  const kept = KEPT.filter((name) => data?.[name] != null);
  if (kept.length === 0) return null;
  return Object.fromEntries(kept.map((name) => [name, String(data?.[name])]));
}

interface PushRoute {
  /** The kind of notification, as analytics counts it. */
  kind: string;
  /** Where to go in the app: params of the root route "Tab". */
  tab?: object;
  /** Or what to open outside it. */
  link?: string;
}

const KINDS = ['workout', 'coach_request', 'metric', 'event', 'note', 'promo'];

export function pushRoute(data: PushNavigationData): PushRoute | null {
  const { type = '', screen = '' } = data;
  const kind = KINDS.includes(type) ? type : 'other';
  const link = promotionLink(data);
  if (link) return { kind, link };
  const calendar = (params?: object) => ({ kind, tab: { screen: 'calendarStack', params } });
  if (type === 'workout' && data.workout_id) {
    const id = Number(data.workout_id);
    if (!Number.isFinite(id) || id <= 0) return null;
    return calendar({ screen: 'workout', params: { id, ...workoutDate(data.workout_day) } });
  }
  if (screen === 'notifications' || type === 'coach_request' || type === 'metric') {
    return calendar({ screen: 'notification' });
  }
  if (screen === 'calendar' || type === 'event' || type === 'note') return calendar();
  if (screen === 'home' || type === 'promo') return { kind, tab: { screen: 'homeTab' } };
  return null;
}

/** The web page of a promotion. No other kind of address is opened for a message. */
export const promotionLink = ({ type, link_url }: PushNavigationData): string | undefined =>
  type === 'promo' && link_url && /^https?:\/\//i.test(link_url) ? link_url : undefined;

/** The Jalali day of a text that begins with a date, whatever the phone's time zone. */
function workoutDate(text = '') {
  const day = serverDay(text);
  const jalali = jalaliOfDay(day);
  return jalali ? { ...jalali, dayOfWeek: weekdayOfDay(day) } : null;
}
