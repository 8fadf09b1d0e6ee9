import { isRecord } from '#/backend/api/readers';
import { type FailedResponse, getHttpStatus } from '#/backend/http/errors';
import { metricKeys } from './readings';
import type { DailyCheckinErrorCode, ManualMetrics, RefusedReadings } from './types';

const statusCodes = new Map<number | undefined, DailyCheckinErrorCode>([
  [409, 'conflict'],
  [401, 'auth'],
  [403, 'auth'],
  [422, 'invalid'],
  [404, 'unavailable'],
]);

/** What a request's failure means for the check-in. */
export const failureCode = (failure: unknown): DailyCheckinErrorCode =>
  statusCodes.get(getHttpStatus(failure)) ?? 'offline';

/** Those of the typed readings that the server names in its refusal. */
export function refusedReadings(failure: unknown, typed: ManualMetrics): RefusedReadings {
  const { data } = (failure as { response?: FailedResponse } | null)?.response ?? {};
  const errors = isRecord(data) && isRecord(data.errors) ? data.errors : {};
  const named = new Set(Object.keys(errors).map((field) => field.split('.').at(-1)));
  const refused = metricKeys.filter((key) => named.has(key));
  return Object.fromEntries(refused.map((key) => [key, typed[key]]));
}

const queueCodes = new Map<string, DailyCheckinErrorCode>([
  ['DAY_CHANGED', 'dayChanged'],
  ['INVALID_INPUT', 'invalid'],
  ['PENDING', ''],
]);

/** The same for answers that couldn't even be queued. */
export const queueCode = ({ message }: Error): DailyCheckinErrorCode =>
  queueCodes.get(message) ?? 'storage';
