import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField, answerList, recordsOf } from '#/backend/api/readers';
import { useAppSelector } from '#/backend/store/store';
import type { Answer, Id, LibraryFolder } from '#/backend/types';
import { useLayoutAnimation as animateNextLayout } from '#/design/controls/layoutAnimation';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useLoad } from '#/shell/requests/useLoad';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useSaves } from '#/shell/requests/useSignals';
import type { ShownFolder } from './filterLibraryExercises';

export async function readLibrary(): Promise<LibraryFolder[]> {
  return answerList(await ApiService.getAllLibrary());
}

/** The id of a folder that was just made, wherever the answer has it. */
export const newFolderId = (
  answer: Answer<{ id?: number; library?: { id?: number } }>,
): number | undefined => answerField(answer, 'id') ?? answerField(answer, 'library')?.id;

const closed = (folder: LibraryFolder): ShownFolder => ({
  ...folder,
  exercises: recordsOf(folder.exercises),
  collapsed: true,
});

interface Change<Reply> {
  send: () => Promise<Reply>;
  /** What becomes of the folders once the server has accepted it. */
  edit: (folders: LibraryFolder[], reply: Reply) => LibraryFolder[];
  /** The keys of the title and the text that tell of the success. */
  said: [title: string, text: string];
}

/** The folders of the signed-in user with the saved workouts in them, and what can be done to them. */
export function useLibrary() {
  const userId = useAppSelector(({ Me }) => Me?.user?.id);
  const { busy, write, startRead } = useRequestGuard();
  const [folders, setFolders] = useState<ShownFolder[]>([]);
  const [refreshing, setRefreshing] = useState(false);
  const show = (found: LibraryFolder[]) => setFolders(found.map(closed));
  const { loading, error, load } = useLoad({ startRead, read: readLibrary, show });
  useSaves(userId, () => void load());

  const refresh = async () => {
    setRefreshing(true);
    await load();
    setRefreshing(false);
  };

  const change = <Reply>({ send, edit, said: [title, text] }: Change<Reply>) =>
    write(async (answer) => {
      let reply: Reply;
      try {
        reply = await send();
      } catch (failure) {
        return reportFailure(failure, answer);
      }
      if (!answer.isSameSession()) return;
      Toaster({ type: 'success', text1: t(title), text2: t(text) });
      setFolders((all) => edit(all, reply).map(closed));
      // What was changed is on the screen already, so a list that doesn't come is no failure.
      const found = await readLibrary().catch(() => undefined);
      if (found && answer.isCurrent()) show(found);
    });

  return {
    folders,
    loading: loading && !refreshing,
    error,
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
    addFolder: (lib_name: string) =>
      change({
        send: () => ApiService.addLibrary({ lib_name }),
        edit(all, reply) {
          const id = newFolderId(reply);
          return id === undefined ? all : [...all, { id, lib_name }];
        },
        said: ['native.n86a68c618943', 'native.naf811d12144a'],
      }),
    renameFolder: (id: Id, lib_name: string) =>
      change({
        send: () => ApiService.updateLibrary({ lib_name }, id),
        edit: (all) => all.map((each) => (each.id === id ? { ...each, lib_name } : each)),
        said: ['native.nccd3d5a9d4bd', 'native.n1d047b4c1e5c'],
      }),
    deleteFolder: (id: Id) =>
      change({
        send: () => ApiService.deleteLibrary(id),
        edit: (all) => all.filter((each) => each.id !== id),
        said: ['native.n1443bc3d141b', 'native.ne4ecfa5274be'],
      }),
    deleteExercise: (id: Id) =>
      change({
        send: () => ApiService.deleteExercise(id),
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
