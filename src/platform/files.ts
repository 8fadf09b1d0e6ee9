import { Directory, File, Paths } from 'expo-file-system';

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
  readText(path: string): Promise<string>;
  /** Replaces the file as a whole: a reader sees the old text or the new one. */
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
 * Fails with the code of a full disk where it is one: each system has words of its own for that, and
 * none of them a code.
 */
function failedWrite(error: unknown, length: number): never {
  if (Paths.availableDiskSpace > length) throw error;
  throw Object.assign(new Error('No space left on this phone'), { code: 'ENOSPC' });
}

function makeFile(path: string): File {
  const file = new File(path);
  if (!file.exists) file.create({ intermediates: true });
  return file;
}

/**
 * No phone replaces a file in one step here: the old one is deleted first. A whole new text waits
 * under this name meanwhile, and takes its place at the next look if the app was killed between.
 */
const waiting = (path: string): string => `${path}.new`;

async function takePlace(path: string): Promise<void> {
  if (Paths.info(path).exists || !Paths.info(waiting(path)).exists) return;
  await new File(waiting(path)).move(new File(path));
}

export const files: FileSystem = {
  documents: noSlash(Paths.document.uri),
  caches: noSlash(Paths.cache.uri),
  async exists(path) {
    await takePlace(path);
    return Paths.info(path).exists;
  },
  size: async (path) => new File(path).size ?? 0,
  writtenAt: async (path) => new File(path).lastModified ?? 0,
  async readText(path) {
    await takePlace(path);
    return new File(path).text();
  },
  async writeText(path, text) {
    const part = makeFile(`${path}.part`);
    part.write(text);
    await files.move(part.uri, waiting(path));
    await files.move(waiting(path), path);
  },
  async readBytes(path, from = 0, length) {
    if (length === undefined && from === 0) return new File(path).bytes();
    const handle = new File(path).open();
    try {
      handle.offset = from;
      return handle.readBytes(length ?? Math.max(0, (handle.size ?? 0) - from));
    } finally {
      handle.close();
    }
  },
  async writeBytes(path, bytes) {
    try {
      makeFile(path).write(bytes);
    } catch (error) {
      failedWrite(error, bytes.length);
    }
  },
  async appendBytes(path, bytes) {
    const handle = makeFile(path).open();
    try {
      handle.offset = handle.size ?? 0;
      handle.writeBytes(bytes);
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
  async move(from, to) {
    if (Paths.info(to).exists) entry(to).delete();
    const source = entry(from);
    await (source instanceof Directory
      ? source.move(new Directory(to))
      : source.move(new File(to)));
  },
  freeSpace: async () => Paths.availableDiskSpace,
};
