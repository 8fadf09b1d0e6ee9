import { makeFile } from '#/backend/files/ownFiles';
import { removeOldFiles, USER_FOLDER } from '#/backend/files/userFiles';
import { files } from '#/platform/files';
import type { LocalFile } from '#/platform/localFile';

const OWN_NAME = /^Xeltora-\d+\.png$/;

/** Writes a picture to be shared. It stays for a day, or until the user signs out. */
export async function keepPicture(png: Uint8Array): Promise<LocalFile> {
  const name = `Xeltora-${Date.now()}.png`;
  if (!USER_FOLDER) return makeFile(name, png);
  const folder = `${USER_FOLDER}/xelto-workout-shares`;
  await files.makeDirectory(folder);
  // The app that one went to may read it long after the share sheet has closed.
  await removeOldFiles(folder, 1, (name) => OWN_NAME.test(name));
  const path = `${folder}/${name}`;
  await files.writeBytes(path, png);
  return { path, name, type: 'image/png', size: png.length };
}
