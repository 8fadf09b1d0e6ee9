/*
 * Tries the readers on answers whose payload lies under `data`, under a second `data` or bare, and
 * on bodies that hold none. The casts let in shapes that the types forbid, such as a text where a
 * record belongs.
 */
import { expect, test } from 'vitest';
import type { Answer, Me, Roster } from '#/backend/types';
import {
  answerField,
  answerList,
  answerRecord,
  authorisationAddress,
  withRecords,
} from './readers';

const user = { id: 3 };

// The fourth row fixes the order of search: the outer `data` has user 3 and wins over user 9 in
// the inner one. A null field counts as absent.
test.each([
  ['under data', { data: { user } }, user],
  ['under the inner data', { data: { data: { user } } }, user],
  ['bare', { user }, user],
  ['beside an inner data', { data: { user, data: { user: { id: 9 } } } }, user],
  ['absent', { data: { user: null } }, undefined],
  ['no record', 'Bad gateway', undefined],
  ['nothing', null, undefined],
])('a field %s', (_place, answer, expected) => {
  expect(answerField(answer as Answer<Me>, 'user')).toEqual(expected);
});

// Names that are all digits make a record a list, with its gaps closed: places 0 and 2 give two
// items. With one other name, like `total`, or with no names, it is no list.
test.each([
  ['a list', [user], [user]],
  ['a list with holes', [null, user, 7, [user]], [user]],
  ['a list with places for names', { 0: user, 2: user }, [user, user]],
  ['a record', { 0: user, total: 1 }, []],
  ['an empty record', {}, []],
  ['nothing', undefined, []],
])('a payload keeps only records in %s', (_kind, athletes, expected) => {
  const roster = { athletes, total: 1 } as Roster;
  expect(withRecords(roster, 'athletes')).toEqual({ athletes: expected, total: 1 });
});

test('anything but a list counts as an empty one', () => {
  const read = (answer: unknown) => answerList(answer as Answer<Roster>, 'athletes');
  expect(read({ data: { athletes: [user] } })).toEqual([user]);
  expect(read({ data: { athletes: [null, user] } })).toEqual([user]);
  expect(read({ data: { athletes: 'none' } })).toEqual([]);
  expect(read(undefined)).toEqual([]);

  const whole = (answer: unknown) => answerList(answer as Answer<object[]>);
  expect(whole({ data: { data: [user] } })).toEqual([user]);
  expect(whole([user])).toEqual([user]);
  expect(whole({ data: null })).toEqual([]);
});

test('a record is the innermost one', () => {
  const read = (answer: unknown) => answerRecord(answer as Answer<typeof user>);
  expect(read({ data: { data: user } })).toEqual(user);
  expect(read({ data: user })).toEqual(user);
  expect(read(user)).toEqual(user);
  // A list under `data` is no record, so the search falls back to the body around it.
  expect(read({ data: [user] })).toEqual({ data: [user] });
  expect(read('Bad gateway')).toBeUndefined();
});

test('only secure web addresses are opened to link a service', () => {
  const read = (auth_url: string) => authorisationAddress({ data: { auth_url } });
  expect(read('https://example.com/a?b=c')).toBe('https://example.com/a?b=c');
  expect(read('intent://pay#Intent;end')).toBeUndefined();
  expect(read('http://example.com/a')).toBeUndefined();
  // The page's own origin needs no https, unlike the address before it.
  expect(read(`${location.origin}/approve`)).toBe(`${location.origin}/approve`);
});
