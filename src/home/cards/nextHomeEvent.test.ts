import { expect, test } from 'vitest';
import { nextHomeEvent } from './nextHomeEvent';

const event = (id: number, event_date?: string) => ({ id, name: 'Race', event_date });

test.each([
  ['only past ones', [event(1, '2026-05-13')], undefined],
  ['today, whatever the time', [event(1, '2026-05-14 00:00:00')], [1, 0]],
  [
    'the first, and of one day the oldest',
    [event(8, '2026-06-01'), event(9, '2026-05-16'), event(4, '2026-05-16')],
    [4, 2],
  ],
  [
    'dates that are none',
    [event(1, '2026-02-30'), event(2), event(3, '2026-05-24T07:00')],
    [3, 10],
  ],
])('%s', (_, events, expected) => {
  const next = nextHomeEvent(events, '2026-05-14');
  expect(next && [next.event.id, next.days]).toEqual(expected);
});
