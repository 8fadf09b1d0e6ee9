/*
 * Logs push failures under one tag, flattening whatever was thrown to text.
 */
import { DebugLogger } from './logger';

export const logPushFailure = (message: string, error: unknown): void =>
  DebugLogger.error('FCM', message, String(error));
