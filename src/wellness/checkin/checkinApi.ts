import { answerList, hasList } from '#/backend/api/readers';
import { SERVER_URL } from '#/backend/config';
import { type HttpRequest, sendHttp } from '#/backend/http/client';
import { isAcceptedAnswer } from '#/backend/services/acceptedAnswer';
import { captureAuthSessionScope, getStoredAuthToken } from '#/backend/session/authSession';
import { validUserId } from '#/backend/store/ids';
import type { Answer } from '#/backend/types';
import { serverDay } from '#/locale/serverDay';
import { getLocale } from '#/locale/translate';
import { readCheckinDay, readCheckinRecord } from './readCheckin';
import type { CheckinAnswers, DailyCheckinDay, DailyCheckinRecord, ManualMetrics } from './types';

const TIMEOUT_MS = 15_000;

/** The body of a save; the same one in every attempt. */
export interface DailyCheckinPayload {
  owner_id: number;
  request_id: string;
  expected_revision: number;
  timezone: string;
  completed_at: string;
  answers: CheckinAnswers;
  manual_metrics: ManualMetrics;
}

export interface DailyCheckinApi {
  today: (zone: string) => Promise<DailyCheckinDay>;
  save: (date: string, payload: DailyCheckinPayload) => Promise<DailyCheckinRecord>;
  /** Tells the server that the check-in was offered today. */
  dismiss: (zone: string) => Promise<unknown>;
  /** The owner's check-ins, or those of an athlete whom he coaches. */
  history: (athleteId?: number) => Promise<DailyCheckinRecord[]>;
}

/**
 * A refusal that no status names is tried again, and deletes nothing. Its 200 says that the line is
 * there: other days can be sent.
 */
const oddAnswer = (message: string) => Object.assign(new Error(message), { status: 200 });

/**
 * The check-in's calls for one signed-in user. They fail with what the server said, and nothing is
 * tried again: the queue of answers decides by the status.
 */
export function dailyCheckinApi(ownerId: number): DailyCheckinApi {
  const isSameSession = captureAuthSessionScope();

  async function send(method: 'GET' | 'PUT', path: string, json?: object): Promise<unknown> {
    const token = await getStoredAuthToken();
    // The next user's token must not send this one's answers.
    if (!token || !isSameSession())
      throw Object.assign(new Error('AUTH_REQUIRED'), { status: 401 });
    const request: HttpRequest = {
      method,
      url: `${SERVER_URL}/${path}`,
      json,
      timeout: TIMEOUT_MS,
      headers: {
        Authorization: `Bearer ${token}`,
        'Content-Type': 'application/json',
        'Accept-Language': getLocale(),
        'X-Checkin-Owner': String(ownerId),
      },
    };
    const { data } = await sendHttp(request);
    if (!isAcceptedAnswer(data)) throw oddAnswer('CHECKIN_REFUSED');
    return data;
  }

  const payloadOf = (answer: unknown) => (answer as { data?: unknown } | null)?.data;

  function known<T>(read: T | null): T {
    if (read === null) throw oddAnswer('CHECKIN_UNREADABLE');
    return read;
  }

  return {
    async today(zone) {
      const path = `me/daily-checkin/today?timezone=${encodeURIComponent(zone)}`;
      const day = known(readCheckinDay(payloadOf(await send('GET', path))));
      return { ...day, timezone: day.timezone || zone };
    },

    async save(date, payload) {
      if (serverDay(date) !== date) throw new Error('INVALID_INPUT');
      const answer = await send('PUT', `me/daily-checkins/${date}`, payload);
      const saved = readCheckinRecord(payloadOf(answer));
      return known(saved?.local_date === date ? saved : null);
    },

    dismiss: (timezone) => send('PUT', 'me/daily-checkin/preferences', { timezone, dismiss: true }),

    async history(athleteId) {
      if (athleteId !== undefined && !validUserId(athleteId)) throw new Error('INVALID_INPUT');
      const path =
        athleteId === undefined
          ? 'me/daily-checkins'
          : `coach/athletes/${athleteId}/daily-checkins`;
      const answer = (await send('GET', path)) as Answer<object[]>;
      if (!hasList(answer)) throw oddAnswer('CHECKIN_UNREADABLE');
      return answerList(answer).flatMap((each) => readCheckinRecord(each) ?? []);
    },
  };
}
