import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import type { CalendarEvent } from '#/backend/types';
import { draftOfParams } from './eventDraft';
import { createEventSender } from './sendEvent';

const race = { id: 8, name: 'Tour', description: 'By night' };
const draft = { ...draftOfParams({ ...race, date: '1403/01/05' }), typeId: 3 };

beforeEach(() => void vi.spyOn(ApiService, 'addEvent').mockRejectedValue(new ApiError('', '', {})));

test.each<[string, Partial<CalendarEvent>, boolean]>([
  ['by its id', { sport_type_id: 3 }, true],
  ['in a record', { sport_type_id: { id: 3 } }, true],
  ['in a record of another name', { sport_type: { id: 3 } }, true],
  ['in words', { sport_type: 'Running' }, true],
  ['without its description', { sport_type_id: '3', description: undefined }, true],
  ['with another sport', { sport_type: { id: 9 } }, false],
  ['with another description', { sport_type_id: 3, description: 'By day' }, false],
])('a race that got no answer is found where the calendar has it %s', async (_, listed, found) => {
  const calendar = vi.spyOn(ApiService, 'getCalenderEvents');
  calendar.mockResolvedValueOnce({ data: [{ events: [] }] } as never);
  calendar.mockResolvedValue({ data: [{ events: [{ ...race, ...listed }] }] } as never);
  const sending = createEventSender()(draft, 5, false);
  const said = await Promise.allSettled([sending]);
  expect(said).toMatchObject([{ status: found ? 'fulfilled' : 'rejected' }]);
});
