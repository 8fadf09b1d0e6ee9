import { afterEach, beforeAll, expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { filterLibraryExercises, type ShownFolder } from './filterLibraryExercises';
import { formatLibraryDistance, formatLibraryDuration, librarySportLabel } from './libraryFormats';

beforeAll(loadAllTexts);
afterEach(() => setRuntimeLocale('fa'));

const run = { id: 1, name: 'دویدن', english_name: 'Run' };
const folders: ShownFolder[] = [
  {
    id: 1,
    lib_name: 'کوهستان',
    collapsed: true,
    exercises: [
      { id: 11, title: 'INTERVAL ۵×۴', workout_type: run },
      {
        id: 12,
        title: 'تپه‌نوردی',
        workout_type: { id: 4, name: 'چندگانه', english_name: 'Brick' },
      },
      { id: 13, title: 'نرمش' },
    ],
  },
  { id: 2, lib_name: 'خالی', collapsed: true },
];

test.each([
  ['interval', 'all', [11]],
  ['5×4', 'all', [11]],
  ['تپه نوردي', 'all', [12]],
  ['كوهستان', 'all', [11, 12, 13]],
  ['کوهستان', '1', [11]],
  ['دوندگی', 'all', [11]],
  ['brick', 'all', [12]],
  [' ', '4', [12]],
  ['', '9', undefined],
  ['خالی', 'all', undefined],
])('searching %j among the sport %s finds %j', (query, sport, ids) => {
  const [found, ...others] = filterLibraryExercises(folders, query, sport);
  expect(found?.exercises?.map(({ id }) => id)).toEqual(ids);
  expect(others).toEqual([]);
  if (found) expect(found.collapsed).toBe(false);
});

test('without a filter the folders stay as they are', () => {
  expect(filterLibraryExercises(folders, ' \u200c', 'all')).toBe(folders);
});

test('a sport is found by its name in the language in use', () => {
  expect(filterLibraryExercises(folders, 'دوندگی', 'all')).toHaveLength(1);
  setRuntimeLocale('ar');
  expect(filterLibraryExercises(folders, 'الجري', 'all')).toHaveLength(1);
});

test.each([
  [12_500, '12.5'],
  ['3333', '3.33'],
  [1_500_000, '1500'],
  [0, '0'],
  [-1, '—'],
  ['', '—'],
  ['far', '—'],
  [undefined, '—'],
])('%j metres are %s km', (metres, text) => {
  expect(formatLibraryDistance(metres)).toBe(text);
});

test.each([
  [5400, '1 ساعت 30 دقیقه', '1 h 30 m'],
  [3661, '1 ساعت 1 دقیقه', '1 h 1 m'],
  [3600, '1 ساعت', '1 h'],
  ['3599', '59 دقیقه', '59 m'],
  [45, '45 ثانیه', '45 s'],
  [0.4, '0 ثانیه', '0 s'],
  [0, '—', '—'],
  [null, '—', '—'],
])('%j seconds are %s', (seconds, persian, english) => {
  expect(formatLibraryDuration(seconds)).toBe(persian);
  setRuntimeLocale('en');
  expect(formatLibraryDuration(seconds)).toBe(english);
});

test('hours and minutes are in Arabic, too', () => {
  setRuntimeLocale('ar');
  expect(formatLibraryDuration(5100)).toBe('1 س 25 د');
});

test.each([
  [run, 'دویدن', 'Run'],
  [{ english_name: ' BRICK ' }, 'تمرین چندگانه (شنا، دو، دوچرخه)', 'Multisport (swim, run, bike)'],
  [{ english_name: 'Swim' }, 'شنا', 'Swim'],
  [undefined, '—', '—'],
])('%j is called %s', (type, persian, english) => {
  expect(librarySportLabel(type)).toBe(persian);
  setRuntimeLocale('en');
  expect(librarySportLabel(type)).toBe(english);
});
