import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { fileInMemory } from '#/platform/browserFiles';
import { type FileSystem, files } from '#/platform/files';
import type { LocalFile } from '#/platform/localFile';
import { usbStorage } from '#/platform/usbStorage';
import { hasKnownType, typeOfName } from './fileNames';

/** Writes a file's content to a path, or hands it over where there are no paths. */
type Fill = (path: string) => Promise<Blob | undefined>;

/** The user's files that the app received or made, each in a place of its own. */
interface UserFiles {
  find(place: string, name: string): Promise<LocalFile | undefined>;
  /** The file is there once it is whole; one that fails on its way leaves the former as it was. */
  put(place: string, name: string, fill: Fill): Promise<LocalFile>;
  /** Removes what lies in one place, or everything. */
  remove(place?: string): Promise<void>;
}

export function filesInFolder(disk: FileSystem, root: string): UserFiles {
  let parts = 0;
  const pathOf = (place: string, name: string) => `${root}/${place}/${encodeURIComponent(name)}`;
  const describe = async (place: string, name: string): Promise<LocalFile> => {
    const path = pathOf(place, name);
    return { path, name, type: typeOfName(name), size: await disk.size(path) };
  };
  return {
    find: async (place, name) =>
      (await disk.exists(pathOf(place, name))) ? describe(place, name) : undefined,
    async put(place, name, fill) {
      parts += 1;
      const part = `${root}/parts/${parts}`;
      await disk.remove(part);
      await disk.makeDirectory(`${root}/parts`);
      try {
        await fill(part);
        await disk.remove(`${root}/${place}`);
        await disk.makeDirectory(`${root}/${place}`);
        await disk.move(part, pathOf(place, name));
      } finally {
        await disk.remove(part).catch(() => undefined);
      }
      return describe(place, name);
    },
    remove: (place) => disk.remove(place ? `${root}/${place}` : root),
  };
}

/** For browsers, whose pages have no folders: everything is gone with the page. */
export function filesInMemory(): UserFiles {
  const kept = new Map<string, LocalFile>();
  const remove = async (place?: string) => {
    for (const [key, { path }] of kept) {
      if (place !== undefined && !`${key}/`.startsWith(`${place}/`)) continue;
      URL.revokeObjectURL(path);
      kept.delete(key);
    }
  };
  return {
    find: async (place, name) => (kept.get(place)?.name === name ? kept.get(place) : undefined),
    async put(place, name, fill) {
      const content = (await fill('')) ?? new Blob();
      await remove(place);
      const file = fileInMemory(content.slice(0, content.size, typeOfName(name)), name);
      kept.set(place, file);
      return file;
    },
    remove,
  };
}

/** Emptied at every sign-out; null in browsers. */
export const USER_FOLDER = files.caches && `${files.caches}/user-files`;

export const userFiles: UserFiles = USER_FOLDER
  ? filesInFolder(files, USER_FOLDER)
  : filesInMemory();

/** Where the phone's pickers put their copies of what the user chose. */
const PICKED = ['DocumentPicker', 'ImagePicker', 'ImageManipulator'];

/** Begins the names of recordings on their way to the server, each of which holds a whole route. */
export const UPLOAD_PREFIX = 'xelto-upload-';

async function removeNamed(
  folder: string | null,
  isMeant: (name: string) => boolean,
): Promise<void> {
  const names = folder ? await files.list(folder).catch(() => []) : [];
  const removals = names
    .filter(isMeant)
    .map((name) => files.remove(`${folder}/${encodeURIComponent(name)}`));
  await Promise.all(removals);
}

/** What the phone has copies of for an upload: of the user's choice, of a watch, of a recording. */
async function removeCopies(): Promise<void> {
  const isCopy = (name: string) => PICKED.includes(name) || name.startsWith(UPLOAD_PREFIX);
  await Promise.all([removeNamed(files.caches, isCopy), usbStorage()?.cleanCache()]);
}

/** Of routes, pictures, attachments and spoken questions, and workouts that were on their way to a device. */
const FORMER_CACHES =
  /^(XELTO-|xelto-workout-shares|xelto-share-map-|workout-attachment-|assistant-|garmin-plan-)/;
const OWN_DOCUMENTS = /^(\.|ota_update)/;

/**
 * Earlier versions left the user's files lying open for good, the documents among the app's own. Other
 * packages keep files there, too: only these names tell the user's.
 */
async function removeFormerFiles(): Promise<void> {
  await Promise.all([
    removeNamed(files.caches, (name) => FORMER_CACHES.test(name)),
    removeNamed(files.documents, (name) => hasKnownType(name) && !OWN_DOCUMENTS.test(name)),
  ]);
}

const DAY_MS = 86_400_000;

/** Removes the files of a folder that were written longer ago. */
export async function removeOldFiles(
  folder: string,
  days: number,
  isMeant = (_name: string) => true,
): Promise<void> {
  const removals = (await files.list(folder)).filter(isMeant).map(async (name) => {
    const path = `${folder}/${encodeURIComponent(name)}`;
    if (Date.now() - (await files.writtenAt(path)) > days * DAY_MS) await files.remove(path);
  });
  await Promise.allSettled(removals);
}

let leftovers: Promise<unknown> | undefined;

/**
 * Removes, once, what the last process left if it ended between a choice and its upload, and what earlier
 * versions left.
 */
export function removeLeftovers(): Promise<unknown> {
  leftovers ??= Promise.allSettled([
    removeCopies(),
    removeFormerFiles(),
    userFiles.remove('parts'),
    userFiles.remove('made'),
  ]);
  return leftovers;
}

// No note, report or photo outlives the session, nor does the way into the user's watch.
registerSignOutStep('files', () =>
  Promise.all([removeCopies(), userFiles.remove(), usbStorage()?.clearPersistedTreeUri()]),
);
