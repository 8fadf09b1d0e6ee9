import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { UNKNOWN_TYPE } from '#/platform/localFile';
import { useToast } from '#/shell/chrome/toastSurface';
import { useCalendarUpload } from './useCalendarUpload';

const phone = vi.hoisted(() => ({ picked: ['lake.fit'], connected: false }));
vi.mock('#/platform/network', async (load) => ({
  ...(await load<object>()),
  fetchNetwork: async () => ({ connected: phone.connected, reachable: phone.connected }),
}));
vi.mock('#/platform/documentPicker', () => ({
  pickDocuments: async () =>
    phone.picked.map((name) => ({
      path: '',
      name,
      type: UNKNOWN_TYPE,
      size: 1,
      blob: new Blob(['x']),
    })),
}));

await loadAllTexts();

function open() {
  const place = { athleteId: 7, dateKey: '1405/2/20', onUploaded: vi.fn() };
  const { result } = renderHook(() => ({ ...useCalendarUpload(place), toast: useToast() }));
  return result;
}

test('a file that was taken without a line is said to be safe, not that there is none', async () => {
  const cutOff = Object.assign(new ApiError('', '/', {}), { code: 'ERR_NETWORK' });
  vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockRejectedValue(cutOff);
  const result = open();
  await act(async () => void result.current.pickFile());
  await vi.waitFor(() => expect(result.current.toast?.text2).toBe(t('calendarUpload.waiting')));
});

test.each([
  ['alone is named', ['scan.heic'], 0, t('files.photoUnreadable', { name: 'scan.heic' })],
  [
    'is counted, and keeps no ride away',
    ['scan.heic', 'sea.fit'],
    1,
    t('native.n23dbfda7d413', { p0: 1 }),
  ],
  ['is counted with another', ['a.heic', 'b.heic'], 0, t('native.n23dbfda7d413', { p0: 2 })],
])('a photo that nobody can draw %s', async (_, names, rides, text) => {
  Object.assign(phone, { picked: names, connected: true });
  const imports = [{ id: 1, filename: 'sea.fit', status: 'processed', workout_id: 5 }];
  const upload = vi
    .spyOn(ApiService, 'uploadWorkoutFromCalendar')
    .mockResolvedValue({ data: { imports } } as never);
  const result = open();
  await act(async () => void result.current.pickFile());
  await vi.waitFor(() => expect(result.current.toast?.text2).toContain(text));
  expect(upload).toHaveBeenCalledTimes(rides);
});
