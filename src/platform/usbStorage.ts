import { Directory, File, Paths } from 'expo-file-system';
import { fromBase64 } from './base64';
import { platformName } from './device';
import { asyncStore } from './kv';
import { type DeviceFitFile, ownNativeModule, type UsbStorage } from './nativeModules';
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

interface Entry {
  item: File | Directory;
  name: string;
}

/** Some devices number their files: the names then stand in the folder's own record alone. */
function entriesOf(folder: Directory): Entry[] {
  const items = folder.list();
  const nameIn = (uri: string) =>
    decodeURIComponent(uri).replace(/\/$/, '').split(/[/:]/).pop() ?? '';
  const names = items.map(({ uri }) => nameIn(uri));
  const told = names.every((name) => /^\d+$/.test(name)) ? (folder.info().files ?? []) : names;
  const shown = told.length === items.length ? told : names;
  return items.map((item, at) => ({ item, name: shown[at] ?? '' }));
}

function workoutFolder(root: Directory): Entry | undefined {
  const inside = entriesOf(root).filter(({ item }) => item instanceof Directory);
  const garmin = inside.find(({ name }) => name.toLowerCase() === 'garmin');
  const all = garmin ? [...inside, ...entriesOf(garmin.item as Directory)] : inside;
  for (const wanted of WORKOUT_FOLDERS) {
    const found = all.find(
      ({ item, name }) => item instanceof Directory && name.toLowerCase() === wanted,
    );
    if (found) return found;
  }
  return undefined;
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
      for (const { item, name } of entriesOf(folder)) {
        await nextTurn();
        if (item instanceof Directory) {
          if (depth < FIT_FOLDERS_DEEP) await search(item, depth + 1);
        } else if (isFitName(name)) {
          const { uri, size, lastModified } = item;
          found.push({ uri, name, size: size ?? 0, lastModified: lastModified ?? 0 });
        }
      }
    };
    await search(root, 0);
    const folderName = decodeURIComponent(root.uri).replace(/\/$/, '').split(/[/:]/).pop() ?? '';
    return { folderName, files: found };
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
    const folder = workoutFolder(new Directory(treeUri));
    return { canWrite: folder !== undefined, writeFolderUri: folder?.item.uri };
  },
  async writeFitFileToDevice(treeUri, name, base64) {
    const folder = workoutFolder(new Directory(treeUri));
    if (!folder) throw new Error('The device has no folder for workouts');
    const file = (folder.item as Directory).createFile(name, 'application/octet-stream');
    await file.write(fromBase64(base64));
    return { writeFolderName: folder.name, fileName: name };
  },
};
