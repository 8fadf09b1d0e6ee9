/*
 * Runs the Android storage code against a make-believe watch. `watch.items` is a folder tree laid
 * out flat, and an item's place in it ends its address, which is how the mocked file system finds
 * it. Listings grow with each look, and calls that would be slow on a real watch throw. Each test
 * gets a new tree and fake timers, which `done` runs through.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { usbStorage } from './usbStorage.ts';

/** Folders hold others, files have a size. */
interface Item {
  name: string;
  holds?: Item[];
  size?: number;
}

/**
 * Hoisted, since the mock factories below are moved above the imports and use it.
 */
const watch = vi.hoisted(() => ({
  items: [] as Item[],
  shown: new Map<string, number>(),
  copied: '',
  written: [] as string[],
}));

vi.mock('./device', () => ({ platformName: 'android' }));
vi.mock('./kv', () => ({ asyncStore: {} }));
vi.stubGlobal('requestIdleCallback', setTimeout);
// A watch as Android shows it: by numbers, and each look finds some more of a folder.
vi.mock('expo-file-system', () => {
  class Entry {
    readonly uri: string;
    constructor(...parts: (string | Entry)[]) {
      this.uri = parts.map((part) => (part instanceof Entry ? part.uri : part)).join('/');
    }
    exists = true;
    get item(): Item {
      const found = watch.items[Number(this.uri.split('/').pop())];
      if (!found) throw new Error(`${this.uri} isn't on the watch`);
      return found;
    }
  }
  class File extends Entry {
    lastModified = 0;
    get size() {
      return this.item.size;
    }
    async write(bytes: Uint8Array) {
      watch.written.push(`${this.uri}: ${bytes}`);
    }
  }
  class Directory extends Entry {
    create() {}
    delete() {}
    list() {
      // Stands for the copy that tells a numbered folder's name: the list holds one file named
      // after the folder copied last.
      if (this.uri.startsWith('caches')) return [new File('caches', watch.copied)];
      // The first look shows 10 items, the second 30, the third 50.
      const shown = (watch.shown.get(this.uri) ?? -10) + 20;
      watch.shown.set(this.uri, shown);
      return (this.item.holds ?? []).slice(0, shown).map((each) => {
        const uri = `content://watch/${watch.items.indexOf(each)}`;
        return each.holds ? new Directory(uri) : new File(uri);
      });
    }
    info() {
      if (this.item.holds?.some(({ holds }) => holds)) throw new Error('It counts up everything');
      return { files: this.item.holds?.map(({ name }) => name) };
    }
    async copy() {
      if (this.item.holds?.some(({ size = 0 }) => size > 100_000))
        throw new Error('It copies maps');
      watch.copied = this.item.name;
    }
    createFile(name: string) {
      return new File(this.uri, name);
    }
  }
  return { File, Directory, Paths: { cache: 'caches' } };
});

const files = (count: number, ending: string, size = 50): Item[] =>
  Array.from({ length: count }, (_, at) => ({ name: `${at}.${ending}`, size }));

beforeEach(() => {
  const garmin = [
    ...files(12, 'xml'),
    { name: 'Maps', holds: files(1, 'img', 2e9) },
    { name: 'Activity', holds: files(35, 'fit') },
    { name: 'Courses', holds: [] },
    { name: 'NewFiles', holds: files(1, 'fit') },
  ];
  const root = { name: 'Internal storage', holds: [{ name: 'GARMIN', holds: garmin }] };
  // Parents come before what they hold: the root is 0, GARMIN 1 and its xml files 2 to 13.
  const all = (item: Item): Item[] => [item, ...(item.holds ?? []).flatMap(all)];
  watch.items = all(root);
  watch.shown.clear();
  vi.useFakeTimers();
  return () => void vi.useRealTimers();
});

async function done<T>(work: Promise<T> | undefined): Promise<T | undefined> {
  // The timers have to run before the work is awaited, or its pauses between looks would never
  // end.
  await vi.runAllTimersAsync();
  return work;
}

it('finds every activity of a watch without counting up all that it holds', async () => {
  const listing = await done(usbStorage()?.listFitFiles('content://watch/0'));
  // 35 from Activity and one from NewFiles.
  expect(listing?.files).toHaveLength(36);
  // The looks at Activity give 10, 30 and 35 items, so this last one is missing if the search
  // stops early.
  expect(listing?.files[34]).toMatchObject({ name: '34.fit', size: 50 });
});

it('writes a workout where the watch takes it in', async () => {
  const written = await done(
    usbStorage()?.writeFitFileToDevice('content://watch/0', 'a.fit', 'AQI='),
  );
  expect(written).toEqual({ writeFolderName: 'NewFiles', fileName: 'a.fit' });
  const place = watch.items.findIndex(({ name }) => name === 'NewFiles');
  // `AQI=` is base64 for the bytes 1 and 2.
  expect(watch.written).toEqual([`content://watch/${place}/a.fit: 1,2`]);
});
