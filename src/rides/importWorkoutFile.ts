import { contentOf } from '#/backend/files/ownFiles';
import type { Id, SyncedFitFile } from '#/backend/types';
import type { FormFile } from '#/platform/localFile';
import { awaitedFiles } from './chosenFiles';
import {
  dropFile,
  fileRides,
  isContentOf,
  prepareFileRides,
  type RideFile,
  rideId,
  sendFile,
} from './fileRides';
import { outbox } from './outbox';
import { whenSent, whenSettled } from './settled';

export interface WorkoutImportResult {
  /** Pending while the server works on it, waiting until the line is back. */
  kind: 'processed' | 'pending' | 'waiting' | 'failed';
  item?: Pick<SyncedFitFile, 'workout_id' | 'start_time' | 'filename'>;
  /** The server's words about a failure. */
  message?: string;
}

/**
 * Some programs give all rides the same name, and two may have the same size: the second is numbered. One that
 * was taken before keeps its number.
 */
function withOwnName(file: RideFile, bytes: Uint8Array): RideFile {
  let free: RideFile | undefined;
  let numbered = file;
  for (let number = 2; ; number += 1) {
    const isSame = isContentOf(rideId(numbered), bytes);
    if (isSame) return numbered;
    if (isSame === undefined) free ??= numbered;
    if (free && !fileRides.read(rideId(numbered))) return free;
    numbered = { ...file, name: file.name.replace(/(\.[^.]*)?$/, `-${number}$1`) };
  }
}

/**
 * Takes over a recorded activity that the user has chosen: it reaches the calendar by itself. Whoever takes
 * one follows it, or leaves it.
 */
export async function takeWorkoutFile(file: FormFile, athleteId: Id): Promise<string> {
  const bytes = await contentOf(file);
  const { name } = file;
  await prepareFileRides();
  const about = withOwnName(
    { athleteId: Number(athleteId), name, size: bytes.length, isChosen: true },
    bytes,
  );
  const id = rideId(about);
  awaitedFiles.add(id);
  try {
    return await sendFile(about, bytes);
  } catch (failure) {
    awaitedFiles.delete(id);
    throw failure;
  }
}

/** From now on the user is told by itself when the server refuses it. */
export function leaveWorkoutFile(id: string): void {
  awaitedFiles.delete(id);
  const ride = outbox.rides.get().get(id);
  if (ride?.stage === 'refused') fileRides.note(ride);
}

/** Waits until it has become a workout, or until nothing more comes of it for now. */
export async function followWorkoutFile(
  id: string,
  onProcessing?: () => void,
): Promise<WorkoutImportResult> {
  try {
    await whenSent([id]);
    onProcessing?.();
    await whenSettled([id]);
    return resultOf(id);
  } finally {
    leaveWorkoutFile(id);
  }
}

function resultOf(id: string): WorkoutImportResult {
  const ride = outbox.rides.get().get(id);
  if (ride?.stage === 'saved') {
    const { workoutId = null, startTime = null } = ride;
    const filename = id.split('/')[1] ?? '';
    return { kind: 'processed', item: { workout_id: workoutId, start_time: startTime, filename } };
  }
  if (ride?.stage !== 'refused') return { kind: ride?.stage === 'waiting' ? 'waiting' : 'pending' };
  // The user still has it, and is told.
  dropFile(id);
  return { kind: 'failed', message: ride.message };
}

export const importWorkoutFile = async (
  file: FormFile,
  athleteId: Id,
): Promise<WorkoutImportResult> => followWorkoutFile(await takeWorkoutFile(file, athleteId));
