import { Directory, File, Paths } from 'expo-file-system';
import { fromBase64 } from './base64';
import { platformName } from './device';
import { asyncStore } from './kv';
import { type DeviceFitFile, ownNativeModule, type UsbStorage } from './nativeModules';
import { sleep } from './sleep';
import { takeTurns } from './turns';
import { FIT_FOLDERS_DEEP, isFitName, WORKOUT_FOLDERS } from './usbFolders';

/**
 * The storage of a plugged-in device, or null where phones don't show it. Without the app's own module
 * the user still opens a folder of it, but nobody tells when a device is plugged in.
 */
export const usbStorage = (): UsbStorage | null =>
  platformName === 'android' ? (ownNativeModule('GarminUsbModule') ?? openedFolders) : null;

const KEPT = 'xelto:usb:folder';

const copies = (): Directory => new Directory(Paths.cache, 'usb');

const nameIn = (uri: string): string =>
  decodeURIComponent(uri).replace(/\/$/, '').split(/[/:]/).pop() ?? '';

const isFolder = (item: File | Directory): item is Directory => item instanceof Directory;

/** Most watches number what they hold: no address has a name in it. */
const isNumbered = ({ uri }: File | Directory): boolean => /^\d+$/.test(nameIn(uri));

/** How much of a watch's folder Android shows at once, and how long it takes to read some more. */
const FIRST_ITEMS = 10;
const MORE_ITEMS_MS = 1000;

async function itemsIn(folder: Directory): Promise<(File | Directory)[]> {
  for (let known = FIRST_ITEMS - 1; ; ) {
    const items = folder.list();
    if (items.length <= known || !items.every(isNumbered)) return items;
    known = items.length;
    await sleep(MORE_ITEMS_MS);
  }
}

/**
 * The names of numbered files stand in their folder's own record. To write it, the phone counts up all
 * that lies below, and the app stands still meanwhile: no folder that holds others is asked for one.
 */
function namesOf(folder: Directory, items: readonly (File | Directory)[]): string[] {
  const told = items.every(isNumbered) && !items.some(isFolder) ? folder.info().files : undefined;
  return told?.length === items.length ? told : items.map(({ uri }) => nameIn(uri));
}

interface Folder {
  folder: Directory;
  name: string;
}

const FEW_ITEMS = 5;
const SMALL_FILE = 100_000;

/** A numbered folder tells its name by a copy; one that holds much is not copied, and has none. */
async function nameOf(folder: Directory): Promise<string> {
  if (!isNumbered(folder)) return nameIn(folder.uri);
  const items = folder.list();
  const isSmall = (item: File | Directory) => !isFolder(item) && item.size < SMALL_FILE;
  if (items.length > FEW_ITEMS || !items.every(isSmall)) return '';
  const place = new Directory(copies(), 'name');
  if (place.exists) place.delete();
  place.create({ intermediates: true });
  await folder.copy(place);
  return nameIn(place.list()[0]?.uri ?? '');
}

async function foldersIn(parent: Directory): Promise<Folder[]> {
  const found: Folder[] = [];
  for (const folder of (await itemsIn(parent)).filter(isFolder)) {
    found.push({ folder, name: await nameOf(folder) });
  }
  return found;
}

/** The folder that takes workouts. It holds little, for the device takes in what lies there. */
async function workoutFolder(root: Directory): Promise<Folder | undefined> {
  const top = await foldersIn(root);
  const all = [...top];
  const find = (wanted: string) => all.find(({ name }) => name.toLowerCase() === wanted);
  for (const { folder, name } of top) {
    if (find(WORKOUT_FOLDERS[0])) break;
    if (/^(garmin)?$/i.test(name)) all.push(...(await foldersIn(folder)));
  }
  return WORKOUT_FOLDERS.map(find).find(Boolean);
}

const openedFolders: UsbStorage = {
  getPersistedTreeUri: async () => (await asyncStore.get(KEPT)) ?? null,
  clearPersistedTreeUri: () => asyncStore.remove(KEPT),
  async requestSmartActivitiesAccess(hint) {
    const folder = await Directory.pickDirectoryAsync(hint ?? undefined).catch((error) => {
      if (/cancel/i.test(`${error?.code} ${error?.message}`)) return null;
      throw error;
    });
    if (!folder) return null;
    await asyncStore.set(KEPT, folder.uri);
    return { treeUri: folder.uri };
  },
  async listFitFiles(treeUri) {
    const root = new Directory(treeUri);
    // Whoever plugs the device in again has to open the folder again.
    if (!root.exists) throw Object.assign(new Error('The folder is stale'), { code: 'E_STALE' });
    const found: DeviceFitFile[] = [];
    const nextTurn = takeTurns();
    const search = async (folder: Directory, depth: number): Promise<void> => {
      const items = await itemsIn(folder);
      const names = namesOf(folder, items);
      for (const [at, item] of items.entries()) {
        await nextTurn();
        const name = names[at] ?? '';
        if (isFolder(item)) {
          if (depth < FIT_FOLDERS_DEEP) await search(item, depth + 1);
        } else if (isFitName(name)) {
          const { uri, size, lastModified } = item;
          found.push({ uri, name, size: size ?? 0, lastModified: lastModified ?? 0 });
        }
      }
    };
    await search(root, 0);
    return { folderName: nameIn(root.uri), files: found };
  },
  async copyFitFileToCache(uri, name) {
    const folder = copies();
    folder.create({ intermediates: true, idempotent: true });
    const copy = new File(folder, name);
    if (copy.exists) copy.delete();
    await new File(uri).copy(copy);
    return { name, uri: copy.uri };
  },
  async cleanCache() {
    if (copies().exists) copies().delete();
  },
  async probeStorageLayout(treeUri) {
    const found = await workoutFolder(new Directory(treeUri));
    return { canWrite: found !== undefined, writeFolderUri: found?.folder.uri };
  },
  async writeFitFileToDevice(treeUri, name, base64) {
    const found = await workoutFolder(new Directory(treeUri));
    if (!found) throw new Error('The device has no folder for workouts');
    const file = found.folder.createFile(name, 'application/octet-stream');
    await file.write(fromBase64(base64));
    return { writeFolderName: found.name, fileName: name };
  },
};
