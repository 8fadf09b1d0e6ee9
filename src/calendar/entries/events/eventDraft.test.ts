import { expect, test } from 'vitest';
import type { CalendarEvent } from '#/backend/types';
import { draftOfEvent, draftOfParams, eventBody, whatIsMissing } from './eventDraft';

const types = [
  { id: 3, persian_name: 'دوندگی', child: [{ id: 9 }, { id: 13 }] },
  { id: 7, persian_name: 'سایر', child: null },
];
const loaded = (event: Partial<CalendarEvent>) =>
  draftOfEvent({ id: 13, ...event }, types, '1403/02/02');

test('a new event, as the server takes it', () => {
  const draft = { ...draftOfParams({ date: '1403/1/5' }), name: 'Race ', typeId: 3 };
  const data = {
    name: 'Race ',
    event_date: '2024-03-24 00:00:00',
    sport_type_id: 3,
    description: '',
    participation_status: null,
    result_rank: null,
    result_text: null,
    athlete_feedback: null,
  };
  expect(eventBody(draft, 5)).toEqual({ user_id: 5, data });
  expect(eventBody({ ...draft, branchId: 9 }, 5).data.sport_type_id).toBe(9);
});

test.each([
  ['۱۲', 12],
  [' 12 ', 12],
  ['', null],
  ['12th', null],
])('the place "%s" is sent as %s', (rank, sent) => {
  expect(eventBody({ ...draftOfParams(), rank }, 5).data.result_rank).toBe(sent);
});

test.each<[string, object, object]>([
  ['a sport', { sport_type_id: '7' }, { typeId: 7 }],
  ['a branch', { sport_type_id: 9 }, { typeId: 3, branchId: 9 }],
  ['a branch as a record', { sport_type_id: { id: 9 } }, { typeId: 3, branchId: 9 }],
  ['the record that describes it', { sport_type: { id: 7 } }, { typeId: 7 }],
  ['no sport, whatever the event’s own id', { sport_type_id: null }, {}],
])('an event with %s', (_, event, sport) => {
  const { typeId, branchId } = loaded(event);
  expect({ typeId, branchId }).toEqual(sport);
});

test('the route names the sport by `id`', () => {
  expect(draftOfParams({ id: 13 }, types)).toMatchObject({ typeId: 3, branchId: 13 });
});

test.each([
  ['2024-03-24 09:30:00', '1403/01/05'],
  ['soon', '1403/02/02'],
  [null, '1403/02/02'],
])('an event of the day %s stands on %s', (event_date, date) => {
  expect(loaded({ event_date }).date).toBe(date);
});

test('the name is asked for before the sport', () => {
  const draft = { ...draftOfParams(), name: '  ' };
  expect(whatIsMissing(draft, true)).toBe('native.n7f1a02a344c9');
  expect(whatIsMissing(draft, false)).toBe('native.n7223a65de3cf');
  expect(whatIsMissing({ ...draft, name: 'Race' }, true)).toBe('native.n4ec40aee0526');
  expect(whatIsMissing({ ...draft, name: 'Race', typeId: 7 }, true)).toBeUndefined();
});
