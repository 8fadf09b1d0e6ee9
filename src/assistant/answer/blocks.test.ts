/*
 * Feeds hand-made blocks, sound and odd ones, to the reader and checks what would be drawn:
 * labels, the axis of time, single cells, repeated blocks and the line about coverage. The small
 * builders below give a complete line chart of one value, so a case names just what differs. The
 * language is set back to English before each test, as labels and texts depend on it.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import type { AssistantBlock } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { cellText, coverageText, readBlock, uniqueAssistantBlocks } from './blocks';

beforeAll(loadAllTexts);
beforeEach(() => setRuntimeLocale('en'));

const columns = [
  { key: 'day', label: 'Day' },
  { key: 'power', label: 'Power', unit: 'W' },
  { key: 'heart', label: 'Heart', unit: 'bpm' },
];
/**
 * The cast lets a case hold rows and keys that the type forbids, as a model may send them.
 */
const block = (rows: unknown, more: Partial<AssistantBlock> = {}) =>
  ({
    id: 1,
    type: 'line',
    x_key: 'day',
    value_keys: ['power'],
    dataset: { columns, rows },
    ...more,
  }) as AssistantBlock;
/**
 * Power comes as text, "0.5" for the first row and "1.5" for the second, so reading it as a number
 * is tested as well.
 */
const days = (...along: unknown[]) => along.map((day, at) => ({ day, power: `${at}.5` }));

// Times need a line chart, a readable place for every row and some distance between them. The same
// day twice has no distance, and a table is no line, so both keep their labels but get no times.
// Watts beside beats per minute share no axis, which leaves no plot at all.
test.each<[string, AssistantBlock, labels: string[] | undefined, timed: boolean]>([
  ['dates', block(days('2025-03-21', '2025-03-24')), ['21/3', '24/3'], true],
  ['two years', block(days('2023-03-21', '2025-03-24')), ['3/2023', '3/2025'], true],
  ['one day only', block(days('2025-03-21', '2025-03-21')), ['21/3', '21/3'], false],
  ['times', block(days('2025-03-21 08:30:00', '2025-03-21 09:30')), ['08:30', '09:30'], true],
  ['words', block(days('Week 1', 'Week 2')), ['Week 1', 'Week 2'], false],
  ['no days', block(days('2025-13-45', null)), ['2025-13-45', ''], false],
  ['a table', block(days('2025-03-21', '2025-03-24'), { type: 'table' }), ['21/3', '24/3'], false],
  ['two units', block(days('a'), { value_keys: ['power', 'heart'] }), undefined, false],
  ['unknown columns', block(days('a'), { value_keys: ['constructor'] }), undefined, false],
  ['no number', block([{ day: 'a', power: null }]), undefined, false],
  ['odd rows', block([null, 'x', ...days('a')]), ['a'], false],
])('draws %s as far as that is possible', (_, given, labels, timed) => {
  const plot = readBlock(given)?.plot;
  expect(plot?.labels).toEqual(labels);
  expect(plot?.times !== undefined).toBe(timed);
  // Also holds for the odd rows: null and "x" are dropped before plotting, so the first value is
  // still 0.5.
  if (plot) expect(plot.series[0]?.values[0]).toBe(0.5);
});

test('times of a day stand as far apart as they are, however they are written', () => {
  // The second is 1.5 s after the first. The third is 12:00:02 at three and a half hours ahead,
  // thus 08:30:02 in UTC, 2 s after the first. The one without a zone counts as UTC.
  const written = ['2025-03-21 08:30:00', '2025-03-21T08:30:01.5Z', '2025-03-21T12:00:02+03:30'];
  const { xValues: [first = 0, ...rest] = [] } =
    readBlock(block(days(...written)))?.plot?.times ?? {};
  expect(rest.map((time) => time - first)).toEqual([1500, 2000]);
  expect(new Date(first).toISOString()).toBe('2025-03-21T08:30:00.000Z');
});

test('Persian readers find their own days along the axis', () => {
  setRuntimeLocale('fa');
  // 21 March 2025 is the first day of the first month in the Persian calendar.
  expect(readBlock(block(days('2025-03-21')))?.plot?.labels).toEqual(['1/1']);
});

test('a block without data is none, and a row has only what is in it', () => {
  expect(readBlock(block({ a: 1 }))).toBeUndefined();
  expect(readBlock({ id: 1 })).toBeUndefined();
  expect(cellText({ a: 0.123456 }, { key: 'a' })).toBe('0.123456');
  // Every object inherits `constructor`, so a plain lookup would show a function where the row has
  // no such column.
  expect(cellText({ a: null }, { key: 'constructor' })).toBe('—');
});

test('what repeats an earlier block is left out', () => {
  const rows = days('a');
  const both = { value_keys: ['power', 'heart'] };
  const turned = { value_keys: ['heart', 'power'] };
  const ofAnother = { dataset: { columns, rows, athlete_id: 7 } } as Partial<AssistantBlock>;
  // The second differs from the first only in the order of its keys, which are sorted before
  // comparing, so it goes. The third has the same rows but belongs to another athlete and stays.
  const blocks = [block(rows, both), block(rows, turned), block(rows, { ...both, ...ofAnother })];
  expect(uniqueAssistantBlocks(blocks)).toEqual([blocks[0], blocks[2]]);
  expect(uniqueAssistantBlocks(null)).toEqual([]);
});

test('says how much of the stored data is shown', () => {
  const coverage = { total_samples: 3600, included_samples: 1200, aggregation: 'sample_buckets' };
  const dataset = { coverage: { ...coverage, complete: false, source: 'streams' } };
  const text = coverageText({ id: 1, dataset });
  // The partial text with both counts, the note on buckets and the source are joined by dots; a
  // dataset without coverage gives an empty text instead.
  expect(text).toMatch(/1200.*3600.* · .+ · streams$/);
  expect(coverageText({ id: 1, dataset: {} })).toBe('');
});
