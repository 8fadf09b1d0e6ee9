import type { LibraryExercise } from '#/backend/types';
import type { ShownFolder } from './filterLibraryExercises';

/** What the list draws, one under the other. */
export type LibraryRow =
  | { kind: 'folder' | 'empty'; key: string; folder: ShownFolder }
  | { kind: 'exercise'; key: string; exercise: LibraryExercise; place: number };

/** The folders, each open one with its workouts below it. */
export const libraryRows = (folders: readonly ShownFolder[]): LibraryRow[] =>
  folders.flatMap((folder): LibraryRow[] => {
    const header: LibraryRow = { kind: 'folder', key: `folder ${folder.id}`, folder };
    if (folder.collapsed) return [header];
    const { exercises } = folder;
    if (!exercises?.length) return [header, { kind: 'empty', key: `empty ${folder.id}`, folder }];
    return [
      header,
      ...exercises.map((exercise, place) => ({
        kind: 'exercise' as const,
        key: `exercise ${exercise.id}`,
        exercise,
        place,
      })),
    ];
  });
