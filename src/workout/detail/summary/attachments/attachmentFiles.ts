import { recordsOf } from '#/backend/api/readers';
import { serverUrl } from '#/backend/api/urls';
import { BASE_HOST } from '#/backend/config';
import type { ServerFile } from '#/backend/files/serverFiles';
import type { SavedAttachment } from '#/backend/types';
import {
  type AttachmentKind,
  attachmentKind,
  legacyAttachmentPath,
} from '#/workout-model/attachments';
import { positiveNumber } from '#/workout-model/numbers';

/** A stored file of a workout that the app can show. */
export interface Attachment extends ServerFile {
  id: number;
  kind: AttachmentKind;
  /** Such as "2.5 MB"; empty where the size isn't known. */
  size: string;
}

const KILOBYTE = 1024;
const MEGABYTE = 1024 * KILOBYTE;

export function attachmentSize(bytes: unknown): string {
  const size = positiveNumber(bytes);
  if (size === null) return '';
  return size < MEGABYTE
    ? `${Math.max(1, Math.round(size / KILOBYTE))} KB`
    : `${(size / MEGABYTE).toFixed(1)} MB`;
}

/** The photos, videos and PDFs among a workout's files. */
export function workoutAttachments(
  workoutId: number,
  files: readonly SavedAttachment[] | null | undefined,
): Attachment[] {
  return recordsOf(files).flatMap((file) => {
    const name = typeof file.file_name === 'string' ? file.file_name : '';
    const kind = attachmentKind(name, file.mime_type);
    if (!kind) return [];
    // Older files lie in a folder of their own; the record never names the host.
    const path = legacyAttachmentPath(file);
    const url = path
      ? `${BASE_HOST}${path}`
      : serverUrl`/workout/${workoutId}/attachments/${file.id}`;
    const size = attachmentSize(file.file_size);
    const place = { record: 'workout', recordId: workoutId, id: file.id } as const;
    return [{ ...place, name, url, withToken: true, kind, size }];
  });
}
