import { useEffect, useRef, useState } from 'react';
import { isRefused } from '#/backend/http/errors';
import { useAppSelector } from '#/backend/store/store';
import type { Id, LibraryFolder } from '#/backend/types';
import { animateNextLayout } from '#/design/controls/layoutAnimation';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { tellFailure } from '#/shell/chrome/tellFailure';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useLoad } from '#/shell/requests/useLoad';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useSaves } from '#/shell/requests/useSignals';
import type { ShownFolder } from './filterLibraryExercises';
import { createLibraryWriter, keptLibrary, readLibrary } from './libraryWrites';

const closed = (folder: LibraryFolder): ShownFolder => ({ ...folder, collapsed: true });

/** A list that takes the place of the phone's copy, with what was opened meanwhile. */
const inPlaceOf = (copy: ShownFolder[], found: LibraryFolder[]): ShownFolder[] =>
  found.map((folder) => ({
    ...folder,
    collapsed: copy.find(({ id }) => id === folder.id)?.collapsed ?? true,
  }));

interface Change {
  send: () => Promise<unknown>;
  /** What becomes of the folders once the server has accepted it. */
  edit: (folders: LibraryFolder[]) => LibraryFolder[];
  /** The keys of the title and the text that tell of the success. */
  said: [title: TextKey, text: TextKey];
}

/** The folders of the signed-in user with the saved workouts in them, and what can be done to them. */
export function useLibrary() {
  const userId = useAppSelector(({ Me }) => Me?.user?.id);
  const { busy, write, startRead } = useRequestGuard();
  const [copy] = useState(keptLibrary);
  const [folders, setFolders] = useState<ShownFolder[]>(() => copy?.map(closed) ?? []);
  /** The phone's copy is all that there is to show yet. */
  const [showsCopy, setShowsCopy] = useState(copy !== undefined);
  const [refreshing, setRefreshing] = useState(false);
  const [writer] = useState(createLibraryWriter);
  const changes = useRef(0);
  const show = (found: LibraryFolder[]) => {
    setFolders((before) => (showsCopy ? inPlaceOf(before, found) : found.map(closed)));
    setShowsCopy(false);
  };
  /** A list that was asked for before a change is asked for again. */
  const read = async (): Promise<LibraryFolder[]> => {
    const before = changes.current;
    const found = await readLibrary();
    return before === changes.current ? found : read();
  };
  const { loading, error, load } = useLoad({ startRead, read, show });
  useSaves(userId, () => void load());
  const staysCopy = showsCopy && error !== undefined && !isRefused(error);
  useEffect(() => {
    if (staysCopy) tellFailure(error);
  }, [staysCopy, error]);

  const refresh = async () => {
    setRefreshing(true);
    setShowsCopy(false);
    await load();
    setRefreshing(false);
  };

  /** Answers whether the server has accepted it. */
  const change = ({ send, edit, said: [title, text] }: Change) =>
    write(async (answer) => {
      try {
        await send();
      } catch (failure) {
        await reportFailure(failure, answer);
        return false;
      }
      changes.current += 1;
      if (!answer.isSameSession()) return true;
      Toaster({ type: 'success', text1: t(title), text2: t(text) });
      setFolders((all) => edit(all).map(closed));
      // What was changed is on the screen already, so a list that doesn't come is no failure.
      const found = await read().catch(() => undefined);
      if (found && answer.isCurrent()) show(found);
      return true;
    });

  return {
    folders,
    showsCopy,
    loading: loading && !refreshing && !showsCopy,
    error: staysCopy ? undefined : error,
    load: () => void load(),
    refreshing,
    refresh: () => void refresh(),
    busy,
    write,
    toggle(id: Id) {
      animateNextLayout();
      setFolders((all) =>
        all.map((each) => (each.id === id ? { ...each, collapsed: !each.collapsed } : each)),
      );
    },
    addFolder(lib_name: string) {
      let id: number | undefined;
      return change({
        async send() {
          id = await writer.addFolder(lib_name, folders);
        },
        edit: (all) => (id === undefined ? all : [...all, { id, lib_name }]),
        said: ['native.n86a68c618943', 'native.naf811d12144a'],
      });
    },
    renameFolder: (id: Id, lib_name: string) =>
      change({
        send: () => writer.renameFolder(id, lib_name),
        edit: (all) => all.map((each) => (each.id === id ? { ...each, lib_name } : each)),
        said: ['native.nccd3d5a9d4bd', 'native.n1d047b4c1e5c'],
      }),
    deleteFolder: (id: Id) =>
      change({
        send: () => writer.deleteFolder(id),
        edit: (all) => all.filter((each) => each.id !== id),
        said: ['native.n1443bc3d141b', 'native.ne4ecfa5274be'],
      }),
    deleteExercise: (id: Id) =>
      change({
        send: () => writer.deleteExercise(id),
        edit: (all) =>
          all.map((each) => ({
            ...each,
            exercises: each.exercises?.filter((exercise) => exercise.id !== id),
          })),
        said: ['native.n1443bc3d141b', 'native.n5458187e11c6'],
      }),
  };
}

export type LibraryState = ReturnType<typeof useLibrary>;
