import { LARGEST_PHOTO } from '#/backend/config';
import type { SavedAttachment } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { type LocalFile, UNKNOWN_TYPE } from '#/platform/localFile';
import { positiveNumber } from './numbers';

export type AttachmentKind = 'image' | 'video' | 'pdf';

/** A file to be attached; every picked one is complete. */
export type AttachmentFile = Partial<LocalFile>;

export const ATTACHMENT_MAX_BYTES = 10 * 1024 * 1024;
export const ATTACHMENT_DOCUMENT_MAX_BYTES = LARGEST_PHOTO;
const MOST_FILES = 10;

export const ATTACHMENT_ACCEPT: Readonly<Record<AttachmentKind, string>> = {
  image: 'image/jpeg,image/png,image/gif,image/webp',
  video: 'video/mp4,video/quicktime,video/webm',
  pdf: 'application/pdf',
};

/** How phones store their photos; they are sent as JPEGs. */
export const PHONE_PHOTOS: readonly string[] = ['image/heic', 'image/heif'];

const kindOfExtension = new Map<string, AttachmentKind>([
  ...['jpg', 'jpeg', 'png', 'gif', 'webp'].map((ending) => [ending, 'image'] as const),
  ...['mp4', 'mov', 'webm'].map((ending) => [ending, 'video'] as const),
  ['pdf', 'pdf'],
]);

/** The extension decides; a declared type can only refuse the file. */
export function attachmentKind(
  name: string | null | undefined,
  mimeType?: string | null,
): AttachmentKind | null {
  const extension = (name ?? '').toLowerCase().split('.').at(-1) ?? '';
  const kind = kindOfExtension.get(extension);
  if (!kind) return null;
  return !mimeType || ATTACHMENT_ACCEPT[kind].split(',').includes(mimeType) ? kind : null;
}

/** The text for files that could not be chosen or sent. */
export const attachmentFailure = (failure: unknown): TextKey =>
  (failure as { code?: unknown } | null)?.code === 'PHOTO_UNREADABLE'
    ? 'workoutAttachments.invalid'
    : 'workoutAttachments.failed';

/** Whether the files may be attached together. */
export function validAttachments(files: readonly AttachmentFile[]): boolean {
  return (
    files.length >= 1 &&
    files.length <= MOST_FILES &&
    files.every(({ name, type, size }) => {
      // Some storages don't say what a file is.
      const kind = attachmentKind(name, type === UNKNOWN_TYPE ? undefined : type);
      const limit = kind === 'video' ? ATTACHMENT_MAX_BYTES : ATTACHMENT_DOCUMENT_MAX_BYTES;
      return kind !== null && !!size && size > 0 && size <= limit;
    })
  );
}

/** What is the same when somebody chooses the same files again. */
export const chosenFiles = (files: readonly LocalFile[]) =>
  files.map(({ name, size }) => ({ name, size }));

/**
 * Whether each of the sent files is among the new ones. Servers may give them other names: the size tells, and the name
 * only where no size is known.
 */
export function holdsFiles(
  added: readonly SavedAttachment[],
  sent: readonly AttachmentFile[],
): boolean {
  const left = [...added];
  return sent.every(({ name, size }) => {
    const at = left.findIndex((file) => {
      const known = positiveNumber(file.file_size);
      return known && size ? known === size : file.file_name === name;
    });
    return at >= 0 && left.splice(at, 1).length > 0;
  });
}

const PUBLIC_FOLDER = '/storage/workoutFiles/';
const publicFile = new RegExp(`^(?:https?://[^/?#]+)?${PUBLIC_FOLDER}([^/?#]+)$`);

/**
 * The path of a file that was stored in the old public folder. It decides where the app fetches
 * from: the host is dropped, and only a plain file name is taken over.
 */
export function legacyAttachmentPath(
  record: Pick<SavedAttachment, 'file_path' | 'private'>,
): string | null {
  const written = record.private === true ? null : publicFile.exec(record.file_path ?? '')?.[1];
  if (!written) return null;
  try {
    const name = decodeURIComponent(written);
    if (name === '.' || name === '..' || /[/\\]/.test(name)) return null;
    return PUBLIC_FOLDER + encodeURIComponent(name);
  } catch {
    return null;
  }
}
