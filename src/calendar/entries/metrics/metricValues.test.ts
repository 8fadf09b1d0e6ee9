import { expect, test } from 'vitest';
import { changedValues, type EnteredValues, isWrong, newValues } from './metricValues';

const items = [{ id: 3, fa_name: 'کم' }];
const weight = { metric_type_id: 1, name: 'Weight', data_type: 'number' };
const injury = { metric_type_id: 2, name: 'Injury', data_type: 'text' };
const mood = { metric_type_id: 4, name: 'Mood', data_type: 'select', metric_type_items: items };

test.each<[typed: string, sent: string | undefined]>([
  ['72.5', '72.5'],
  ['۷۲٫۵', '72.5'],
  ['72,5', '72.5'],
  ['-1.2', '-1.2'],
  ['', undefined],
  ['1,200', 'refused'],
  ['72 kg', 'refused'],
])('a typed "%s" is sent as %s', (typed, sent) => {
  const entered = { 1: typed };
  const value = isWrong(weight, entered) ? 'refused' : newValues([weight], entered)[0]?.value;
  expect(value).toBe(sent);
});

test('a new set holds what was entered, a choice by its id', () => {
  const entered: EnteredValues = { 1: '', 2: ' knee ', 4: 3 };
  expect(newValues([weight, injury, mood], entered)).toEqual([
    { metric_type_id: 2, value: 'knee' },
    { metric_type_id: 4, value: '3' },
  ]);
  expect([weight, injury, mood].some((metric) => isWrong(metric, entered))).toBe(false);
});

test('a changed set keeps what wasn’t touched and takes back what was emptied', () => {
  const stored = [
    { ...weight, value: 72.5, user_metric_data_id: 11 },
    { ...weight, metric_type_id: 9, value: '7:30', user_metric_data_id: 12 },
    { ...injury, value: 'knee', user_metric_data_id: 13 },
    { ...mood, value: null, user_metric_data_id: null },
    { ...injury, metric_type_id: 8, value: null },
  ];
  const sent = changedValues(stored, { 2: '', 4: 3, 8: '' });
  expect(sent.map((each) => Object.values(each))).toEqual([
    [1, '72.5', 11],
    [9, '7:30', 12],
    [2, 'null', 13],
    [4, '3', null],
  ]);
});

test('a value that was typed back as it was stays as somebody else has it by now', () => {
  const opened = [{ ...weight, value: '72.50' }, injury];
  const newest = [{ ...weight, value: '71.00' }, injury];
  const sent = changedValues(newest, { 1: '۷۲٫۵', 2: 'knee' }, { opened });
  expect(sent.map(({ value }) => value)).toEqual(['71.00', 'knee']);
});
