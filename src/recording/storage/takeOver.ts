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

/** Says that all that is left was sent. */
const ONLY_SENT = 'former_only_sent';

const hasRoom = async ({ freeSpace }: Surroundings, kind: keyof typeof ROOM): Promise<boolean> =>
  (await freeSpace()) > ROOM[kind];

async function isTimeFor({ status }: RecordingSession, phone: Surroundings): Promise<boolean> {
  const isFree = await hasRoom(phone, status === 'uploaded' ? 'sent' : 'unsent');
  await phone.idle();
  return isFree && !phone.isRecording();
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
  if (store.get(ONLY_SENT) && !(await hasRoom(phone, 'sent'))) return;
  const former = openFormer();
  const index = parseJson(former?.get('recording_sessions'));
  // Nothing, or what nobody can read: that stays.
  if (!former || !Array.isArray(index)) return;
  const sessions: RecordingSession[] = index.filter((session) => session?.id);
  const known = new Set(readSessions(store).map(({ id }) => id));
  const left = sessions.filter(({ id }) => !known.has(id)).reverse();
  let isEmptied = sessions.length === index.length;
  for (const session of left.sort((a, b) => turnOf(a) - turnOf(b))) {
    if (turnOf(session) > 0 && !(await isTimeFor(session, phone))) {
      if (isEmptied && session.status === 'uploaded') store.write({ [ONLY_SENT]: '1' });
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
