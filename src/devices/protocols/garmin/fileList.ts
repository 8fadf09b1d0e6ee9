import { toBase64 } from '#/platform/base64';
import type { DeviceWorkoutItem } from '../deviceWorkout';
import { fitTimeText } from '../fit/fitTime';
import { leaveOut } from './directory';
import { garminReferenceUuid, protoFields, protoGetBytes, protoGetNumber } from './protobuf';
import { nameOfUuid, validGarminWorkout } from './workoutItem';

export const ACTIVITY_TYPE = 'FIT_TYPE_4';
const ACCEPTED = 0;

/** The activities of a watch that tells its files page by page. */
export class GarminFileList {
  readonly items: DeviceWorkoutItem[] = [];
  private readonly uuids = new Set<string>();
  /** A type is named once, and later only numbered. */
  private readonly typeNames = new Map<number, string>();

  /** What the next page is to be asked for with; nothing after the last one. */
  addPage(page: Uint8Array): number | undefined {
    const fields = protoFields(page);
    if (protoGetNumber(fields, 1) !== ACCEPTED) throw new Error('GARMIN_FILE_LIST_REJECTED');
    for (const entry of fields.get(4) ?? []) {
      if (typeof entry === 'number') throw new Error('GARMIN_FILE_REFERENCE');
      this.addEntry(entry);
    }
    return protoGetNumber(fields, 2);
  }

  private addEntry(entry: Uint8Array): void {
    const fields = protoFields(entry);
    const type = protoGetBytes(fields, 2);
    if (!type || this.typeName(type)?.toUpperCase() !== ACTIVITY_TYPE) return;
    const uuid = garminReferenceUuid(entry);
    if (this.uuids.has(uuid)) return;
    this.uuids.add(uuid);
    const wireTime = protoGetNumber(fields, 7) ?? 0;
    const item = {
      timestamp: this.items.length + 1,
      fileIndex: 0,
      fileNumber: 0,
      uuid,
      reference: toBase64(entry),
      wireTime,
      size: protoGetNumber(fields, 3) ?? 0,
      startedAt: fitTimeText(wireTime),
      filename: nameOfUuid(uuid),
    };
    // One that can't be fetched, such as an empty file, must not keep the others away.
    if (validGarminWorkout(item)) this.items.push(item);
    else leaveOut(item);
  }

  private typeName(type: Uint8Array): string | undefined {
    const fields = protoFields(type);
    const bytes = protoGetBytes(fields, 2);
    const number = protoGetNumber(fields, 3);
    if (!bytes) return number === undefined ? undefined : this.typeNames.get(number);
    const name = new TextDecoder().decode(bytes);
    if (number !== undefined) this.typeNames.set(number, name);
    return name;
  }
}
