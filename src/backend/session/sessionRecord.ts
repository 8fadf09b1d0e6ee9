/** The stored form of a session. */
export interface SessionRecord {
  version: number;
  token: string;
  /** Milliseconds since the epoch; 0 when unknown. */
  persistedAt: number;
}

export const isValidToken = (value: unknown): value is string =>
  typeof value === 'string' && value.trim().length > 10;

export function parseSessionRecord(value: unknown): SessionRecord | null {
  if (typeof value !== 'object' || value === null) return null;
  const { version, token, persistedAt } = value as Partial<Record<keyof SessionRecord, unknown>>;
  if (!isValidToken(token)) return null;
  return {
    version: (typeof version === 'number' && version) || 2,
    token: token.trim(),
    persistedAt: (typeof persistedAt === 'number' && persistedAt) || 0,
  };
}

/** The record stored last; among equals the first one given. */
export const latestRecord = (records: SessionRecord[]): SessionRecord | undefined =>
  records.reduce<SessionRecord | undefined>(
    (best, record) => (best && best.persistedAt >= record.persistedAt ? best : record),
    undefined,
  );
