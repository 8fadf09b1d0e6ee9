import { parseJson } from '#/platform/parseJson';
import type { FormerStore, RecordingStore } from '#/platform/recordingStore';
import type { RecordingSession } from '../types';
import { countKey, MOST_CHUNKS } from './sampleChunks';
import { addFormerSession, readSessions } from './sessionIndex';

/** What was cut off is offered at once; then what the server may not have, and the latest first. */
const turnOf = ({ status }: RecordingSession): number =>
  status === 'uploaded' ? 2 : status === 'finished' ? 1 : 0;

/** What is under way on the phone meanwhile. */
export interface Surroundings {
  idle(): Promise<void>;
  freeSpace(): Promise<number>;
  isRecording(): boolean;
}

const MB = 1024 * 1024;
/** What stays free for rides to come, and for all else while what was sent lies there twice. */
const ROOM = { unsent: 50 * MB, sent: 500 * MB };

/** How much has to be free for the rest, which was all sent. */
const ROOM_AWAITED = 'former_room_awaited';

async function isTimeFor(room: number, phone: Surroundings): Promise<boolean> {
  const free = await phone.freeSpace();
  await phone.idle();
  return free > room && !phone.isRecording();
}

function textsOf(former: FormerStore, id: string): Record<string, string> {
  const texts: Record<string, string> = {};
  const take = (key: string): boolean => {
    const text = former.get(key);
    if (text !== undefined) texts[key] = text;
    return text !== undefined;
  };
  take(`laps_${id}`);
  take(countKey(id));
  const count = Math.min(Number(texts[countKey(id)]) || 0, MOST_CHUNKS);
  // The last chunk may not have been counted, and a count may be lost.
  for (let at = 0; take(`samples_${id}_${at}`) || at < count; ) at += 1;
  return texts;
}

/**
 * Takes over what earlier versions recorded, each recording whole or at another start. All that was cut
 * off is there when the call returns.
 */
export async function takeOver(
  store: RecordingStore,
  openFormer: () => FormerStore | null,
  phone: Surroundings,
): Promise<void> {
  // To open a year of rides takes seconds. A phone that stays nearly full would spend them at each start.
  const awaited = Number(store.get(ROOM_AWAITED) ?? 0);
  if (awaited && (await phone.freeSpace()) <= awaited) return;
  const former = openFormer();
  const index = parseJson(former?.get('recording_sessions'));
  // Nothing, or what nobody can read: that stays.
  if (!former || !Array.isArray(index)) return;
  const sessions: RecordingSession[] = index.filter((session) => session?.id);
  const known = new Set(readSessions(store).map(({ id }) => id));
  const left = sessions.filter(({ id }) => !known.has(id)).reverse();
  let isEmptied = sessions.length === index.length;
  for (const [at, session] of left.sort((a, b) => turnOf(a) - turnOf(b)).entries()) {
    const isSent = session.status === 'uploaded';
    // They lie there twice until the last one is over: they come if there is room for all of them.
    const rest = (former.size() * (left.length - at)) / sessions.length;
    const room = isSent ? ROOM.sent + rest : ROOM.unsent;
    if (turnOf(session) > 0 && !(await isTimeFor(room, phone))) {
      if (isSent && isEmptied) store.write({ [ROOM_AWAITED]: String(room) });
      return;
    }
    // The server may have it, though its answer was lost.
    const upload = session.status === 'finished' && { upload: { tries: 1 } };
    try {
      addFormerSession(store, { ...session, ...upload }, textsOf(former, session.id));
    } catch {
      // Another one may be smaller, or whole.
      isEmptied = false;
    }
  }
  if (isEmptied) former.clear();
}
