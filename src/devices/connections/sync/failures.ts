import { HttpFailure } from '#/backend/http/client';
import { ApiError, getHttpStatus } from '#/backend/http/errors';
import type { SyncStage } from '#/shell/chrome/deviceConnections';

/** What stopped a sync, and what it was doing. */
export class DeviceQueueFailure extends Error {
  constructor(
    override readonly cause: unknown,
    readonly stage: SyncStage,
  ) {
    super(cause instanceof Error ? cause.message : 'DEVICE_SYNC_FAILED');
  }
}

/** A failure with the stage that the caller knows, unless it brought its own. */
export const failureAt = (error: unknown, stage: SyncStage): DeviceQueueFailure =>
  error instanceof DeviceQueueFailure ? error : new DeviceQueueFailure(error, stage);

const FAMILY_CODE = /^(IGP|GARMIN|DEVICE)_[A-Z0-9_]{1,60}$/;
const FILE_SYSTEM_CODE = /^E[A-Z0-9_]{1,24}$/;

export interface SyncFailure {
  code: string;
  stage: SyncStage;
}

/** The one code by which a failure is shown, whatever it came from. */
export function deviceSyncFailure(error: unknown, stage: SyncStage): SyncFailure {
  const { message } = (error ?? {}) as { message?: unknown };
  const known = typeof message === 'string' && FAMILY_CODE.test(message) ? message : undefined;
  if (known && known !== 'DEVICE_SYNC_FAILED') return { code: known, stage };
  return { code: codeOf(error, stage), stage };
}

function codeOf(error: unknown, stage: SyncStage): string {
  if (error instanceof HttpFailure || error instanceof ApiError) {
    const status = getHttpStatus(error) ?? 0;
    const refused = Number.isInteger(status) && status >= 400 && status < 600;
    return refused ? `DEVICE_HTTP_${status}` : 'DEVICE_NETWORK';
  }
  const { code, errorCode } = (error ?? {}) as { code?: unknown; errorCode?: unknown };
  if (stage === 'archive') {
    const told = typeof code === 'string' && FILE_SYSTEM_CODE.test(code);
    return told ? `DEVICE_STORAGE_${code}` : 'DEVICE_STORAGE';
  }
  return Number.isInteger(errorCode) ? `DEVICE_BLE_${errorCode}` : 'DEVICE_SYNC_FAILED';
}

/** What the server says about a file that it will never take. */
const REFUSALS = [400, 413, 422];

/** What the device, the phone or the server has against one file. */
const FILE_FAULT =
  /^(IGP_(FIT|FILE)_\w+|GARMIN_(FILE_SIZE|FILE_REFERENCE|COMPRESSION|DIRECTORY|DOWNLOAD_REJECTED|PULL_REJECTED_\d+)|DEVICE_(UPLOAD_RECEIPT|PROCESSING_FAILED))$/;

/** Whether it lies with the file, so that others may do better. */
export function isFileFault({ cause, message }: DeviceQueueFailure): boolean {
  const status = getHttpStatus(cause);
  return status === undefined ? FILE_FAULT.test(message) : REFUSALS.includes(status);
}
