import { ApiService } from '#/backend/api/apiService';
import type { ExerciseBody } from '#/backend/api/planCalls';
import { keptOf, type Read, read } from '#/backend/api/read';
import { answerField, answerList, recordsOf } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import type { Answer, Id, LibraryExercise, LibraryFolder } from '#/backend/types';
import { createDraftSender } from '#/shell/requests/createDraftSender';
import { createSender } from '#/shell/requests/createSender';
import { isSamePlan } from '#/workout-model/sameWorkout';

/** The folders of the signed-in user. Only the server answers; the phone's copy may lack steps. */
const library: Read<LibraryFolder[]> = {
  name: 'library',
  ask: () => ApiService.getAllLibrary(),
  kept: () => ApiService.keptLibrary(),
  find: (answer) =>
    answerList(answer).map((folder) => ({ ...folder, exercises: recordsOf(folder.exercises) })),
};

export const readLibrary = (): Promise<LibraryFolder[]> => read(library);

/** An empty one says nothing: folders may have been made since. */
export function keptLibrary(): LibraryFolder[] | undefined {
  const folders = keptOf(library);
  return folders?.length ? folders : undefined;
}

/** The id of a folder that was just made, wherever the answer has it. */
const newFolderId = (
  answer: Answer<{ id?: number; library?: { id?: number } }>,
): number | undefined => answerField(answer, 'id') ?? answerField(answer, 'library')?.id;

const exercisesOf = (folders: readonly LibraryFolder[]): LibraryExercise[] =>
  folders.flatMap(({ exercises }) => exercises ?? []);

/** Changes the user's library, each time once, also when answers get lost. */
export function createLibraryWriter() {
  const sendOnce = createSender();
  const sendExercise = createDraftSender<LibraryExercise>();
  const settle = (
    send: () => Promise<unknown>,
    isDone: (folders: readonly LibraryFolder[]) => boolean,
  ): Promise<void> => sendOnce({ send, hasArrived: async () => isDone(await readLibrary()) });

  return {
    /** Answers the id of the new folder, which is none of the known ones. */
    async addFolder(
      lib_name: string,
      known: readonly LibraryFolder[],
    ): Promise<number | undefined> {
      let id: number | undefined;
      const isNew = (folder: LibraryFolder) =>
        folder.lib_name === lib_name && !known.some((each) => sameId(each.id, folder.id));
      await settle(
        async () => {
          id = newFolderId(await ApiService.addLibrary({ lib_name }));
        },
        (folders) => {
          id = folders.find(isNew)?.id;
          return id !== undefined;
        },
      );
      return id;
    },
    renameFolder: (id: Id, lib_name: string) =>
      settle(
        () => ApiService.updateLibrary({ lib_name }, id),
        (folders) => folders.some((each) => sameId(each.id, id) && each.lib_name === lib_name),
      ),
    deleteFolder: (id: Id) =>
      settle(
        () => ApiService.deleteLibrary(id),
        (folders) => !folders.some((each) => sameId(each.id, id)),
      ),
    /** Answers the folders in which an earlier attempt, which said something else, may stand as well. */
    addExercise(folderId: Id, data: ExerciseBody['data']): Promise<Id[]> {
      const ofFolder = (folders: readonly LibraryFolder[]) =>
        exercisesOf(folders.filter(({ id }) => sameId(id, folderId)));
      return sendExercise({
        owner: folderId,
        content: data,
        send: () => ApiService.addExercise(folderId, { data }),
        known: ofFolder(keptLibrary() ?? []),
        read: async () => ofFolder(await readLibrary()),
        isIn: (added) => added.some((each) => isSamePlan(each, data.exercise)),
      });
    },
    deleteExercise: (id: Id) =>
      settle(
        () => ApiService.deleteExercise(id),
        (folders) => !exercisesOf(folders).some((each) => sameId(each.id, id)),
      ),
  };
}

export type LibraryWriter = ReturnType<typeof createLibraryWriter>;
