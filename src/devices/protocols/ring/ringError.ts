import { DebugLogger } from '#/backend/services/logger';

export type RingErrorCode =
  | 'permission'
  | 'bluetooth'
  | 'connection'
  | 'unsupported'
  | 'scan'
  | 'timeout'
  | 'battery'
  | 'location';

export class RingError extends Error {
  constructor(readonly code: RingErrorCode) {
    super(code);
    this.name = 'RingError';
  }
}

const numberOf = (value: unknown) => (typeof value === 'number' ? value : '-');

/** Notes what the phone's Bluetooth says of a step that failed. */
export function logFailedStep(step: string, error: unknown): void {
  const failure = (error ?? {}) as Record<string, unknown>;
  const codes = [failure.errorCode, failure.androidErrorCode, failure.attErrorCode];
  DebugLogger.log(
    'Ring',
    `${step} failed (BLE / Android / ATT: ${codes.map(numberOf).join(' / ')})`,
  );
}
