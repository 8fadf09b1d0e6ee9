import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { isRestartHeld } from '#/backend/services/restartHolds';
import { dispatch, getState } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import type { FormFile } from '#/platform/localFile';
import { ProfilePhoto } from './ProfilePhoto';
import * as toaster from './Toaster';

const picker = vi.hoisted(() => ({ open: vi.fn() }));
vi.mock('#/platform/imagePicker', () => ({
  PICKER_CANCELLED: 'E_PICKER_CANCELLED',
  pickSquareImage: picker.open,
}));

const picture: FormFile = {
  path: '',
  name: 'me.jpg',
  type: 'image/jpeg',
  blob: new Blob(['x']),
};
const user = { id: 7, profile_image: 'https://pictures/7.jpg' };
const spies = () => ({
  toast: vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined),
  upload: vi.spyOn(ApiService, 'updateProfileImage'),
});
let { toast, upload } = spies();
const ownImage = () => getState().Me?.user?.profile_image;

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  ({ toast, upload } = spies());
  picker.open.mockReset().mockResolvedValue(picture);
  dispatch({ type: 'get_me', payload: { user } });
  render(<ProfilePhoto user={user} />);
});

const press = () =>
  act(async () => {
    fireEvent.click(screen.getByRole('button', { name: 'Change profile photo' }));
    await new Promise((resolve) => setTimeout(resolve));
  });

test.each([
  ['https://pictures/new.jpg', /^https:\/\/pictures\/new\.jpg\?v=\d+$/],
  ['https://pictures/new?id=7', /^https:\/\/pictures\/new\?id=7&v=\d+$/],
])(
  'the uploaded picture %s gets a name of its own, and an address that no cache knows',
  async (address, expected) => {
    upload.mockResolvedValue({ data: { profile_image: address } });
    const append = vi.spyOn(FormData.prototype, 'append');
    await press();
    const name = expect.stringMatching(/^image_\d{13}\.jpg$/);
    expect(append).toHaveBeenCalledWith('image', expect.anything(), name);
    expect(upload).toHaveBeenCalledOnce();
    expect(ownImage()).toMatch(expected);
    expect(toast).toHaveBeenCalledWith({ type: 'success', text1: 'Photo updated' });
  },
);

test('one change at a time, and no restart meanwhile', async () => {
  let cancel = (_error: unknown) => {};
  picker.open.mockReturnValue(new Promise((_, reject) => (cancel = reject)));
  await press();
  await press();
  expect(picker.open).toHaveBeenCalledOnce();
  expect(isRestartHeld()).toBe(true);
  await act(async () => cancel({ code: 'E_PICKER_CANCELLED' }));
  expect(isRestartHeld()).toBe(false);
  expect(toast).not.toHaveBeenCalled();
  await press();
  expect(picker.open).toHaveBeenCalledTimes(2);
});

test('whoever signs out meanwhile uploads nothing and hears nothing', async () => {
  picker.open.mockImplementation(async () => {
    dispatch({ type: 'reset_me' });
    return picture;
  });
  await press();
  expect(upload).not.toHaveBeenCalled();
  expect(toast).not.toHaveBeenCalled();
});

test('an answer without a picture is a failure', async () => {
  upload.mockResolvedValue({ data: {} });
  await press();
  expect(ownImage()).toBe(user.profile_image);
  expect(toast).toHaveBeenCalledWith({ type: 'error', text1: 'Upload failed' });
});

test('a refused picture stays away, and the server says why', async () => {
  const message = 'The picture is too large.';
  upload.mockRejectedValue(new ApiError(message, '/image', { status: 422, data: { message } }));
  await press();
  expect(ownImage()).toBe(user.profile_image);
  expect(toast).toHaveBeenCalledWith({ type: 'error', text1: 'Upload failed', text2: message });
});
