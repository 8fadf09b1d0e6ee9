import { createHash } from 'node:crypto';
import { SharedObject } from './nativeObjects.ts';

const noSlash = (uri: string) => uri.replace(/\/+$/, '');
const bytesOf = (content: string | Uint8Array) =>
  typeof content === 'string' ? new TextEncoder().encode(content) : content.slice();

export type Files = ReturnType<typeof createFiles>;

/** The phone's files, by their addresses, and expo-file-system's way to them. */
export function createFiles() {
  const contents = new Map<string, Uint8Array>();
  const folders = new Set<string>();
  const viewer = { open: async () => {} };

  const inside = (folder: string, names: Iterable<string>) =>
    [...names].filter((uri) => uri.startsWith(`${noSlash(folder)}/`));
  const isFolder = (uri: string) =>
    folders.has(noSlash(uri)) || inside(uri, contents.keys()).length > 0;

  class Entry extends SharedObject {
    uri: string;

    constructor(...parts: (string | Entry)[]) {
      super();
      this.uri = parts.map((part) => noSlash(typeof part === 'string' ? part : part.uri)).join('/');
    }
    validatePath() {}
  }

  class File extends Entry {
    get exists() {
      return contents.has(this.uri);
    }
    get size() {
      return contents.get(this.uri)?.length ?? 0;
    }
    get lastModified() {
      return Date.now();
    }
    private read() {
      const content = contents.get(this.uri);
      if (!content) throw new Error(`${this.uri} does not exist`);
      return content;
    }
    create = () => void contents.set(this.uri, new Uint8Array());
    writeSync = (content: string | Uint8Array) => void contents.set(this.uri, bytesOf(content));
    write = async (content: string | Uint8Array) => this.writeSync(content);
    bytes = async () => this.read().slice();
    text = async () => new TextDecoder().decode(this.read());
    digest = async () => createHash('sha256').update(this.read()).digest('hex');
    delete = () => contents.delete(this.uri);
    copy = async ({ uri }: File) => void contents.set(uri, this.read());
    preview = () => viewer.open();
    moveSync({ uri }: File) {
      contents.set(uri, this.read());
      contents.delete(this.uri);
    }
  }

  class Folder extends Entry {
    get exists() {
      return isFolder(this.uri);
    }
    create = () => void folders.add(noSlash(this.uri));
    delete() {
      for (const uri of inside(this.uri, contents.keys())) contents.delete(uri);
      for (const uri of [noSlash(this.uri), ...inside(this.uri, folders)]) folders.delete(uri);
    }
    listAsRecords() {
      const start = noSlash(this.uri).length + 1;
      const names = inside(this.uri, [...contents.keys(), ...folders]).map(
        (uri) => uri.slice(start).split('/')[0] ?? '',
      );
      return [...new Set(names)].map((name) => {
        const uri = `${noSlash(this.uri)}/${name}`;
        return { uri, isDirectory: isFolder(uri) };
      });
    }
    moveSync(to: Folder) {
      for (const uri of inside(this.uri, contents.keys())) {
        const content = contents.get(uri) as Uint8Array;
        contents.set(noSlash(to.uri) + uri.slice(noSlash(this.uri).length), content);
      }
      this.delete();
      to.create();
    }
  }

  return {
    contents,
    /** What the system shows a file with. */
    viewer,
    module: {
      availableDiskSpace: 1e10,
      cacheDirectory: 'file:///cache/',
      documentDirectory: 'file:///files/',
      info: (uri: string) => ({
        exists: contents.has(uri) || isFolder(uri),
        isDirectory: !contents.has(uri) && isFolder(uri),
      }),
      FileSystemDirectory: Folder,
      FileSystemFile: File,
    },
  };
}
