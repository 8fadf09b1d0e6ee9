/*
 * Feeds one workout to `readStructure` in several stored forms and expects the same blocks each
 * time, then checks how odd kinds and units are settled and which values give no workout at all.
 */
import { expect, test } from 'vitest';
import { readStructure } from './readStructure';

/**
 * `garminTarget` keeps its null through the reading: only `steps` and `targets` are cleared of
 * holes.
 */
const easy = {
  name: 'Easy',
  length: { value: 10, unit: 'minute' },
  targets: [{ minValue: 50, maxValue: 60 }],
  garminTarget: { zones: [1, null] },
};
const single = { type: 'step', length: { value: 1, unit: 'repetition' }, steps: [easy] };
const repeated = { type: 'repetition', length: { value: 3 }, steps: [easy, { name: 'Hard' }] };
const blocks = [single, repeated];
const settings = { primaryIntensityMetric: 'percentOfFtp', source: 'coach' };

/**
 * Leaves gaps between the places: `[a, b]` becomes `{ 0: a, 2: b }`.
 */
const numbered = (list: readonly unknown[]) =>
  Object.fromEntries(list.map((item, at) => [2 * at, item]));

test.each<[string, unknown, object?]>([
  ['as the app writes them', { ...settings, structure: blocks }, settings],
  ['as a text', JSON.stringify({ ...settings, structure: blocks }), settings],
  ['as a text in a record', { ...settings, structure: JSON.stringify(blocks) }, settings],
  ['as a bare list', blocks],
  [
    'as records with numbers for names',
    numbered([
      { ...single, steps: numbered([{ ...easy, targets: numbered(easy.targets) }]) },
      { ...repeated, steps: numbered([null, ...repeated.steps]) },
    ]),
  ],
  [
    'with holes',
    [
      null,
      { ...single, steps: [null, { ...easy, targets: [null, ...easy.targets] }, 'x'] },
      { ...single, steps: [null] },
      { ...single, steps: { 0: null } },
      repeated,
    ],
  ],
  ['with a record in place of a list', [{ ...single, steps: easy }, repeated]],
])('steps that are stored %s are read alike', (_, stored, own = {}) => {
  // Cloned, since `readStructure` writes into the records it is given and the rows share theirs.
  expect(readStructure(structuredClone(stored))).toEqual({ ...own, structure: blocks });
});

test('what names a kind or a unit is a text', () => {
  // A list is no text and becomes null, while the number 5 becomes '5'. The block stays because
  // its `steps` were empty from the start, not emptied by the reading.
  const odd = { type: ['step'], intensityClass: 5, length: { value: 9, unit: ['s'] }, steps: [] };
  const target = { minValue: 50, unit: {}, type: null };
  expect(readStructure([{ ...odd, targets: [target] }])?.structure).toEqual([
    {
      type: null,
      intensityClass: '5',
      length: { value: 9, unit: null },
      steps: [],
      targets: [{ ...target, unit: null }],
    },
  ]);
});

test.each([null, '', '{', 'soon', 7])('%j holds no steps', (stored) => {
  expect(readStructure(stored)).toBeNull();
});
