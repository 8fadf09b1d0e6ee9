import { Directory, File, FileMode, Paths } from 'expo-file-system';

export interface DownloadOptions {
  headers?: Record<string, string>;
  signal?: AbortSignal;
  onProgress?: (received: number, total: number) => void;
}

export interface FileSystem {
  /** Directories of the app's own, without a slash at the end; null where there are none. */
  documents: string | null;
  caches: string | null;
  exists(path: string): Promise<boolean>;
  size(path: string): Promise<number>;
  /** When it was last written, in milliseconds as dates count them. */
  writtenAt(path: string): Promise<number>;
  /** In lower-case hexadecimal digits. */
  sha256(path: string): Promise<string>;
  readText(path: string): Promise<string>;
  /**
   * Replaces the file as a whole: a reader sees the old text or the new one. Whoever writes the same
   * file twice waits for the first time to end.
   */
  writeText(path: string, text: string): Promise<void>;
  readBytes(path: string, from?: number, length?: number): Promise<Uint8Array>;
  writeBytes(path: string, bytes: Uint8Array): Promise<void>;
  appendBytes(path: string, bytes: Uint8Array): Promise<void>;
  makeDirectory(path: string): Promise<void>;
  list(path: string): Promise<string[]>;
  /** Deletes a file, or a directory with all it holds; what isn't there is no failure. */
  remove(path: string): Promise<void>;
  move(from: string, to: string): Promise<void>;
  freeSpace(): Promise<number>;
}

const noSlash = (uri: string): string => uri.replace(/\/+$/, '');

function entry(path: string): File | Directory {
  return Paths.info(path).isDirectory ? new Directory(path) : new File(path);
}

/**
 * Writes a whole file or leaves none. A full disk gets a code of its own: each system has words of its
 * own for it, and Android says nothing when a part of the bytes found room.
 */
async function fill(path: string, content: string | Uint8Array): Promise<void> {
  const file = new File(path);
  let failure: unknown;
  try {
    if (!file.exists) file.create({ intermediates: true });
    await file.write(content);
    if (typeof content === 'string' || file.size === content.length) return;
  } catch (error) {
    if (Paths.availableDiskSpace > content.length) failure = error;
  }
  if (file.exists) file.delete();
  throw failure ?? Object.assign(new Error('No space left on this phone'), { code: 'ENOSPC' });
}

/** At once, so that nobody who reads meanwhile finds neither. */
function replace(from: string, to: string): void {
  if (Paths.info(to).exists) entry(to).delete();
  const source = entry(from);
  if (source instanceof Directory) source.moveSync(new Directory(to));
  else source.moveSync(new File(to));
}

/**
 * No phone replaces a file in one step here: the old one is deleted first. A whole new text waits
 * under this name meanwhile, and takes its place at the next look if the app was killed between.
 */
const waiting = (path: string): string => `${path}.new`;

function takePlace(path: string): void {
  if (!Paths.info(path).exists && Paths.info(waiting(path)).exists) replace(waiting(path), path);
}

export const files: FileSystem = {
  documents: noSlash(Paths.document.uri),
  caches: noSlash(Paths.cache.uri),
  async exists(path) {
    takePlace(path);
    return Paths.info(path).exists;
  },
  size: async (path) => new File(path).size ?? 0,
  writtenAt: async (path) => new File(path).lastModified ?? 0,
  sha256: (path) => new File(path).digest('SHA-256'),
  async readText(path) {
    takePlace(path);
    return new File(path).text();
  },
  async writeText(path, text) {
    const part = `${path}.part`;
    await fill(part, text);
    replace(part, waiting(path));
    replace(waiting(path), path);
  },
  async readBytes(path, from = 0, length) {
    if (length === undefined && from === 0) return new File(path).bytes();
    const handle = new File(path).open(FileMode.ReadOnly);
    try {
      handle.offset = from;
      return await handle.readBytes(length ?? Math.max(0, (handle.size ?? 0) - from));
    } finally {
      handle.close();
    }
  },
  writeBytes: fill,
  async appendBytes(path, bytes) {
    const file = new File(path);
    if (!file.exists) file.create({ intermediates: true });
    const handle = file.open();
    try {
      handle.offset = handle.size ?? 0;
      await handle.writeBytes(bytes);
    } finally {
      handle.close();
    }
  },
  async makeDirectory(path) {
    new Directory(path).create({ intermediates: true, idempotent: true });
  },
  list: async (path) => new Directory(path).list().map((item) => item.name),
  async remove(path) {
    for (const left of [path, waiting(path), `${path}.part`]) {
      if (Paths.info(left).exists) entry(left).delete();
    }
  },
  move: async (from, to) => replace(from, to),
  freeSpace: async () => Paths.availableDiskSpace,
};
