/*
 * Reads and writes a device's folder through the browser's folder picker.
 * `requestSmartActivitiesAccess` comes first: it fills `opened`, without which listing and writing
 * throw `E_STALE`. `listFitFiles` then keeps a handle for each activity in `found`, and
 * `copyFitFileToCache` knows files only by the addresses made there.
 */
import { fromBase64 } from './base64';
import type { DeviceFitFile, UsbStorage } from './nativeModules';
import { FIT_FOLDERS_DEEP, isFitName, WORKOUT_FOLDERS } from './usbFolders';

type Folder = FileSystemDirectoryHandle & {
  values(): AsyncIterable<FileSystemDirectoryHandle | FileSystemFileHandle>;
};

const picker = (): (() => Promise<Folder>) | undefined =>
  (globalThis as { showDirectoryPicker?: () => Promise<Folder> }).showDirectoryPicker;

/** Some browsers let the user open a folder, for as long as the page is there. */
export const usbStorage = (): UsbStorage | null => (picker() ? openedFolder : null);

let opened: Folder | null = null;
const found = new Map<string, FileSystemFileHandle>();

function current(): Folder {
  if (!opened) throw Object.assign(new Error('The folder is stale'), { code: 'E_STALE' });
  return opened;
}

async function workoutFolder(): Promise<Folder | undefined> {
  const inside = async (folder: Folder) => {
    const folders = new Map<string, Folder>();
    for await (const item of folder.values()) {
      if (item.kind === 'directory') folders.set(item.name.toLowerCase(), item as Folder);
    }
    return folders;
  };
  const top = await inside(current());
  const garmin = top.get('garmin');
  // On equal names the folder inside `garmin` wins, as later entries replace earlier ones.
  const all = garmin ? new Map([...top, ...(await inside(garmin))]) : top;
  // The order of `WORKOUT_FOLDERS` decides, not the place: `newfiles` inside `garmin` goes before
  // `workouts` at the top.
  return WORKOUT_FOLDERS.map((name) => all.get(name)).find(Boolean);
}

const openedFolder: UsbStorage = {
  getPersistedTreeUri: async () => opened?.name ?? null,
  async clearPersistedTreeUri() {
    opened = null;
  },
  async requestSmartActivitiesAccess() {
    try {
      opened = (await picker()?.()) ?? null;
    } catch (error) {
      // Browsers throw this when the user closes the picker; the folder opened before then stays.
      if ((error as Error).name !== 'AbortError') throw error;
      return null;
    }
    // Only a name, not an address: the other methods go by `opened` and ignore what they are
    // given.
    return { treeUri: opened?.name };
  },
  async listFitFiles() {
    const files: DeviceFitFile[] = [];
    found.clear();
    const search = async (folder: Folder, path: string, depth: number): Promise<void> => {
      for await (const item of folder.values()) {
        // Starts from an empty path, so a file may get `/GARMIN/Activity/1.fit`, without the
        // opened folder's name.
        const uri = `${path}/${item.name}`;
        if (item.kind === 'directory') {
          // The opened folder has depth 0; folders at depth 3 are still searched, those inside
          // them aren't.
          if (depth < FIT_FOLDERS_DEEP) await search(item as Folder, uri, depth + 1);
        } else if (isFitName(item.name)) {
          const { size, lastModified } = await (item as FileSystemFileHandle).getFile();
          found.set(uri, item as FileSystemFileHandle);
          files.push({ uri, name: item.name, size, lastModified });
        }
      }
    };
    await search(current(), '', 0);
    return { folderName: current().name, files };
  },
  async copyFitFileToCache(uri, name) {
    // Addresses from before the latest listing are gone unless it found them again.
    const blob = await found.get(uri)?.getFile();
    if (!blob) throw new Error('Cannot open input stream');
    return { name, uri, blob };
  },
  cleanCache: async () => undefined,
  async probeStorageLayout() {
    const folder = await workoutFolder();
    return { canWrite: folder !== undefined, writeFolderUri: folder?.name };
  },
  async writeFitFileToDevice(_, name, base64) {
    const folder = await workoutFolder();
    if (!folder) throw new Error('The device has no folder for workouts');
    const file = await folder.getFileHandle(name, { create: true });
    const writing = await file.createWritable();
    await writing.write(fromBase64(base64) as Uint8Array<ArrayBuffer>);
    // The browser puts the written bytes into the file only on closing.
    await writing.close();
    return { writeFolderName: folder.name, fileName: name };
  },
};
