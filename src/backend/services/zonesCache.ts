import { monotonicNow } from '#/platform/device';
import { createIdListeners } from './idListeners';

/** Shorter than a training session: a change by the coach or the server must show. */
const LIFETIME_MS = 30_000;

interface Entry {
  answer: Promise<unknown>;
  /** When the answer came; unset while the read is under way. */
  settledAt?: number;
}

const listeners = createIdListeners('ZonesCache');
const entries = new Map<number, Entry>();
let currentScope = '';

/** One read of an athlete's zones for all who ask for them at about the same time. */
export function cachedAthleteZones<T>(
  athleteId: number | string,
  scope: string,
  load: () => Promise<T>,
): Promise<T> {
  if (scope !== currentScope) {
    currentScope = scope;
    entries.clear();
  }
  const id = Number(athleteId);
  const held = entries.get(id);
  if (held && (held.settledAt === undefined || monotonicNow() - held.settledAt < LIFETIME_MS)) {
    return held.answer as Promise<T>;
  }
  const answer = load();
  const entry: Entry = { answer };
  entries.set(id, entry);
  const drop = () => {
    if (entries.get(id) === entry) entries.delete(id);
  };
  answer.then((body) => {
    entry.settledAt = monotonicNow();
    if (!hasZones(body)) drop();
  }, drop);
  return answer;
}

function hasZones(body: unknown): boolean {
  const data = (body as { data?: { zones?: unknown; data?: { zones?: unknown } } } | null)?.data;
  return Boolean(data?.zones ?? data?.data?.zones);
}

/** Forgets an athlete's zones, or everyone's, and tells those who show them. */
export function invalidateAthleteZones(athleteId?: number | string | null): void {
  const id = athleteId == null ? undefined : Number(athleteId);
  if (id === undefined) entries.clear();
  else entries.delete(id);
  listeners.wake(id);
}

export const subscribeAthleteZones = (
  athleteId: number | string,
  callback: () => void,
): (() => void) => listeners.add(Number(athleteId), callback);
