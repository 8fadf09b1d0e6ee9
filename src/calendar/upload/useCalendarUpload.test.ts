import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { useToast } from '#/shell/chrome/toastSurface';
import { useCalendarUpload } from './useCalendarUpload';

vi.mock('#/platform/network', async (load) => ({
  ...(await load<object>()),
  fetchNetwork: async () => ({ connected: false, reachable: false }),
}));
vi.mock('#/platform/documentPicker', () => ({
  pickDocuments: async () => [
    { path: '', name: 'lake.fit', type: '', size: 1, blob: new Blob(['x']) },
  ],
}));

await loadAllTexts();

test('a file that was taken without a line is said to be safe, not that there is none', async () => {
  const cutOff = Object.assign(new ApiError('', '/', {}), { code: 'ERR_NETWORK' });
  vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockRejectedValue(cutOff);
  const place = { athleteId: 7, dateKey: '1405/2/20', onUploaded: vi.fn() };
  const { result } = renderHook(() => ({ ...useCalendarUpload(place), toast: useToast() }));
  await act(async () => void result.current.pickFile());
  await vi.waitFor(() => expect(result.current.toast?.text2).toBe(t('calendarUpload.waiting')));
});
