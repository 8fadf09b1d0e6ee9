/*
 * Builds the two questions about stored activities and reads the answer to the first. Decoding
 * walks the payload field by field, gathers the raw entries, and turns them into items only once
 * command and step have proved right. An item's timestamp is also its key: it goes back to the
 * device in the question for the file.
 */
import { DebugLogger } from '#/backend/services/logger';
import type { DeviceWorkoutItem } from '../deviceWorkout';
import { fitTimeText } from '../fit/fitTime';
import { nextField, type WireField } from '../wire/protobuf';
import { FILE_COMMAND, FileStep, IGP_MAX_FILE, SMALLEST_FILE } from './file';
import {
  bytesField,
  bytesIn,
  firstField,
  IGP_FAULTS,
  igpCommand,
  igpFields,
  numberField,
  numberIn,
  payloadOf,
} from './frame';

export const igpListRequest = (): Uint8Array =>
  igpCommand(FILE_COMMAND, FileStep.askList, payloadOf(FILE_COMMAND, FileStep.askList), true);

/**
 * The time is a message of its own inside field 3: 1,000,000,000 becomes 1A 06 08 80 94 EB DC 03.
 * One above 32 bits throws IGP_INTEGER.
 */
export const igpFileRequest = (timestamp: number): Uint8Array =>
  igpCommand(
    FILE_COMMAND,
    FileStep.askFile,
    payloadOf(FILE_COMMAND, FileStep.askFile, bytesField(3, numberField(1, timestamp))),
    true,
  );

/** What some devices leave behind the last entry; it reads as a broken field. */
const TAIL = [0x1a, 0x0a, 0x1a, 0x0a, 0x1a, 0x0a, 0x1a, 0x0a, 0x1a, 0x0a, 0x1a];

const isTail = (bytes: Uint8Array): boolean =>
  bytes.length === TAIL.length && TAIL.every((byte, at) => bytes[at] === byte);

interface IgpList {
  /** Newest first. */
  items: DeviceWorkoutItem[];
  compatibilityTail: boolean;
}

export function decodeIgpList(payload: Uint8Array): IgpList {
  let command: number | undefined;
  let step: number | undefined;
  let compatibilityTail = false;
  const entries: Uint8Array[] = [];
  const cursor = { at: 0 };
  while (cursor.at < payload.length) {
    // The tail counts as an end only after the right command and step and at least one entry. Read
    // as a field, its first 1A 0A would promise ten bytes where nine are left, and the whole list
    // would fail.
    const mayEnd = command === FILE_COMMAND && step === FileStep.list && entries.length > 0;
    if (mayEnd && isTail(payload.subarray(cursor.at))) {
      compatibilityTail = true;
      break;
    }
    const field = nextField(payload, cursor, IGP_FAULTS);
    if (field.id === 1) command = numberIn(field);
    if (field.id === 2) step = numberIn(field);
    if (field.id === 3 && 'bytes' in field) entries.push(field.bytes);
  }
  if (command !== FILE_COMMAND || step !== FileStep.list) throw new Error('IGP_LIST_TYPE');
  return { items: itemsOf(entries), compatibilityTail };
}

/** One that can't be fetched, such as an empty file, must not keep the others away. */
function itemsOf(entries: Uint8Array[]): DeviceWorkoutItem[] {
  const items = new Map<number, DeviceWorkoutItem>();
  for (const entry of entries) {
    const fields = igpFields(entry);
    const timestamp = numberOf(firstField(fields, 1));
    const size = numberOf(firstField(fields, 2));
    const known = items.get(timestamp);
    // A repeat of a kept entry goes silently. With another size, the first one stays and the later
    // one is logged.
    if (known?.size === size) continue;
    const fits = size >= SMALLEST_FILE && size <= IGP_MAX_FILE;
    // Time 0 means that the number was missing or 0; one above 32 bits couldn't be written into
    // the question for the file.
    if (known || !fits || timestamp === 0 || timestamp > 0xffffffff) {
      DebugLogger.localError('iGPSPORT', 'Left out of the list', `${timestamp}, ${size} bytes`);
      continue;
    }
    const filename = `igpsport-${timestamp}.fit`;
    items.set(timestamp, { timestamp, size, filename, startedAt: fitTimeText(timestamp) });
  }
  return [...items.values()].sort((a, b) => b.timestamp - a.timestamp);
}

/** A 0 may have been left out by the device. */
function numberOf(field: WireField | undefined): number {
  // Bytes in place of a number fail the whole list, not just this entry.
  if (bytesIn(field)) throw new Error('IGP_LIST_RECORD');
  return numberIn(field) ?? 0;
}
