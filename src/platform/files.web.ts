import type { FileSystem } from './files';

const none = async (): Promise<never> => {
  throw new Error('This browser has no files of the app');
};

/** A page has no directories of its own: what would lie in a file is kept elsewhere or not at all. */
export const files: FileSystem = {
  documents: null,
  caches: null,
  exists: async () => false,
  size: none,
  writtenAt: none,
  readText: none,
  writeText: none,
  readBytes: none,
  writeBytes: none,
  appendBytes: none,
  makeDirectory: none,
  list: async () => [],
  remove: async () => undefined,
  move: none,
  freeSpace: async () => 0,
};
