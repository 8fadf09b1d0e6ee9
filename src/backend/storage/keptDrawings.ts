import type { SyncStore } from '#/platform/kv';
import { parseJson } from '#/platform/parseJson';
import type { Id } from '../types';
import { openCopies } from './copyStore';

/** What was drawn of an answer that is too large to be kept, such as a recording. */
export interface KeptDrawing {
  id: Id;
  /** Whose data it shows. */
  owner?: Id;
  /** Says what it was drawn of: of anything else, it is out of date. */
  source: string;
  text: string;
}

const KEY = 'drawings';
const MOST = 200;

/** The newest drawings, in one text: browsers open all of a store at each start. */
export function createKeptDrawings(openStore: () => SyncStore) {
  let opened: SyncStore | undefined;
  let read: { text: string | undefined; drawings: KeptDrawing[] } | undefined;
  const store = () => (opened ??= openStore());

  function all(): KeptDrawing[] {
    const text = store().get(KEY);
    if (read?.text !== text || !read) {
      const drawings = parseJson(text);
      read = { text, drawings: Array.isArray(drawings) ? drawings : [] };
    }
    return read.drawings;
  }

  function write(drawings: KeptDrawing[]): void {
    const text = JSON.stringify(drawings);
    store().set(KEY, text);
    read = { text, drawings };
  }

  return {
    keptDrawing(id: Id, source: string): string | undefined {
      try {
        return all().find((each) => each.id === id && each.source === source)?.text;
      } catch {
        return undefined;
      }
    },

    keepDrawing(drawing: KeptDrawing): void {
      try {
        write([...all().filter(({ id }) => id !== drawing.id), drawing].slice(-MOST));
      } catch {
        // It is drawn anew the next time.
      }
    },

    forgetDrawings(isUnwanted: (owner: string | undefined) => boolean): void {
      try {
        const left = all().filter(({ owner }) => !isUnwanted(owner?.toString()));
        if (left.length < all().length) write(left);
      } catch {
        // They stay, as after a failed read.
      }
    },
  };
}

export const { keptDrawing, keepDrawing, forgetDrawings } = createKeptDrawings(openCopies);
