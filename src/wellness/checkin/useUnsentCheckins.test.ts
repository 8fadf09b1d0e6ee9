import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { dailyCheckinApi } from './checkinApi';
import { checkIn, createServer, createStorage, OWNER, pass, startApp } from './phone.fixture';
import { useUnsentCheckins } from './useUnsentCheckins';

vi.mock('./checkinApi');

test('a coach’s own answers are sent while he looks at somebody else, and nothing is asked', async () => {
  vi.useFakeTimers({ now: new Date(2024, 4, 4, 9) });
  const { server, api } = createServer();
  vi.mocked(dailyCheckinApi).mockReturnValue(api);
  const phone = createStorage();
  server.trouble = 'offline';
  const app = startApp(api, phone);
  await pass();
  await checkIn(app);
  app.stop();
  server.trouble = undefined;
  server.calls.length = 0;
  for (const user of [OWNER + 1, OWNER, OWNER]) {
    const { unmount } = renderHook(() => useUnsentCheckins(user, phone));
    await act(() => pass());
    unmount();
  }
  expect(server.calls).toEqual(['save 2024-05-04']);
  vi.useRealTimers();
});
