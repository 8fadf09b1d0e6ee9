import { sportNameDisplayLabel } from '#/backend/catalogues/sports';
import type { LibraryExercise, LibraryFolder } from '#/backend/types';
import { searchKey } from '#/locale/searchKey';
import { getLocale } from '#/locale/translate';

/** A folder as the screen shows it. */
export interface ShownFolder extends LibraryFolder {
  collapsed: boolean;
}

export const ALL_SPORTS = 'all';

/** What a search finds of folders and workouts, made once for each of them and language. */
const keys = new WeakMap<object, { locale: string; key: string }>();

function keyOf(item: object, texts: () => (string | null | undefined)[]): string {
  const locale = getLocale();
  const known = keys.get(item);
  if (known?.locale === locale) return known.key;
  // Nothing that is typed goes over the end of one of the texts.
  const key = texts()
    .map((text) => searchKey(text ?? ''))
    .join('\n');
  keys.set(item, { locale, key });
  return key;
}

function exerciseTexts({ title, workout_type: type }: LibraryExercise) {
  const sports = [type?.name, type?.english_name];
  const label = sportNameDisplayLabel(type?.english_name || type?.name);
  return [title, [...sports, label].filter(Boolean).join(' ')];
}

/** The folders with what fits of each; a name finds titles, sports and whole folders. */
export function filterLibraryExercises(
  folders: readonly ShownFolder[],
  nameQuery: string,
  sport: string,
): readonly ShownFolder[] {
  const wanted = searchKey(nameQuery);
  if (!wanted && sport === ALL_SPORTS) return folders;
  return folders.flatMap((folder) => {
    const whole = keyOf(folder, () => [folder.lib_name]).includes(wanted);
    const exercises = (folder.exercises ?? []).filter(
      (exercise) =>
        (sport === ALL_SPORTS || String(exercise.workout_type?.id ?? '') === sport) &&
        (whole || keyOf(exercise, () => exerciseTexts(exercise)).includes(wanted)),
    );
    return exercises.length > 0 ? [{ ...folder, exercises, collapsed: false }] : [];
  });
}
