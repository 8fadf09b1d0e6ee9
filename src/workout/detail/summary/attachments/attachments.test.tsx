import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { subscribeSavedWorkouts } from '#/backend/services/savedWorkouts';
import type { SavedAttachment } from '#/backend/types';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale, t } from '#/locale/translate';
import { nameList } from '#/shell/chrome/athleteName';
import * as toaster from '#/shell/chrome/Toaster';
import { attachmentSize, workoutAttachments } from './attachmentFiles';
import { WorkoutAttachments } from './WorkoutAttachments';

const { picked, discarded } = vi.hoisted(() => ({ picked: vi.fn(), discarded: vi.fn() }));
vi.mock('#/backend/files/ownFiles', () => ({ pickFiles: picked, discardFiles: discarded }));

const onChanged = vi.fn();
const file = (size: number, name = 'plan.pdf') => {
  const blob = new Blob(['x']);
  return { name, type: 'application/pdf', size, path: `blob:${name}`, blob };
};

beforeAll(async () => {
  await loadTexts('en', 'start');
  await loadTexts('en', 'app');
  setRuntimeLocale('en');
});
beforeEach(() => {
  for (const call of [picked, discarded, onChanged]) call.mockReset();
});

const open = async (files: SavedAttachment[] = []) => {
  await act(async () =>
    render(<WorkoutAttachments workoutId={7} files={files} onChanged={onChanged} />),
  );
  press(/^Workout files/);
};
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const choose = (name: string) =>
  act(async () => {
    press(name);
    await new Promise((resolve) => setTimeout(resolve));
  });
const error = () => screen.queryByRole('alert')?.textContent;

test('the server’s own files are read from where they lie, with the session’s token', () => {
  const files = [
    {
      id: 1,
      file_name: 'a b.jpg',
      file_path: 'https://other.example/storage/workoutFiles/a%20b.jpg',
    },
    { id: 2, file_name: 'a b.jpg', file_path: '/storage/workoutFiles/a%20b.jpg', private: true },
    { id: 3, file_name: 'a.mp4', file_path: '/storage/workoutFiles/..%2Fsecret' },
    { id: 4, file_name: 'plan.docx', file_path: '/storage/workoutFiles/plan.docx' },
    { id: 5, file_name: 'a.png', mime_type: 'image/heic' },
    null as unknown as SavedAttachment,
  ];
  const read = workoutAttachments(7, files).map(({ id, url, withToken }) => [id, url, withToken]);
  expect(read).toEqual([
    [1, '/storage/workoutFiles/a%20b.jpg', true],
    [2, '/api/v1/mobile/workout/7/attachments/2', true],
    [3, '/api/v1/mobile/workout/7/attachments/3', true],
  ]);
  expect([300, 1_048_575, 2_621_440, null].map(attachmentSize)).toEqual([
    ...['1 KB', '1024 KB', '2.5 MB', ''],
  ]);
});

test('three files are shown until all are asked for', async () => {
  await open([1, 2, 3, 4].map((id) => ({ id, file_name: `${id}.pdf` })));
  const shown = () => screen.getAllByRole('button', { name: /^Open attachment/ }).length;
  expect(shown()).toBe(3);
  press('Show all');
  expect(shown()).toBe(4);
});

test('what the server would refuse is not sent', async () => {
  const send = vi.spyOn(ApiService, 'addWorkoutAttachment').mockResolvedValue({});
  await open();
  press('Add attachment');
  const unreadable = Object.assign(new Error(), { code: 'PHOTO_UNREADABLE' });
  picked.mockRejectedValueOnce(unreadable).mockResolvedValue([file(4_194_305)]);
  for (const kind of ['Photo', 'PDF']) {
    await choose(kind);
    expect(error()).toBe(t('workoutAttachments.invalid'));
  }
  expect(send).not.toHaveBeenCalled();
  expect(discarded).toHaveBeenCalledTimes(1);
});

test('chosen files go out once; the sheet stays until they are stored', async () => {
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  const send = vi.spyOn(ApiService, 'addWorkoutAttachment').mockRejectedValueOnce(new Error());
  await open();
  press('Add attachment');
  picked.mockResolvedValue([file(1), file(2, 'b.pdf')]);
  await choose('PDF');
  expect(error()).toBe(t('workoutAttachments.failed'));
  expect(onChanged).not.toHaveBeenCalled();

  let store = (_answer: object) => {};
  send.mockReturnValue(new Promise((resolve) => (store = resolve)));
  await choose('PDF');
  await choose('Video');
  expect(picked).toHaveBeenCalledTimes(2);
  await act(async () => store({}));
  expect(send.mock.lastCall?.[1].getAll('files[]')).toHaveLength(2);
  expect(onChanged).toHaveBeenCalledTimes(1);
  // The next reading may fail.
  expect(toast.mock.calls.map(([{ text2 }]) => text2)).toEqual([nameList(['plan.pdf', 'b.pdf'])]);
  expect(error()).toBeUndefined();
  expect(discarded).toHaveBeenCalledTimes(2);
});

test('an added file is on the card also when the next reading fails', async () => {
  vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  const [map, plan] = [
    { id: 5, file_name: 'map.pdf' },
    { id: 6, file_name: 'plan.pdf' },
  ];
  vi.spyOn(ApiService, 'addWorkoutAttachment').mockResolvedValue({ data: { files: [plan] } });
  picked.mockResolvedValue([file(1)]);
  const noted = vi.fn();
  const stop = subscribeSavedWorkouts(noted);
  await open([map]);
  press('Add attachment');
  await choose('PDF');
  expect(noted).toHaveBeenCalledWith(7, { files: [map, plan] });
  stop();
});

test('a file that was there before isn’t taken for an equal one that never arrived', async () => {
  const plan = { id: 4, file_name: 'plan.pdf', file_size: 1 };
  const silence = new ApiError('', '', {});
  vi.spyOn(ApiService, 'addWorkoutAttachment').mockRejectedValue(silence);
  vi.spyOn(ApiService, 'getWorkoutDay')
    .mockRejectedValueOnce(silence)
    .mockRejectedValueOnce(silence)
    .mockResolvedValue({ data: { workout: { id: 7, files: [plan] } } });
  picked.mockResolvedValue([file(1)]);
  await open([plan]);
  press('Add attachment');
  await choose('PDF');
  expect(error()).toBe(t('workoutAttachments.failed'));
});

test('a file is removed after a question', async () => {
  const remove = vi.spyOn(ApiService, 'deleteWorkoutAttachments').mockResolvedValue({});
  const confirm = vi.fn().mockReturnValueOnce(false).mockReturnValue(true);
  vi.stubGlobal('confirm', confirm);
  const plan = { id: 4, file_name: 'plan.pdf' };
  const map = { id: 5, file_name: 'map.pdf' };
  const noted = vi.fn();
  const stop = subscribeSavedWorkouts(noted);
  await open([plan, map]);
  await choose('Delete attachment: plan.pdf');
  expect(remove).not.toHaveBeenCalled();
  await choose('Delete attachment: plan.pdf');
  expect(remove).toHaveBeenCalledWith(4);
  expect(noted).toHaveBeenCalledWith(7, { files: [map] });
  stop();
  expect(onChanged).toHaveBeenCalledTimes(1);
  vi.unstubAllGlobals();
});

test('a file that couldn’t be removed is told of when its workout isn’t open any more', async () => {
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  let refuse = () => {};
  const late = new Promise<object>((_, reject) => (refuse = () => reject(new Error())));
  vi.spyOn(ApiService, 'deleteWorkoutAttachments').mockReturnValue(late);
  vi.stubGlobal('confirm', () => true);
  await open([{ id: 4, file_name: 'plan.pdf' }]);
  await choose('Delete attachment: plan.pdf');
  cleanup();
  await act(async () => refuse());
  expect(toast.mock.calls.map(([{ text2 }]) => text2)).toEqual([t('workoutAttachments.failed')]);
  vi.unstubAllGlobals();
});
