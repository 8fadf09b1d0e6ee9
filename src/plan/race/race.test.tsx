import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale, t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import * as toaster from '#/shell/chrome/Toaster';
import type { SeasonEvent } from '../model/events';
import { AtpEventModal } from './AtpEventModal';

vi.mock('#/platform/alert', () => ({ systemAlert: vi.fn() }));

const SPORTS = [
  {
    id: 1,
    name: 'Cycling',
    child: [
      { id: 13, name: 'Road' },
      { id: 14, name: 'Mountain' },
    ],
  },
  { id: 4, name: 'Multisport', child: [{ id: 20, name: 'Triathlon' }] },
];

beforeEach(async () => {
  setRuntimeLocale('en');
  await loadTexts('en', 'start');
  await loadTexts('en', 'app');
  vi.spyOn(ApiService, 'getEventTypes').mockResolvedValue({ data: { sportTypes: SPORTS } });
});

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  vi.clearAllMocks();
});

const told = { onClose: vi.fn(), onSuccess: vi.fn(), onDeleted: vi.fn() };

const sheet = (event: SeasonEvent | null, defaultDateISO = '2026-05-01') => (
  <AtpEventModal
    visible
    userId={7}
    event={event}
    defaultDateISO={defaultDateISO}
    minDateISO="2026-01-03"
    maxDateISO="2026-12-01"
    {...told}
  />
);

async function correctName(event: SeasonEvent, newest = event) {
  const update = vi.spyOn(ApiService, 'updateEventDay').mockResolvedValue({});
  vi.spyOn(ApiService, 'getEventDay').mockResolvedValue({ data: { event: newest } });
  render(sheet(event));
  await screen.findByRole('radio', { name: /Cycling/ });
  fireEvent.change(screen.getByLabelText(t('native.n69c1e5b1fe20')), {
    target: { value: ' Corrected ' },
  });
  return update;
}

const save = () => fireEvent.click(screen.getByRole('button', { name: t('native.n8cfe257aece4') }));

test.each([
  ['entered in the calendar, with a whole sport', { sport_type_id: 4 }, { sport_type_id: 4 }],
  ['of a sport that nobody knows', { sport_type_id: 99 }, { sport_type_id: 99 }],
  ['without a sport', {}, { sport_type_id: undefined }],
  ['of priority B', { atp_priority: 2, sport_type_id: 14 }, { atp_priority: 2, sport_type_id: 14 }],
])('a corrected name changes nothing else of a race %s', async (_, has, sent) => {
  const race = { id: 5, name: 'Corected', event_date: '2027-02-03T08:00:00', description: 'x' };
  const update = await correctName({ ...race, ...has });
  save();
  await waitFor(() => expect(told.onSuccess).toHaveBeenCalled());
  const data = {
    name: 'Corrected',
    event_date: '2027-02-03 00:00:00',
    description: 'x',
    atp_priority: 3,
    ...sent,
  };
  expect(update).toHaveBeenCalledWith(5, { user_id: 7, data });
  expect(told.onSuccess).toHaveBeenLastCalledWith({ id: 5, ...data });
});

test('a corrected name leaves alone what somebody else has changed of the race', async () => {
  const race = { id: 5, name: 'Corected', event_date: '2026-02-03', atp_priority: 1 };
  const moved = { event_date: '2026-02-10 00:00:00', sport_type_id: 14, description: 'New course' };
  const update = await correctName(race, { ...race, ...moved });
  save();
  await waitFor(() => expect(told.onSuccess).toHaveBeenCalled());
  const data = { name: 'Corrected', atp_priority: 1, ...moved };
  expect(update).toHaveBeenCalledWith(5, { user_id: 7, data });
  expect(told.onSuccess).toHaveBeenLastCalledWith({ id: 5, ...data });
});

test('what would miss the save that is under way can’t be chosen', async () => {
  const update = await correctName({ id: 5, name: 'Corected', event_date: '2026-02-03' });
  update.mockReturnValue(new Promise(() => {}));
  save();
  await waitFor(() => expect(update).toHaveBeenCalled());
  const day = screen.getByRole('button', { name: new RegExp(`^${t('native.n3269d1b67747')}`) });
  const choices = [day, ...screen.getAllByRole('radio')];
  expect(choices.filter((each) => each.getAttribute('aria-disabled') !== 'true')).toEqual([]);
});

test('a new race begins as an A race of the first sport, and keeps what was typed at midnight', async () => {
  const add = vi.spyOn(ApiService, 'addEvent').mockRejectedValueOnce(new Error('Full'));
  const { rerender } = render(sheet(null));
  await screen.findByRole('radio', { name: /Cycling/ });
  save();
  expect(add).not.toHaveBeenCalled();
  fireEvent.change(screen.getByLabelText(t('native.n69c1e5b1fe20')), { target: { value: 'New' } });
  rerender(sheet(null, '2026-05-02'));
  save();
  await waitFor(() => expect(add).toHaveBeenCalledOnce());
  const data = {
    name: 'New',
    event_date: '2026-05-01 00:00:00',
    sport_type_id: 13,
    atp_priority: 1,
    description: '',
  };
  expect(add).toHaveBeenCalledWith({ user_id: 7, data });
  expect(told.onClose).not.toHaveBeenCalled();

  // What failed can be sent again.
  add.mockResolvedValue({ data: { id: 9, ...data } });
  await waitFor(() => {
    save();
    expect(told.onSuccess).toHaveBeenLastCalledWith({ id: 9, ...data });
  });
});

test('a race that was renamed after a lost answer may stand there under its first name, too', async () => {
  const silence = new ApiError('', '', {});
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  vi.spyOn(ApiService, 'getCalenderEvents').mockRejectedValue(silence);
  vi.spyOn(ApiService, 'addEvent').mockRejectedValueOnce(silence).mockResolvedValue({});
  render(sheet(null));
  await screen.findByRole('radio', { name: /Cycling/ });
  for (const value of ['First', 'Second']) {
    fireEvent.change(screen.getByLabelText(t('native.n69c1e5b1fe20')), { target: { value } });
    await act(async () => save());
  }
  expect(toast.mock.lastCall?.[0].text2).toBe(`Second\n${t('newEntry.earlier')}`);
});

test('a race is deleted only once the user agreed', async () => {
  const remove = vi.spyOn(ApiService, 'deleteEvent').mockResolvedValue({});
  render(sheet({ id: 5, name: 'Old', event_date: '2026-02-03' }));
  fireEvent.click(screen.getByRole('button', { name: t('native.n5b4f1b666b2c') }));
  expect(remove).not.toHaveBeenCalled();
  const [, question, choices = []] = vi.mocked(systemAlert).mock.lastCall ?? [];
  expect(question).toContain('Old');
  await act(async () => choices.find(({ destructive }) => destructive)?.onPress?.());
  expect(told.onDeleted).toHaveBeenCalledWith(5);
});
