import { parseJson } from '#/platform/parseJson';
import type { RecordingStore } from '#/platform/recordingStore';
import type { RecordingSession, RecordingTotals } from '../types';

const INDEX = 'recording_sessions';
const INDEX_BEFORE = 'recording_sessions_before';
const INDEX_DAMAGED = 'recording_sessions_damaged';
/** Each recording as it began, for an index that has to be made anew. */
const BEGUN = 'session_';
/** Written every few seconds, so they stand outside the index until the recording's status changes. */
const TOTALS = 'totals_';

function parseSessions(text: string | undefined): RecordingSession[] | null {
  const sessions = parseJson(text);
  return Array.isArray(sessions) ? sessions.filter((session) => session?.id) : null;
}

/** All recordings on the phone, oldest first. */
export function readSessions(store: RecordingStore): RecordingSession[] {
  const text = store.get(INDEX);
  const sessions = text === undefined ? [] : (parseSessions(text) ?? restore(store, text));
  const totals = new Map(store.entries(TOTALS));
  return sessions.map((session) => {
    const summary = parseJson(totals.get(TOTALS + session.id)) as RecordingTotals | null;
    return summary ? { ...session, summary } : session;
  });
}

/** From the index before the damaged one, and from what each recording left when it began. */
function restore(store: RecordingStore, damaged: string): RecordingSession[] {
  const sessions = parseSessions(store.get(INDEX_BEFORE)) ?? [];
  const known = new Set(sessions.map(({ id }) => id));
  const unfinished = new Set(store.entries(TOTALS).map(([key]) => key.slice(TOTALS.length)));
  for (const [key, text] of store.entries(BEGUN)) {
    const id = key.slice(BEGUN.length);
    if (known.has(id)) continue;
    const begun = (parseJson(text) as RecordingSession | null) ?? sessionOfId(id);
    sessions.push({ ...begun, status: unfinished.has(id) ? 'recording' : 'finished' });
  }
  sessions.sort((a, b) => a.startedAt.localeCompare(b.startedAt));
  try {
    store.write({ [INDEX]: JSON.stringify(sessions), [INDEX_DAMAGED]: damaged });
  } catch {
    // The next reading restores it again.
  }
  return sessions;
}

function sessionOfId(id: string): Omit<RecordingSession, 'status'> {
  const [startedAt, userId] = id.split('_').map(Number);
  return {
    id,
    userId: userId ?? 0,
    startedAt: new Date(startedAt ?? 0).toISOString(),
    sportType: 'cycling',
  };
}

function writeSessions(
  store: RecordingStore,
  sessions: RecordingSession[],
  others: Record<string, string | null>,
): void {
  const before = store.get(INDEX);
  store.write({
    ...others,
    ...(before !== undefined && { [INDEX_BEFORE]: before }),
    [INDEX]: JSON.stringify(sessions),
  });
}

export const addSession = (
  store: RecordingStore,
  session: RecordingSession,
  others: Record<string, string>,
): void =>
  writeSessions(store, [...readSessions(store), session], {
    ...others,
    [BEGUN + session.id]: JSON.stringify(session),
  });

/** One of an earlier version, at its place among the others. */
export function addFormerSession(
  store: RecordingStore,
  session: RecordingSession,
  others: Record<string, string>,
): void {
  const sessions = readSessions(store);
  const after = sessions.findLastIndex(({ startedAt }) => startedAt <= session.startedAt);
  writeSessions(store, sessions.toSpliced(after + 1, 0, session), {
    ...others,
    [BEGUN + session.id]: JSON.stringify(session),
  });
}

/** False when there is no such recording. */
export function changeSession(
  store: RecordingStore,
  id: string,
  change: (session: RecordingSession) => RecordingSession,
): boolean {
  const sessions = readSessions(store);
  if (!sessions.some((session) => session.id === id)) return false;
  const changed = sessions.map((session) => (session.id === id ? change(session) : session));
  writeSessions(store, changed, { [TOTALS + id]: null });
  return true;
}

export const writeTotals = (store: RecordingStore, id: string, totals: RecordingTotals): void =>
  store.write({ [TOTALS + id]: JSON.stringify(totals) });
