import { getHttpStatus } from '#/backend/http/errors';
import type { DailyCheckinErrorCode } from './types';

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

const queueCodes = new Map<string, DailyCheckinErrorCode>([
  ['DAY_CHANGED', 'dayChanged'],
  ['INVALID_INPUT', 'invalid'],
  ['PENDING', ''],
]);

/** The same for answers that couldn't even be queued. */
export const queueCode = ({ message }: Error): DailyCheckinErrorCode =>
  queueCodes.get(message) ?? 'storage';
