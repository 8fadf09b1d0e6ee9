import { makeFile } from '#/backend/files/ownFiles';
import { USER_FOLDER } from '#/backend/files/userFiles';
import { files } from '#/platform/files';
import type { LocalFile } from '#/platform/localFile';

const DAY_MS = 86_400_000;
const OWN_NAME = /^Xeltora-\d+\.png$/;

/** The app that a picture went to may read it long after the share sheet has closed. */
async function removeOldPictures(folder: string): Promise<void> {
  const names = (await files.list(folder)).filter((name) => OWN_NAME.test(name));
  const removals = names.map(async (name) => {
    const path = `${folder}/${name}`;
    if (Date.now() - (await files.writtenAt(path)) > DAY_MS) await files.remove(path);
  });
  await Promise.allSettled(removals);
}

/** Writes a picture to be shared. It stays for a day, or until the user signs out. */
export async function keepPicture(png: Uint8Array): Promise<LocalFile> {
  const name = `Xeltora-${Date.now()}.png`;
  if (!USER_FOLDER) return makeFile(name, png);
  const folder = `${USER_FOLDER}/xelto-workout-shares`;
  await files.makeDirectory(folder);
  await removeOldPictures(folder);
  const path = `${folder}/${name}`;
  await files.writeBytes(path, png);
  return { path, name, type: 'image/png', size: png.length };
}
