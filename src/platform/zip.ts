import { Unzip, UnzipInflate } from 'fflate';
import type { FileSystem } from './files';

export interface UnzipLimits {
  entries: number;
  bytes: number;
}

const CHUNK = 256 * 1024;

/**
 * Unpacks an archive into a folder piece by piece, so that neither is ever whole in memory.
 * An entry that would leave the folder, or more content than the limits allow, fails it all.
 */
export async function unzipFile(
  files: FileSystem,
  archive: string,
  folder: string,
  limits: UnzipLimits,
): Promise<void> {
  const total = await files.size(archive);
  const pieces: { path: string; bytes: Uint8Array }[] = [];
  let entries = 0;
  let unpacked = 0;
  let failure: Error | undefined;

  const unzip = new Unzip((file) => {
    entries += 1;
    if (entries > limits.entries) throw new Error('The archive holds too many files');
    const path = safeEntryPath(file.name);
    if (path.endsWith('/')) return;
    file.ondata = (error, bytes) => {
      if (error) failure = error;
      unpacked += bytes?.length ?? 0;
      if (unpacked > limits.bytes) throw new Error('The archive unpacks to more than allowed');
      pieces.push({ path: `${folder}/${path}`, bytes: bytes ?? new Uint8Array() });
    };
    file.start();
  });
  unzip.register(UnzipInflate);

  await files.makeDirectory(folder);
  for (let from = 0; from < total; from += CHUNK) {
    const length = Math.min(CHUNK, total - from);
    unzip.push(await files.readBytes(archive, from, length), from + length >= total);
    if (failure) throw failure;
    for (const piece of pieces.splice(0)) await files.appendBytes(piece.path, piece.bytes);
  }
  if (entries === 0) throw new Error('The archive is empty or damaged');
}

/** The entry's path inside the folder, or a failure for one that points anywhere else. */
export function safeEntryPath(name: string): string {
  const path = name.replaceAll('\\', '/');
  const steps = path.split('/');
  if (
    path.startsWith('/') ||
    /^[a-z]:/i.test(path) ||
    steps.includes('..') ||
    path.includes('\0')
  ) {
    throw new Error('The archive holds a path outside its folder');
  }
  return steps
    .filter((step, at) => (step !== '' || at === steps.length - 1) && step !== '.')
    .join('/');
}
