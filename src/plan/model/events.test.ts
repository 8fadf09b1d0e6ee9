import { expect, test } from 'vitest';
import type { CalendarDayExtra, CalendarEvent } from '#/backend/types';
import { eventDateISO, extractSeasonEvents, normalizeSeasonEvent } from './events';
import { ATP_FALLBACK_SPORT_ROOTS, resolveSportTypeSelection } from './sports';

const race = { id: 12, name: 'Tabriz', event_date: '2026-05-01' };

test.each([
  [{ ...race, id: '12' }, 12],
  [{ ...race, id: 0 }, undefined],
  [{ ...race, name: '' }, undefined],
  [{ ...race, event_date: null }, undefined],
  [null, undefined],
])('%j is the race %j', (raw, id) => {
  expect(normalizeSeasonEvent(raw)?.id).toBe(id);
});

test.each([[5], ['5'], [{ id: '5' }]])('the sport %j keeps its id', (sport_type_id) => {
  expect(normalizeSeasonEvent({ ...race, sport_type_id })?.sport_type_id).toBe(5);
});

test('races come once each, and from the calendar only where there are no others', () => {
  const events = { data: [race, { ...race, name: 'Again' }] as CalendarEvent[] };
  const days = { data: [{ events: [{ ...race, id: 13 }] }] as CalendarDayExtra[] };
  expect(extractSeasonEvents(events, days).map(({ name }) => name)).toEqual(['Tabriz']);
  expect(extractSeasonEvents({ data: [] }, days).map(({ id }) => id)).toEqual([13]);
});

test.each(['2026-05-01 08:00:00', '2026-05-01T08:00:00Z', '2026-05-01'])(
  '%s is a day',
  (event_date) => {
    expect(eventDateISO({ event_date })).toBe('2026-05-01');
  },
);

test.each([
  ['a child', 19, 2, 19],
  ['a root', 3, 3, 8],
  ['an unknown sport', 99, 1, 13],
  ['no sport', null, 1, 13],
])('%s selects its place in the tree', (_, id, parent, sub) => {
  const selection = resolveSportTypeSelection(ATP_FALLBACK_SPORT_ROOTS, id);
  expect([selection.parent?.id, selection.sub?.id]).toEqual([parent, sub]);
});
