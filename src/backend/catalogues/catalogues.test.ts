import { afterEach, expect, test } from 'vitest';
import { type LocaleCode, setRuntimeLocale } from '#/locale/translate';
import { enrichSportTypeTree, sportNameDisplayLabel, sportTypeDisplayLabel } from './sports';
import { getLocalWorkoutTypes } from './workoutTypes';

afterEach(() => setRuntimeLocale('fa'));

/** As the server sends a sport with more than the app asks for. */
const run = { id: 3, english_name: 'Run', arabic_name: 'ركض' };

test.each<[LocaleCode, Parameters<typeof sportTypeDisplayLabel>[0], string]>([
  ['fa', undefined, '—'],
  ['fa', { id: 40, name: '  ' }, '—'],
  ['ar', { id: 40, name: ' Padel ' }, 'Padel'],
  ['fa', { id: 3, persian_name: 'دویدن' }, 'دویدن'],
  ['fa', { id: 3 }, 'دوندگی'],
  ['fa', { id: 4 }, 'ورزش\u200cهای چندگانه'],
  ['en', { id: 3, persian_name: 'دویدن', name: 'run' }, 'Running'],
  ['ar', { id: 20 }, 'الترياثلون'],
  ['en', run, 'Running'],
  ['ar', run, 'الجري'],
])('in %s the sport %o is called %s', (locale, sport, label) => {
  setRuntimeLocale(locale);
  expect(sportTypeDisplayLabel(sport)).toBe(label);
});

test.each([
  [' RUN ', 'دوندگی'],
  ['Mountain bike', 'دوچرخه کوهستان'],
  ['rowing', 'پاروسواری'],
  ['constructor', 'constructor'],
  ['Brick', 'Brick'],
])('the name %s is shown as %s', (name, label) => {
  expect(sportNameDisplayLabel(name)).toBe(label);
});

test('the Persian names that the server left out are filled in at every level', () => {
  const tree = [
    { id: 40, persian_name: ' ', child: [] },
    { id: 4, persian_name: 'چند', child: [{ id: 20, name: 'Triathlon' }] },
  ];
  expect(enrichSportTypeTree(tree)).toEqual([
    { id: 40, persian_name: null, child: [] },
    {
      id: 4,
      persian_name: 'چند',
      child: [{ id: 20, name: 'Triathlon', persian_name: 'سه\u200cگانه' }],
    },
  ]);
});

test('workout types follow the language and keep their English name', () => {
  const dayOff = () => getLocalWorkoutTypes().find(({ id }) => id === 7);
  expect(dayOff()).toEqual({ id: 7, english_name: 'Day Off', name: 'روز استراحت' });
  setRuntimeLocale('ar');
  expect(dayOff()).toEqual({ id: 7, english_name: 'Day Off', name: 'يوم راحة' });
});
