import { afterEach, beforeAll, expect, test } from 'vitest';
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { workoutTypePickerLabel, workoutTypesForCreation } from './workoutTypes';

beforeAll(loadAllTexts);
afterEach(() => setRuntimeLocale('fa'));

test('sports are offered in one order, each once, and some not at all', () => {
  const more = [
    { id: 20, english_name: 'XC Ski', name: '' },
    { id: 21, english_name: 'Indoor rowing', name: '' },
    { id: 22, english_name: 'Yoga', name: 'یوگا' },
  ];
  const offered = workoutTypesForCreation([...more, ...getLocalWorkoutTypes()]);
  expect(offered.map(({ id }) => id)).toEqual([1, 2, 8, 3, 4, 5, 7, 9, 12, 13, 14, 22]);
});

test('a sport is called as the language calls it, where it has a name there', () => {
  const yoga = { id: 22, english_name: 'Yoga', name: '' };
  expect(workoutTypePickerLabel(yoga)).toBe('Yoga');
  setRuntimeLocale('en');
  expect(workoutTypePickerLabel({ id: 5, english_name: 'Crosstrain', name: '' })).toBe(
    'Cross-training',
  );
});
