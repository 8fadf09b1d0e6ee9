import { LARGEST_PHOTO } from '#/backend/config';
import { holdRestart } from '#/backend/services/restartHolds';
import { t } from '#/locale/translate';
import { fileInMemory } from '#/platform/browserFiles';
import { type DocumentChoice, pickDocuments } from '#/platform/documentPicker';
import { files } from '#/platform/files';
import { pickImages, toJpeg } from '#/platform/imagePicker';
import { type FormFile, type LocalFile, sentName, UNKNOWN_TYPE } from '#/platform/localFile';
import { cleanFileName, typeOfName, writtenOut } from './fileNames';
import { userFiles } from './userFiles';
import { withoutPlace } from './withoutPlace';

interface FileChoice extends DocumentChoice {
  /** Makes photos smaller that are too large for an upload. */
  fitPhotos?: boolean;
  /** Takes the failure of a photo that can't even be drawn: the others are chosen without it. */
  onUnreadable?: (failure: unknown) => void;
}

const PHOTO_SIDE = 1920;

/**
 * The user's choice of documents; none when he changed his mind. Discard them after their use. Photos come
 * without the place where they were taken, as JPEGs where it can't be taken out otherwise. One that can't even
 * be drawn ends the choice, with words for the user, unless somebody takes its failure.
 */
export const pickFiles = ({
  fitPhotos,
  onUnreadable,
  ...choice
}: FileChoice = {}): Promise<LocalFile[]> =>
  whileHeld(async () => {
    const picked = await pickDocuments(choice);
    // A blank behind its ending would make another kind of file of it. It is also found again by this name.
    const nameFor = ({ name }: LocalFile) => sentName(writtenOut(name).trim());
    const named = picked.map((file) => ({ ...file, name: nameFor(file) }));
    const prepare = async (file: LocalFile) => {
      if (!isPhoto(file)) return file;
      const isRefused = isHeic(file) || (fitPhotos && file.size > LARGEST_PHOTO);
      return isRefused ? fitPhoto(file) : leavePlaceOut(file).catch(() => fitPhoto(file));
    };
    return inTurn(named, prepare, onUnreadable);
  });

/** Photos of the user's library as JPEGs of at most 1920 points a side and 4 MB. */
export const pickPhotos = (most = 1): Promise<LocalFile[]> =>
  whileHeld(async () => inTurn(await pickImages(most), fitPhoto));

/** Removes the app's copies of picked files: after the upload, a refusal, or when a form closes. */
export async function discardFiles(discarded: readonly FormFile[]): Promise<void> {
  for (const { path, blob } of discarded) {
    if (blob) URL.revokeObjectURL(path);
    else await files.remove(path).catch(() => undefined);
  }
}

/** What a file on this device holds. */
export const contentOf = async ({ path, blob }: FormFile): Promise<Uint8Array> =>
  blob ? new Uint8Array(await blob.arrayBuffer()) : files.readBytes(path);

let made = 0;

/** A file with content of the app's own, such as an export, to be shared or saved. */
export async function makeFile(name: string, content: string | Uint8Array): Promise<LocalFile> {
  const bytes = typeof content === 'string' ? new TextEncoder().encode(content) : content;
  made += 1;
  return userFiles.put(`made/${made}`, cleanFileName(name, 'xelto'), async (path) => {
    if (!path) return new Blob([bytes as BlobPart]);
    await files.writeBytes(path, bytes);
  });
}

let choices = 0;

/** The screen behind the picker is to get the files. */
export const isChoosingFiles = (): boolean => choices > 0;

/** A picker covers the app, which must not restart itself behind it. */
async function whileHeld<T>(work: () => Promise<T>): Promise<T> {
  const release = holdRestart();
  choices += 1;
  try {
    return await work();
  } finally {
    choices -= 1;
    release();
  }
}

/**
 * One after the other: each photo takes some fifty megabytes while it is drawn. A failure ends it and removes
 * all, unless somebody takes it: then the others go on.
 */
async function inTurn(
  list: LocalFile[],
  change: (file: LocalFile) => Promise<LocalFile>,
  onFailure?: (failure: unknown) => void,
): Promise<LocalFile[]> {
  const changed: LocalFile[] = [];
  for (const [at, file] of list.entries()) {
    try {
      changed.push(await change(file));
    } catch (failure) {
      await discardFiles(onFailure ? [file] : [...changed, ...list.slice(at)]);
      if (!onFailure) throw failure;
      onFailure(failure);
    }
  }
  return changed;
}

/** Neither drawings nor moving pictures come out of a camera. */
const isPhoto = ({ name, type }: LocalFile): boolean =>
  /^image\/(?!gif|svg|vnd)/i.test(type === UNKNOWN_TYPE ? typeOfName(name) : type);

/** What is called so may hold a JPEG, and is refused by its name all the same. */
const isHeic = ({ name, type }: LocalFile): boolean =>
  /^image\/hei[cf]/i.test(type) || /\.hei[cf]$/i.test(name);

/** Where a photo was taken is nobody's business. */
async function leavePlaceOut(file: LocalFile): Promise<LocalFile> {
  const content = withoutPlace(await contentOf(file));
  if (file.blob) {
    await discardFiles([file]);
    return fileInMemory(new Blob([content], { type: file.type }), file.name);
  }
  await files.writeBytes(file.path, content);
  return { ...file, size: content.length };
}

async function fitPhoto(photo: LocalFile): Promise<LocalFile> {
  const name = photo.name.replace(/(\.[^.]*)?$/, '.jpg');
  const draw = async (quality: number): Promise<LocalFile> => {
    try {
      return { ...(await toJpeg(photo, PHOTO_SIDE, quality)), name };
    } catch {
      const unreadable = new Error(t('files.photoUnreadable', { name: photo.name }));
      throw Object.assign(unreadable, { code: 'PHOTO_UNREADABLE' });
    }
  };
  let jpeg = await draw(0.9);
  if (jpeg.size > LARGEST_PHOTO) {
    await discardFiles([jpeg]);
    jpeg = await draw(0.6);
  }
  await discardFiles([photo]);
  return jpeg;
}
