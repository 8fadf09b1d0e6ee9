import { afterEach, expect, test, vi } from 'vitest';
import { GET_ATHLETE } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { formOfScreen, movedEntry } from './openedAgain';
import { holdAthlete, holdForm } from './unsavedForms';

const stops: (() => void)[] = [];
afterEach(() => {
  for (const stop of stops.splice(0)) stop();
});

const select = (id: number) => dispatch({ type: GET_ATHLETE, payload: { id } });

function typeIn(params: object): void {
  const form = { routeKey: 'form', close: vi.fn(), requestLeave: vi.fn(), ofAthlete: false };
  stops.push(holdForm(form), holdAthlete('form', params));
}

const run = { date: '1405/01/05', workoutType: 1 };

test.each([
  ['the same event', { eventId: 7, data: { id: 9 } }, { data: { id: 8, eventId: 7 } }, true],
  ['another workout', { data: { id: 7 } }, { data: { id: 8 } }, false],
  ['an exercise of that number', { data: { id: 7 } }, { data: { exerciseId: 7 } }, false],
  ['a new one', { data: { id: 7 } }, { data: {} }, false],
  ['the same day', { data: run }, { data: { ...run, date: '1405/1/5' } }, true],
  ['another day', { data: run }, { data: { ...run, date: '1405/01/06' } }, false],
  ['another folder', { data: { libraryId: 1 } }, { data: { libraryId: 2 } }, false],
  ['another sport', { data: run }, { data: { ...run, workoutType: 2 } }, false],
  [
    'another draft',
    { data: { assistantDraft: { id: 1 } } },
    { data: { assistantDraft: { id: 2 } } },
    false,
  ],
])('something typed stays in its form, which is opened for %s', (_case, typed, next, isSame) => {
  expect(formOfScreen({ params: typed })).toBe(formOfScreen({ params: next }));
  typeIn(typed);
  expect(formOfScreen({ params: typed }) === formOfScreen({ params: next })).toBe(isSame);
});

test('what is typed belongs to who was selected when the typing began', () => {
  const params = { data: run };
  const isOffered = () => formOfScreen({ params }) === formOfScreen({ params: { data: run } });
  // The page has been open since another one was.
  select(101);
  formOfScreen({ params });
  select(102);
  typeIn(params);
  expect(isOffered()).toBe(true);
  select(101);
  expect(isOffered()).toBe(false);
  select(102);
  expect(isOffered()).toBe(true);
});

test.each([
  ['a new entry for that day', { data: run }, { data: { ...run, date: '1405/01/06' } }],
  ['one that was planned ahead', { data: { ...run, date: '1405/01/07' } }, undefined],
  ['a stored workout', { data: { ...run, id: 7 } }, undefined],
  ['a form without a day', {}, undefined],
])('left open overnight: %s', (_case, params, moved) => {
  expect(movedEntry(params, '2026-03-25', '2026-03-26')).toEqual(moved);
});
