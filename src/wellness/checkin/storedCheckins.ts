import { isRecord } from '#/backend/api/readers';
import { addDays } from '#/locale/serverDay';
import type { DailyCheckinPayload } from './checkinApi';
import { readCheckinDay } from './readCheckin';
import type { DailyCheckinDay, DailyCheckinDraft, RefusedReadings } from './types';

/** A check-in that the server hasn't accepted yet. */
export interface DailyCheckinQueueEntry {
  date: string;
  payload: DailyCheckinPayload;
  /** Failed attempts so far. */
  attempts?: number;
  /** No earlier than this is it tried again by itself. */
  nextAttempt?: number;
  /** The server refused it: it isn't sent again as it is. */
  blockedStatus?: 409 | 422;
  refusedReadings?: RefusedReadings;
}

/** What the phone keeps of one user's check-ins. It is replaced, never changed. */
export interface DailyCheckinData {
  version: 1;
  owner: number;
  /** By day. */
  drafts: Readonly<Record<string, DailyCheckinDraft>>;
  /** Oldest first, at most one a day. */
  pending: readonly DailyCheckinQueueEntry[];
  /** The days on which the check-in was offered. */
  prompted: readonly string[];
  today?: DailyCheckinDay;
}

const KEPT_DAYS = 31;
const KEPT_DRAFTS = 2;

export const checkinKey = (owner: number): string => `xelto:daily-checkin:v1:${owner}`;

/** Where the phone keeps whose day it knows. */
export const OWNER_KEY = 'xelto:daily-checkin:owner';

export const emptyCheckins = (owner: number): DailyCheckinData => ({
  version: 1,
  owner,
  drafts: {},
  pending: [],
  prompted: [],
});

/** The stored check-ins, if they are this owner's; the server may once have written his id as a text. */
export function readStoredCheckins(stored: unknown, owner: number): DailyCheckinData | null {
  if (!isRecord(stored) || stored.version !== 1 || Number(stored.owner) !== owner) return null;
  const { drafts, pending, prompted, today } = stored;
  if (!isRecord(drafts) || !Array.isArray(pending) || !Array.isArray(prompted)) return null;
  return {
    version: 1,
    owner,
    drafts: drafts as DailyCheckinData['drafts'],
    pending,
    prompted,
    ...(today ? { today: readCheckinDay(today) ?? undefined } : {}),
  };
}

/**
 * The drafts that a screen may still open: clocks and zones change, so the one before it stays beside
 * the day's, and those that are needed stay as well. All that is written while somebody types grows
 * with the others.
 */
export function recentDrafts(
  drafts: DailyCheckinData['drafts'],
  day: string,
  isNeeded: (date: string) => boolean,
): DailyCheckinData['drafts'] {
  const [first, last] = [addDays(day, -KEPT_DAYS), addDays(day, 1)];
  const newest = Object.keys(drafts)
    .filter((date) => date >= first && date <= last)
    .sort()
    .slice(-KEPT_DRAFTS);
  const recent = Object.entries(drafts).filter(([date]) => newest.includes(date) || isNeeded(date));
  return recent.length === Object.keys(drafts).length ? drafts : Object.fromEntries(recent);
}
