import { holdRestart } from '#/backend/services/restartHolds';
import { fileInMemory } from '#/platform/browserFiles';
import { type DocumentChoice, pickDocuments } from '#/platform/documentPicker';
import { files } from '#/platform/files';
import { pickImages, toJpeg } from '#/platform/imagePicker';
import type { FormFile, LocalFile } from '#/platform/localFile';
import { cleanFileName } from './fileNames';
import { userFiles } from './userFiles';
import { withoutPlace } from './withoutPlace';

interface FileChoice extends DocumentChoice {
  /** Brings photos that uploads refuse to a format and size that they take. */
  fitPhotos?: boolean;
}

const PHOTO_SIDE = 1920;
const LARGEST_PHOTO = 4 * 1024 * 1024;
const QUALITIES = [0.9, 0.6];

/** The user's choice of documents; none when he changed his mind. Discard them after their use. */
export const pickFiles = ({ fitPhotos, ...choice }: FileChoice = {}): Promise<LocalFile[]> =>
  whileHeld(async () =>
    inTurn(await pickDocuments(choice), (file) => {
      const isTooLarge = isPhoto(file) && file.size > LARGEST_PHOTO;
      const fit =
        fitPhotos && (isTooLarge || /^image\/hei[cf]/i.test(file.type))
          ? fitPhoto(file)
          : leavePlaceOut(file);
      // What can't be read stays as it is, for the caller's own rules to refuse.
      return fit.catch(() => file);
    }),
  );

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

/** A picker covers the app, which must not restart itself behind it. */
async function whileHeld<T>(work: () => Promise<T>): Promise<T> {
  const release = holdRestart();
  try {
    return await work();
  } finally {
    release();
  }
}

/** One after the other: each photo takes some fifty megabytes while it is drawn. */
async function inTurn(
  list: LocalFile[],
  change: (file: LocalFile) => Promise<LocalFile>,
): Promise<LocalFile[]> {
  const changed: LocalFile[] = [];
  for (const file of list) changed.push(await change(file));
  return changed;
}

const isPhoto = ({ type }: LocalFile): boolean => /^image\/(?!gif)/i.test(type);

/** Where a photo was taken is nobody's business. */
async function leavePlaceOut(file: LocalFile): Promise<LocalFile> {
  if (!/^image\/jpe?g/i.test(file.type)) return file;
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
  for (const quality of QUALITIES) {
    const jpeg = { ...(await toJpeg(photo, PHOTO_SIDE, quality)), name };
    if (jpeg.size <= LARGEST_PHOTO) {
      await discardFiles([photo]);
      return jpeg;
    }
    await discardFiles([jpeg]);
  }
  return photo;
}
