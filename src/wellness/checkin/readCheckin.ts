/*
 * Turns untyped answers into a typed check-in record or day, field by field, so that unknown
 * fields of the input are dropped. A day reads its own date, then passes its nested check-in to
 * the record reader; both pass measured values to the same metric reader. Without a readable date
 * the whole result is null, while an unknown status, reason or metric costs only its own place.
 */
import { isRecord, listIn, textOf } from '#/backend/api/readers';
import { serverDay } from '#/locale/serverDay';
import { ofEach } from '#/platform/ofEach';
import { serverNumber } from '#/workout-model/numbers';
import { isAnswer, PROMPT_HOUR, questionKeys } from './checkinModel';
import { metricKeys, readingKeys } from './readings';
import type {
  CheckinAnswers,
  CheckinReason,
  CheckinStatus,
  DailyCheckinDay,
  DailyCheckinMetric,
  DailyCheckinRecord,
} from './types';

const STATUSES: readonly CheckinStatus[] = ['normal', 'caution', 'review'];
/**
 * This order becomes the order of a record's reasons, whatever the server's order was. A reason
 * sent twice comes out once, and one that isn't listed here is dropped.
 */
const REASONS: readonly CheckinReason[] = [...questionKeys, 'symptoms'];

/** The server writes an empty map as an empty list. */
const fieldsOf = (value: unknown): Record<string, unknown> => (isRecord(value) ? value : {});

/**
 * Null means neither yes nor no. Nothing is coerced, so 2 or "TRUE" gives null as well.
 */
function flagOf(value: unknown): boolean | null {
  if ([true, 1, '1', 'true'].includes(value as never)) return true;
  return [false, 0, '0', 'false'].includes(value as never) ? false : null;
}

/**
 * Cuts towards zero: 3.9 gives 3. A missing number gives 0.
 */
const wholeNumber = (value: unknown): number => Math.trunc(serverNumber(value) ?? 0);

function readCheckinMetric(value: unknown): DailyCheckinMetric | null {
  if (!isRecord(value)) return null;
  return {
    value: serverNumber(value.value),
    unit: textOf(value.unit),
    source: textOf(value.source),
    measurement_type: textOf(value.measurement_type) || null,
    quality_status: textOf(value.quality_status),
    observed_at: textOf(value.observed_at) || null,
  };
}

function readAnswers(value: unknown): CheckinAnswers {
  const sent = fieldsOf(value);
  const answers: CheckinAnswers = {};
  for (const key of questionKeys) {
    const answer = serverNumber(sent[key]);
    // A question that fails the check gets no key at all, instead of a null.
    if (isAnswer(answer)) answers[key] = answer;
  }
  const ill = flagOf(sent.illness_or_unusual_pain);
  // False is a real answer and is kept; only an unreadable flag leaves the key out.
  return ill === null ? answers : { ...answers, illness_or_unusual_pain: ill };
}

/** A saved check-in as the server sent it; null for anything that has no day. */
export function readCheckinRecord(value: unknown): DailyCheckinRecord | null {
  const sent = fieldsOf(value);
  const local_date = serverDay(sent.local_date);
  // For a check-in nested in a day, this makes only the day's checkin null; the day itself is
  // still read.
  if (!local_date) return null;
  const manual = fieldsOf(sent.manual_metrics);
  const biometrics = fieldsOf(sent.biometrics);
  const reasons = listIn(sent.reasons) ?? [];
  return {
    id: wholeNumber(sent.id),
    local_date,
    timezone: textOf(sent.timezone),
    revision: wholeNumber(sent.revision),
    status: STATUSES.find((status) => status === sent.status) ?? null,
    reasons: REASONS.filter((reason) => reasons.includes(reason)),
    answers: readAnswers(sent.answers),
    manual_metrics: {
      ...ofEach(metricKeys, (key) => serverNumber(manual[key])),
      measurement_type: textOf(manual.measurement_type) || null,
      device: textOf(manual.device) || null,
      observed_at: textOf(manual.observed_at) || null,
    },
    biometrics: ofEach(readingKeys, (key) => readCheckinMetric(biometrics[key])),
    completed_at: textOf(sent.completed_at),
    received_late: flagOf(sent.received_late) === true,
  };
}

/** The owner's day; null for an answer that names none. */
export function readCheckinDay(value: unknown): DailyCheckinDay | null {
  const sent = fieldsOf(value);
  const local_date = serverDay(sent.local_date);
  if (!local_date) return null;
  const metrics = fieldsOf(sent.metrics);
  // An unreadable prompt_due counts as not due. An hour of 0 is kept, since only null or undefined
  // gives way to PROMPT_HOUR.
  return {
    local_date,
    timezone: textOf(sent.timezone),
    prompt_due: flagOf(sent.prompt_due) === true,
    prompt_hour: serverNumber(sent.prompt_hour) ?? PROMPT_HOUR,
    checkin: readCheckinRecord(sent.checkin),
    metrics: ofEach(metricKeys, (key) => readCheckinMetric(metrics[key])),
  };
}
