import { ApiService } from '#/backend/api/apiService';
import { answerField, answerList } from '#/backend/api/readers';
import type { ImportAnswer } from '#/backend/api/workoutCalls';
import { attachBytes } from '#/backend/files/attachBytes';
import { missingInAnswer } from '#/backend/http/failureTexts';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { getState } from '#/backend/store/store';
import type { Answer, SyncedFitFile } from '#/backend/types';
import { t } from '#/locale/translate';
import { fromBase64, toBase64 } from '#/platform/base64';
import { platformName } from '#/platform/device';
import { sha256Hex } from '#/platform/hash';
import { joinBytes } from '#/platform/joinBytes';
import { UNKNOWN_TYPE } from '#/platform/localFile';
import { parseJson } from '#/platform/parseJson';
import {
  openRecordingStore,
  prepareRecordingStore,
  type RecordingStore,
} from '#/platform/recordingStore';
import { takeTurns } from '#/platform/turns';
import { positiveNumber } from '#/workout-model/numbers';
import { awaitedFiles, tellRefusal } from './chosenFiles';
import { importName, isImported, KnownImports } from './importRows';
import { outbox } from './outbox';
import { RefusedRide, type Ride, type RideKind } from './ride';

/** A file in which a device has recorded a workout. */
export interface RideFile {
  /** By the user, who is told when the server refuses it; a device still has its own. */
  isChosen?: true;
  athleteId: number;
  /** Under which it is sent, and found again. */
  name: string;
  size: number;
  /** ISO text, or empty. */
  startedAt?: string;
  /** Tells its content from others, also once that has left the phone. */
  mark?: string;
}

interface KeptRide extends Ride {
  file: RideFile;
  /** Its content, in so many pieces; none where the server has it by another road. */
  pieces: number;
}

/** Written at a stretch, a long ride would hold up the screen. */
const PIECE = 192 * 1024;
const pieceOf = (bytes: Uint8Array, at: number) => bytes.subarray(at * PIECE, (at + 1) * PIECE);

let store: RecordingStore | undefined;
const opened = (): RecordingStore => (store ??= openRecordingStore('rides'));

const userId = () => getState().Me?.user?.id ?? 0;
const openKey = () => `open/${userId()}/`;
/** Holds the mark of its content, or this. */
const doneKey = (id: string) => `done/${id}`;
const DONE = '1';
const otherKey = (id: string) => `other/${id}`;
const pieceKey = (id: string, number: number) => `piece/${id}/${number}`;

const readKept = (id: string): KeptRide | null =>
  parseJson(opened().get(openKey() + id)) as KeptRide | null;

const allKept = (): KeptRide[] =>
  opened()
    .entries(openKey())
    .flatMap(([, text]) => (parseJson(text) as KeptRide | null) ?? []);

/** What a write has to hold to remove a ride's content from the phone. */
const contentOf = ({ id, pieces }: KeptRide): Record<string, null> =>
  Object.fromEntries(Array.from({ length: pieces }, (_, at) => [pieceKey(id, at), null]));

export const rideId = ({ athleteId, name, size }: RideFile): string =>
  `${athleteId}/${name.toLowerCase()}/${size}`;

let isTidy = false;

/** To be awaited before files are asked for. */
export async function prepareFileRides(): Promise<void> {
  await prepareRecordingStore();
  // In browsers another tab may be taking a file right now.
  if (isTidy || platformName === 'web') return;
  isTidy = true;
  try {
    removeUntaken();
  } catch {
    // Whoever asks for files next is told that they can't be read.
  }
}

/** Removes what is left of files that the app was about to take when it ended. */
function removeUntaken(): void {
  const taken = new Set(
    opened()
      .keys('open/')
      .map((key) => key.replace(/^open\/\d+\//, '')),
  );
  const untaken = opened()
    .keys('piece/')
    .filter((key) => !taken.has(key.replace(/^piece\/|\/\d+$/g, '')));
  if (untaken.length > 0) {
    opened().write(Object.fromEntries(untaken.map((key) => [key, null])));
  }
}

/** How far the files of an athlete are, for looking at many of them again and again. */
export function openFileStages(athleteId: number) {
  const idsUnder = (keyOf: (id: string) => string) =>
    new Set(
      opened()
        .keys(keyOf(`${athleteId}/`))
        .map((key) => key.slice(keyOf('').length)),
    );
  const done = idsUnder(doneKey);
  const others = idsUnder(otherKey);
  const kept = new Map(allKept().map((ride) => [ride.id, ride.stage]));
  return {
    of: (id: string): Ride['stage'] | undefined =>
      done.has(id) ? 'saved' : (outbox.rides.get().get(id)?.stage ?? kept.get(id)),
    /** Such as a device's settings. */
    holdsNoRide: (id: string): boolean => others.has(id),
    /** These are workouts. They stay known as such: they are neither fetched nor sent again. */
    finish(ids: readonly string[]): void {
      for (const id of ids) done.add(id);
      opened().write(Object.fromEntries(ids.map((id) => [doneKey(id), DONE])));
    },
  };
}

/** Notes that a file of a device holds no ride: it needn't be looked at again. */
export function noteOther(id: string): void {
  try {
    opened().write({ [otherKey(id)]: '1' });
  } catch {
    // The phone is full: the file is looked at once more.
  }
}

/** How much of a file's beginning, with the time of the ride, and of its end tells it from all others. */
const TELLING = 4096;
const markOf = (bytes: Uint8Array): string =>
  sha256Hex(joinBytes([bytes.subarray(0, TELLING), bytes.subarray(-TELLING)]));

function bytesOf({ id, pieces }: KeptRide): Uint8Array {
  const texts = Array.from({ length: pieces }, (_, at) => opened().get(pieceKey(id, at)));
  return joinBytes(texts.map((text) => fromBase64(text ?? '')));
}

/** Whether what was taken under an id has this content; undefined where nothing was, or nobody knows. */
export function isContentOf(id: string, bytes: Uint8Array): boolean | undefined {
  const kept = readKept(id);
  // Earlier versions marked none.
  const ownMark = kept?.file.mark ?? (kept?.pieces ? markOf(bytesOf(kept)) : undefined);
  const mark = ownMark ?? opened().get(doneKey(id)) ?? DONE;
  return mark === DONE ? undefined : mark === markOf(bytes);
}

/** Takes a file over, encrypted: from now on it reaches the server by itself. */
export async function sendFile(
  file: RideFile,
  bytes: Uint8Array,
  mayBeThere = false,
): Promise<string> {
  await prepareFileRides();
  const id = rideId(file);
  const isKept = readKept(id) !== null;
  const isSameSession = captureAuthSessionScope();
  const nextTurn = takeTurns();
  const pieces = Math.ceil(bytes.length / PIECE);
  const ride: KeptRide = {
    id,
    athleteId: file.athleteId,
    stage: 'waiting',
    mayBeThere,
    file: { ...file, mark: markOf(bytes) },
    pieces,
  };
  try {
    for (let at = 0; at < pieces; at += 1) {
      opened().write({ [pieceKey(id, at)]: toBase64(pieceOf(bytes, at)) });
      await nextTurn();
    }
    // It would wait among the rides of whoever is signed in by now.
    if (!isSameSession()) throw new Error('Authentication session changed.');
    keep(ride);
    return id;
  } catch (error) {
    try {
      // A full phone needs the room of what it couldn't take whole.
      if (!isKept) opened().write(contentOf(ride));
    } catch {}
    const { code } = error as { code?: string };
    throw Object.assign(new Error(t('nearby.error.storageFull')), { code });
  }
}

/** Follows a file on which the server works already, whatever road it came by. */
export function followFile(file: RideFile, row: SyncedFitFile): void {
  const id = rideId(file);
  const { athleteId } = file;
  keep({ id, athleteId, stage: 'processing', importId: row.id, file, pieces: 0 });
}

function keep(ride: KeptRide): void {
  opened().write({ [openKey() + ride.id]: JSON.stringify(ride) });
  outbox.push(fileRides, ride.id);
}

/** Forgets a file that nobody is to send any more. */
export function dropFile(id: string): void {
  const kept = readKept(id);
  if (kept) opened().write({ ...contentOf(kept), [openKey() + id]: null });
  outbox.drop(id);
}

/** Files of devices and of the user's choice. They leave the phone once they are workouts. */
export const fileRides: RideKind = {
  async open() {
    await prepareFileRides();
    return allKept();
  },
  read(id) {
    const athleteId = Number(id.split('/')[0]);
    return readKept(id) ?? (opened().get(doneKey(id)) ? { id, athleteId, stage: 'saved' } : null);
  },
  note(ride) {
    const kept = readKept(ride.id);
    if (!kept) return;
    const { file, pieces } = kept;
    if (ride.stage === 'refused' && file.isChosen && !awaitedFiles.has(ride.id)) {
      dropFile(ride.id);
      tellRefusal(file.name, ride.message);
      return;
    }
    const key = openKey() + ride.id;
    // Without its content it has to be fetched again.
    const isLost = ride.stage === 'refused' && pieces === 0;
    if (ride.stage === 'saved') {
      opened().write({ ...contentOf(kept), [key]: null, [doneKey(ride.id)]: file.mark ?? DONE });
    } else if (isLost) opened().write({ [key]: null });
    else {
      const stage = ride.stage === 'sending' ? 'waiting' : ride.stage;
      opened().write({ [key]: JSON.stringify({ ...ride, stage, file, pieces }) });
    }
  },
  find({ id }, imports) {
    const file = readKept(id)?.file;
    return file && new KnownImports(imports).find({ ...file, filename: file.name });
  },
  async send({ id }) {
    const kept = readKept(id);
    if (!kept) throw new RefusedRide('');
    const bytes = bytesOf(kept);
    if (bytes.length !== kept.file.size) throw new RefusedRide('');
    return upload(kept.file, bytes);
  },
};

async function upload({ athleteId, name, size }: RideFile, bytes: Uint8Array) {
  const isSameSession = captureAuthSessionScope();
  const isTcx = /\.tcx$/i.test(name);
  const form = new FormData();
  form.append('user_id', String(athleteId));
  const about = { name, type: UNKNOWN_TYPE };
  const discard = await attachBytes(form, isTcx ? 'tcx_file' : 'fit_file', about, bytes);
  form.append('fit_file_size', String(size));
  const send = isTcx ? ApiService.uploadTcxFromCalendar : ApiService.uploadWorkoutFromCalendar;
  let answer: Answer<ImportAnswer>;
  try {
    if (!isSameSession()) throw new Error('Authentication session changed.');
    answer = await send(form);
  } finally {
    await discard();
  }
  // Nothing but the answer tells that the server has the file.
  if (!answer) throw missingInAnswer();
  const [refusal] = answerList(answer, 'failed');
  if (refusal || positiveNumber(answerField(answer, 'failed_count')) !== null) {
    throw new RefusedRide(refusal?.error ?? '');
  }
  const rows: SyncedFitFile[] = answerList<ImportAnswer, 'imports'>(answer, 'imports');
  const row = rows.find((each) => importName(each) === name.toLowerCase()) ?? rows[0];
  return {
    importId: row?.id ?? undefined,
    importName: row ? importName(row) : name,
    ...(row && isImported(row) && { workoutId: Number(row.workout_id), startTime: row.start_time }),
  };
}

/** What the server has already needn't lie here until its user comes back. */
registerSignOutStep('files', async () => {
  await prepareFileRides();
  for (const [key, text] of opened().entries('open/')) {
    const kept = parseJson(text) as KeptRide | null;
    if (kept?.stage !== 'processing') continue;
    opened().write({ ...contentOf(kept), [key]: JSON.stringify({ ...kept, pieces: 0 }) });
  }
});
