import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { openFile } from '#/backend/files/openFile';
import { discardFiles, pickFiles } from '#/backend/files/ownFiles';
import { ApiError } from '#/backend/http/errors';
import { GET_ATHLETE, GET_ME, GET_PROFILE, resetNotes } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { CalendarNote, Id } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import type { LocalFile } from '#/platform/localFile';
import { Toaster } from '#/shell/chrome/Toaster';
import { place, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { Note } from './Note';
import { createNoteSender } from './sendNote';
import { TextForm } from './TextForm';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));
vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));
vi.mock('#/platform/alert', () => ({ systemAlert: vi.fn() }));
vi.mock('#/backend/files/openFile', () => ({ openFile: vi.fn() }));
vi.mock('#/backend/files/ownFiles', () => ({ pickFiles: vi.fn(), discardFiles: vi.fn() }));

/** The server's notes. */
let notes: Record<string, CalendarNote>;
const server = {
  getNotes: vi.fn(),
  addText: vi.fn(),
  updateNotes: vi.fn(),
  deleteNotes: vi.fn(),
  addNoteAttachment: vi.fn(),
  deleteNotesAttachments: vi.fn(),
};

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(async () => {
  const plan = { id: 1, file_name: 'plan.pdf', file_path: 'https://files.test/1' };
  notes = {
    3: {
      id: 3,
      user_id: 5,
      title: 'Sleep',
      description: 'Long',
      is_visible_to_athlete: '0',
      files: [plan],
    },
    4: { id: 4, user_id: 5, title: 'Food', is_visible_to_athlete: true, files: [] },
  };
  for (const [name, call] of Object.entries(server)) {
    call.mockReset().mockResolvedValue({});
    vi.spyOn(ApiService, name as keyof typeof server).mockImplementation(call);
  }
  server.getNotes.mockImplementation(async (id: Id) => ({ data: { note: { ...notes[id] } } }));
  server.updateNotes.mockImplementation(async (id: Id, part: object) => {
    Object.assign(notes[id] ?? {}, part);
  });
  for (const mock of [Toaster, openFile, discardFiles, systemAlert]) vi.mocked(mock).mockReset();
  await resetNotes(dispatch);
  signIn({ id: 1, role: 'coach' });
  select(5);
});

const signIn = (user: object) => dispatch({ type: GET_ME, payload: { user } });
const select = (id: number) => act(() => void dispatch({ type: GET_ATHLETE, payload: { id } }));
const screens = { notes: Note, textForm: TextForm };
const fifth = { year: 1403, month: 1, day: 5, dayOfWeek: 0 };
const page = () => document.body.textContent ?? '';
const toShow = (text: string) => waitFor(() => expect(page()).toContain(text));
const press = (name: string) => act(async () => screen.getByRole('button', { name }).click());
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
const pick = async (name: string) => {
  const file: LocalFile = { path: name, name, type: '', size: 1, blob: new File([name], name) };
  vi.mocked(pickFiles).mockResolvedValueOnce([file]);
  await press('Add: Attach file');
};
const said = () => vi.mocked(Toaster).mock.calls.map(([{ text1, text2 }]) => `${text1} ${text2}`);

test('a new note takes its files along, in their order', async () => {
  await showInTabs(screens, 'textForm', { data: { date: '1403/01/13' } });
  type('Subject', 'Sleep');
  for (const name of ['a.pdf', 'b.pdf', 'c.pdf']) await pick(name);
  await press('Delete b.pdf');
  await act(async () => screen.getByRole('checkbox', { name: 'Hide from athlete' }).click());
  await press('Save');
  const [form]: [FormData] = server.addText.mock.calls[0] as [FormData];
  const parts = [...form].map(([name, part]) => [name, part instanceof File ? part.name : part]);
  expect(parts).toEqual([
    ['note_date', '2024-04-01 00:00:00'],
    ['title', 'Sleep'],
    ['is_visible_to_athlete', 'false'],
    ['description', ''],
    ['files[0]', 'a.pdf'],
    ['files[1]', 'c.pdf'],
    ['user_id', '5'],
  ]);
  expect(said()).toEqual(['Added Note saved for 1 Apr 2024.']);
  expect(place()).toBe('calendarStack › calendar');
  expect(vi.mocked(discardFiles).mock.lastCall?.[0].map(({ name }) => name)).toEqual([
    'a.pdf',
    'c.pdf',
  ]);
});

test('a new note whose files were changed after a save without an answer is another one', async () => {
  const silence = new ApiError('', '', {});
  const day = vi.spyOn(ApiService, 'getCalenderEvents').mockResolvedValueOnce({ data: [{}] });
  day.mockRejectedValueOnce(silence);
  server.addText.mockRejectedValueOnce(silence);
  await showInTabs(screens, 'textForm', { data: { date: '1403/01/13' } });
  type('Subject', 'Food');
  await pick('a.pdf');
  await press('Save');
  day.mockResolvedValue({ data: [{ notes: [{ id: 4, title: 'Food' }] }] });
  await pick('b.pdf');
  await press('Save');
  expect(place()).toBe('calendarStack › calendar');
  expect(said().at(-1)).toMatch(/^Added Note saved for .*\nIt may also be saved as it was/);
  expect(server.addText).toHaveBeenCalledTimes(2);
  expect(server.addNoteAttachment).not.toHaveBeenCalled();
  expect(server.deleteNotesAttachments).not.toHaveBeenCalled();
});

test('a file whose answer got lost is there once, also when it is chosen again', async () => {
  const silence = new ApiError('', '', {});
  const stored = { id: 2, file_name: 'scan.pdf', file_size: 7 };
  server.addNoteAttachment.mockImplementation(async () => {
    notes[4]?.files?.push(stored);
    server.getNotes.mockRejectedValueOnce(silence);
    throw silence;
  });
  const { sendFile } = createNoteSender();
  const choose = (path: string) => ({
    path,
    name: 'scan.pdf',
    type: '',
    size: 7,
    blob: new Blob(),
  });
  await expect(sendFile(4, choose('1'))).rejects.toBe(silence);
  expect(await sendFile(4, choose('2'))).toBe(stored);
  expect(server.addNoteAttachment).toHaveBeenCalledOnce();
});

test('whoever may have got a note meant for somebody else in the end is named', async () => {
  const silence = new ApiError('', '', {});
  const day = vi.spyOn(ApiService, 'getCalenderEvents').mockResolvedValue({ data: [{}] });
  day.mockResolvedValueOnce({ data: [{}] }).mockRejectedValueOnce(silence);
  server.addText.mockRejectedValueOnce(silence);
  dispatch({ type: GET_PROFILE, payload: { athletes: [{ id: 5, full_name: 'Sara' }, { id: 6 }] } });
  await showInTabs(screens, 'textForm', { data: { date: '1403/01/13' } });
  type('Subject', 'Food');
  await press('Save');
  select(6);
  await press('Save');
  expect(said().at(-1)).toMatch(/^Added Note saved for .*\nIt may also have been saved for .*Sara/);
  expect(server.deleteNotes).not.toHaveBeenCalled();
});

test('a note that is being saved isn’t left before the user agrees to lose it', async () => {
  await showInTabs(screens, 'textForm');
  type('Subject', 'Sleep');
  let refuse = (_: Error) => {};
  server.addText.mockReturnValue(new Promise((_, reject) => (refuse = reject)));
  await press('Save');
  await press('Back');
  expect(systemAlert).toHaveBeenCalledOnce();
  await act(async () => refuse(new ApiError('', '', { status: 500 })));
  expect(screen.getByDisplayValue('Sleep')).toBeTruthy();
});

test('nobody can hide a note from themselves', async () => {
  signIn({ id: 5, role: 'athlete' });
  await showInTabs(screens, 'textForm', { data: { id: 3, type: 1 } });
  await screen.findByDisplayValue('Sleep');
  expect(screen.queryByRole('checkbox')).toBeNull();
  await press('Save');
  expect(server.updateNotes.mock.lastCall?.[1]).toMatchObject({ is_visible_to_athlete: true });
});

test('a moved note stays on its new day when it is changed again', async () => {
  await showInTabs(screens, 'notes', { ...fifth, id: 3 });
  await toShow('Sunday, 24 March 2024');
  await press('Edit');
  const hidden = screen.getByRole('checkbox', { name: 'Hide from athlete' });
  expect(hidden.getAttribute('aria-checked')).toBe('true');
  select(6);
  await press('Sunday, 24 March 2024');
  await press('27 March 2024');
  await press('Confirm');
  type('Subject', 'Sleep more');
  // Somebody else goes on with the text meanwhile.
  notes[3] = { ...notes[3], id: 3, description: 'Long and dark' };
  await press('Save');
  expect(place()).toBe('calendarStack › calendar › notes');
  await toShow('Sleep more');
  expect(page()).toContain('Wednesday, 27 March 2024');
  await press('Edit');
  await press('Save');
  const sent = {
    note_date: '2024-03-27 00:00:00',
    title: 'Sleep more',
    user_id: 5,
    description: 'Long and dark',
  };
  expect(server.updateNotes).toHaveBeenCalledTimes(2);
  expect(server.updateNotes.mock.lastCall).toEqual([3, expect.objectContaining(sent)]);
  // So it does where somebody else moves it while the form is open.
  await press('Edit');
  notes[3] = { ...notes[3], id: 3, note_date: '2024-03-28 00:00:00' };
  await press('Save');
  expect(notes[3]).toMatchObject({ note_date: '2024-03-28 00:00:00' });
  await toShow('Thursday, 28 March 2024');
});

test('what an answer leaves out of a note isn’t taken from it', async () => {
  Object.assign(notes[3] ?? {}, { is_visible_to_athlete: 1 });
  await showInTabs(screens, 'textForm', { data: { id: 3, date: '1403/01/05', type: 1 } });
  await screen.findByDisplayValue('Long');
  type('Subject', 'Nap');
  server.getNotes.mockResolvedValueOnce({ data: { note: {} } });
  await press('Save');
  expect(server.updateNotes).not.toHaveBeenCalled();
  server.getNotes.mockResolvedValueOnce({ data: { note: { id: 3 } } });
  await press('Save');
  expect(server.updateNotes.mock.lastCall?.[1]).toMatchObject({
    title: 'Nap',
    description: 'Long',
    is_visible_to_athlete: true,
  });
});

test('a note that couldn’t be loaded can’t be overwritten', async () => {
  server.getNotes.mockRejectedValueOnce(new ApiError('', '', { status: 500 }));
  await showInTabs(screens, 'textForm', { data: { id: 3, type: 1 } });
  await toShow('Try again');
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
  await press('Try again');
  expect(screen.getByDisplayValue('Sleep')).toBeTruthy();
});

test('a late answer doesn’t put another note on the screen', async () => {
  let answer = (_: object) => {};
  server.getNotes.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await showInTabs(screens, 'notes', { ...fifth, id: 3 });
  await act(async () => navigationRef.goBack());
  const inside = { screen: 'notes', params: { ...fifth, id: 4 } };
  await act(async () => navigationRef.navigate('Tab', { screen: 'calendarStack', params: inside }));
  await toShow('Food');
  await act(async () => answer({ data: { note: notes[3] } }));
  expect(page()).toContain('Food');
  await press('Delete');
  await press('Yes');
  expect(server.deleteNotes.mock.calls).toEqual([[4]]);
  expect(place()).toBe('calendarStack › calendar');
});

test('a refused deletion leaves note and question', async () => {
  const refusal = { status: 403, data: { message: 'Not yours' } };
  server.deleteNotes.mockRejectedValue(new ApiError('', '', refusal));
  await showInTabs(screens, 'notes', { ...fifth, id: 3 });
  await toShow('Sleep');
  await press('Delete');
  await press('Yes');
  expect(said()).toEqual(['Error Not yours']);
  await press('No');
  expect(page()).toContain('Sleep');
});

test('a file that neither its answer nor the note has named stands there, and can’t be taken away yet', async () => {
  await showInTabs(screens, 'textForm', { data: { id: 3, type: 1 } });
  await toShow('plan.pdf');
  server.getNotes.mockRejectedValue(new ApiError('', '', {}));
  await pick('menu.pdf');
  expect(page()).toContain('menu.pdf');
  expect(screen.queryByRole('button', { name: 'Delete menu.pdf' })).toBeNull();
});

test('files of a stored note come and go at once, on the screen below too', async () => {
  await showInTabs(screens, 'notes', { ...fifth, id: 3 });
  await toShow('plan.pdf');
  await press('plan.pdf');
  const file = {
    record: 'note',
    recordId: 3,
    id: 1,
    name: 'plan.pdf',
    url: 'https://files.test/1',
  };
  expect(vi.mocked(openFile).mock.lastCall?.[0]).toEqual(file);
  await press('Edit');
  server.addNoteAttachment.mockImplementation(async () => {
    notes[3]?.files?.push({ id: 2, file_name: 'menu.pdf' });
    // The answer is lost.
    throw new ApiError('', '', {});
  });
  await pick('menu.pdf');
  await press('Delete plan.pdf');
  expect(server.deleteNotesAttachments.mock.calls).toEqual([[1]]);
  notes[3]?.files?.shift();
  await press('Back');
  expect(page()).toContain('menu.pdf');
  expect(page()).not.toContain('plan.pdf');
  expect(systemAlert).not.toHaveBeenCalled();
});
