import type { LocalWorkoutType } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { getLocale, t } from '#/locale/translate';

const CREATION_ORDER = [1, 2, 8, 3, 4, 5, 6, 7, 9, 10, 11, 12, 13, 14];
const NOT_CREATED = [6, 10, 11];
const NAMES_NOT_CREATED = /^(race|custom|xc[ -]?ski)$/i;
const ROWING = /rowing|قایقرانی/;

const placeOf = ({ id }: LocalWorkoutType): number => {
  const place = CREATION_ORDER.indexOf(Number(id));
  return place < 0 ? CREATION_ORDER.length : place;
};

const isCreated = ({ id, english_name }: LocalWorkoutType): boolean =>
  !NOT_CREATED.includes(Number(id)) && !NAMES_NOT_CREATED.test(english_name?.trim() ?? '');

/** Rowing goes by several ids. */
function kindOf({ id, english_name, name }: LocalWorkoutType): string {
  const names = `${english_name} ${name}`.toLowerCase().replace(/[\s\u200c-]/g, '');
  return Number(id) === 12 || ROWING.test(names) ? 'rowing' : String(id);
}

/** The sports that a workout can be made for, the common ones first. */
export function workoutTypesForCreation(types: readonly LocalWorkoutType[]): LocalWorkoutType[] {
  const ordered = types.filter(isCreated).sort((one, other) => placeOf(one) - placeOf(other));
  const kinds = new Map<string, LocalWorkoutType>();
  for (const type of ordered) {
    const kind = kindOf(type);
    if (!kinds.has(kind)) kinds.set(kind, type);
  }
  return [...kinds.values()];
}

const typeName = ({ english_name, name }: LocalWorkoutType): string =>
  getLocale() === 'en' ? english_name || name : name || english_name;

const labelled =
  (keys: Readonly<Record<number, TextKey>>) =>
  (type: LocalWorkoutType): string => {
    const key = keys[Number(type.id)];
    return key ? t(key) : typeName(type);
  };

/** How lists and strips call a sport. */
export const workoutTypePickerLabel = labelled({
  4: 'workoutForm.type.brick.label',
  5: 'workoutForm.type.crosstrain.label',
});

/** How its tile calls it, where there is less room. */
export const workoutTileLabel = labelled({
  4: 'workoutForm.type.brick.label',
  5: 'addCalendar.crossTraining',
  9: 'addCalendar.strength',
});
