/*
 * Stands in for a phone's file package with a temporary folder on the computer's own disk, so that
 * code written for phones runs under Node. Entries hold a file address, which `at` turns into a
 * path before it reaches `fs`. What returns a promise goes through `later` and touches the disk
 * only some 2 ms after the call; the rest acts at once. `writeSync` and `write` also draw on the
 * shared `disk.room`, which copies, deletions and open handles leave as it is.
 */
import { hash } from 'node:crypto';
import * as fs from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

/** The file package of phones over a real folder: what answers by a promise happens after the call. */
const root = pathToFileURL(fs.mkdtempSync(join(tmpdir(), 'xelto-phone-'))).href;

/** How many bytes still find room. */
export const disk = { room: 1e9 };

const at = (uri: string) => fileURLToPath(uri);
const look = (uri: string) => fs.statSync(at(uri), { throwIfNoEntry: false });

const later = async <T>(work: () => T): Promise<T> => {
  await new Promise((resolve) => setTimeout(resolve, 2));
  return work();
};

class Entry {
  uri: string;
  constructor(...parts: (string | Entry)[]) {
    this.uri = parts.map((part) => (part instanceof Entry ? part.uri : part)).join('/');
  }
  get name() {
    return this.uri.slice(this.uri.lastIndexOf('/') + 1);
  }
  delete() {
    fs.rmSync(at(this.uri), { recursive: true });
  }
  moveSync(to: Entry) {
    // Node's rename would silently replace a file that is there already.
    if (look(to.uri)) throw new Error('Destination already exists');
    fs.renameSync(at(this.uri), at(to.uri));
  }
  copy(to: Entry) {
    return later(() => fs.copyFileSync(at(this.uri), at(to.uri)));
  }
}

export enum FileMode {
  ReadOnly = 'r',
  ReadWrite = 'r+',
}

export class File extends Entry {
  get exists() {
    return look(this.uri)?.isFile() ?? false;
  }
  get size() {
    return look(this.uri)?.size ?? 0;
  }
  get lastModified() {
    return look(this.uri)?.mtimeMs ?? null;
  }
  create() {
    fs.mkdirSync(dirname(at(this.uri)), { recursive: true });
    fs.writeFileSync(at(this.uri), '', { flag: 'wx' });
  }
  /** As on Android, only texts fail on a full disk: of bytes it takes what finds room. */
  writeSync(content: string | Uint8Array) {
    // With room for 3 bytes, 'hello' leaves 'hel' on the disk, brings the room to 0 and throws;
    // the same 5 bytes as a Uint8Array end the same way without an error.
    const found = Buffer.from(content).subarray(0, disk.room);
    disk.room -= found.length;
    fs.writeFileSync(at(this.uri), found);
    if (typeof content === 'string' && found.length < content.length)
      throw new Error('write failed');
  }
  write(content: string | Uint8Array) {
    return later(() => this.writeSync(content));
  }
  digest(algorithm: string) {
    return later(() => hash(algorithm, fs.readFileSync(at(this.uri))));
  }
  text() {
    return later(() => fs.readFileSync(at(this.uri), 'utf8'));
  }
  bytes() {
    return later(() => new Uint8Array(fs.readFileSync(at(this.uri))));
  }
  /**
   * 'w+' would empty an existing file, so it serves only a missing one; opened read-only, a
   * missing file throws.
   */
  open(mode = FileMode.ReadWrite) {
    // As on Android, a missing file is made when it could be written to.
    const handle = fs.openSync(at(this.uri), this.exists || mode === 'r' ? mode : 'w+');
    return {
      offset: 0,
      size: this.size,
      close: () => fs.closeSync(handle),
      readBytes(length: number) {
        const bytes = new Uint8Array(length);
        // The offset is read after the delay and isn't moved on here, so the caller sets it and
        // leaves it alone until the promise settles. Asking for 10 bytes at offset 4 of a 6-byte
        // file gives 2.
        return later(() => bytes.subarray(0, fs.readSync(handle, bytes, 0, length, this.offset)));
      },
      writeBytes(bytes: Uint8Array) {
        return later(() => void fs.writeSync(handle, bytes, 0, bytes.length, this.offset));
      },
    };
  }
}

export class Directory extends Entry {
  create() {
    fs.mkdirSync(at(this.uri), { recursive: true });
  }
  list() {
    return fs.readdirSync(at(this.uri)).map((name) => new File(this, name));
  }
}

export const Paths = {
  document: new Directory(root),
  cache: new Directory(root),
  info(uri: string) {
    const found = look(uri);
    return { exists: found !== undefined, isDirectory: found?.isDirectory() ?? null };
  },
  get availableDiskSpace() {
    return disk.room;
  },
};
