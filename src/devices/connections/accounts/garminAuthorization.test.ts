/*
 * Checks the way to Garmin's page from the country lookup to the opened address, and what a screen
 * learns of it through useGarminConnection. The network, the token request and the pending page
 * are replaced by mocks whose defaults let an attempt succeed, so a test changes just the part it
 * is about. Since attempts under way are kept in a map shared by the module, a test should let its
 * own attempts end.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { expectAddress } from '#/platform/links';
import { openGarminAuthorization } from './garminAuthorization';
import { useGarminConnection } from './useGarminConnection';

// Vitest lifts this above the imports, so garminAuthorization already sees the example origin when
// it loads.
vi.mock('#/backend/config', async (original) => ({
  ...(await original<object>()),
  GARMIN_ACCOUNT_ORIGIN: 'https://garmin.example',
}));
// With spy the module keeps its real code, but its functions can be given other results, as
// expectAddress is below.
vi.mock('#/platform/links', { spy: true });

const page = { open: vi.fn(async (_url: string) => undefined), close: vi.fn() };
const country = vi.fn<typeof fetch>();
const token = vi.fn<typeof ApiService.getGarminToken>();
const PAGE = 'https://garmin.example/oauthConfirm?oauth_token=a1';

// Set again before each test, because tests replace these implementations.
beforeEach(() => {
  vi.stubGlobal('fetch', country);
  country.mockImplementation(async () => Response.json({ country: 'DE' }));
  token.mockResolvedValue({ data: PAGE });
  vi.spyOn(ApiService, 'getGarminToken').mockImplementation(token);
  vi.mocked(expectAddress).mockReturnValue(page);
});
afterEach(() => {
  // Done here and not in the test, so that a failure halfway leaves no fake clock behind.
  vi.useRealTimers();
  vi.clearAllMocks();
});

// The first 36 characters of PAGE are the origin (22) and the path up to the question mark (14).
// The third row thus expects the configured scheme and host in place of those the server wrote.
test.each<[unknown, string | null]>([
  [PAGE, PAGE],
  [` ${PAGE}&x=1 `, `${PAGE}&x=1`],
  ['HTTP://Garmin.example/oauthConfirm?x=1&oauth_token=a', `${PAGE.slice(0, 36)}x=1&oauth_token=a`],
  ['https://garmin.example/oauthConfirm?oauth_token=', null],
  ['https://garmin.example/oauthConfirm?oauth_token=a b', null],
  ['https://garmin.example/other?oauth_token=a', null],
  ['https://garmin.example.evil/oauthConfirm?oauth_token=a', null],
  ['https://garmin.example@evil/oauthConfirm?oauth_token=a', null],
  ['https://garmin.example:81/oauthConfirm?oauth_token=a', null],
  ['https://evil\\@garmin.example/oauthConfirm?oauth_token=a', null],
  [{ url: PAGE }, null],
])('the server sends the user to %j', async (data, opened) => {
  token.mockResolvedValue({ data } as never);
  // Success gives undefined and a failure its code, so one comparison covers both kinds of row.
  const outcome = await openGarminAuthorization(7).catch(({ code }) => code);
  expect(outcome).toBe(opened ? undefined : 'GARMIN_AUTH_URL_INVALID');
  expect(page.open.mock.calls).toEqual(opened ? [[opened]] : []);
  expect(page.close).toHaveBeenCalledTimes(opened ? 0 : 1);
});

// The failure row names an allowed country with status 500, which shows that the status counts
// too. Small letters fail the pattern of two capitals, so they end as unavailable and not as iran.
test.each<[string, () => Promise<Response>, string]>([
  ['Iran', async () => Response.json({ country: 'IR' }), 'iran'],
  ['small letters', async () => Response.json({ country: 'ir' }), 'unavailable'],
  ['no record', async () => Response.json(null), 'unavailable'],
  ['a failure', async () => Response.json({ country: 'DE' }, { status: 500 }), 'unavailable'],
])('a country service that answers %s keeps the server out of it', async (_, answer, reason) => {
  country.mockImplementation(answer);
  await expect(openGarminAuthorization(7)).rejects.toMatchObject({ reason });
  expect(token).not.toHaveBeenCalled();
});

test('a silent country service is given up after six seconds, or at once by the user', async () => {
  vi.useFakeTimers();
  // This answer settles by being aborted and in no other way, so the attempt can end just through
  // the timer or the user.
  country.mockImplementation(
    (_, options) =>
      new Promise((_resolve, reject) => {
        options?.signal?.addEventListener('abort', () => reject(options.signal?.reason));
      }),
  );
  // The expectation is attached before the clock moves; otherwise the rejection would come with
  // nobody handling it.
  const tooSlow = expect(openGarminAuthorization(7)).rejects.toMatchObject({
    reason: 'unavailable',
  });
  await vi.advanceTimersByTimeAsync(6000);
  await tooSlow;

  const user = new AbortController();
  const cancelled = openGarminAuthorization(7, user.signal);
  user.abort();
  // A cancelled attempt doesn't hold up the next one.
  country.mockImplementation(async () => Response.json({ country: 'DE' }));
  // The cancelled attempt is still in the map at this point. Its aborted signal lets a new one
  // start, and its own clean-up then leaves the newer entry alone.
  await openGarminAuthorization(7);
  // The lookup fails here as well, but the user's signal is checked first, so the error is
  // AbortError and not unavailable.
  await expect(cancelled).rejects.toMatchObject({ name: 'AbortError' });
  expect(page.open).toHaveBeenCalledTimes(1);
});

test('two screens that link one account share the attempt', async () => {
  // Both forms of the id become the number 7, and the first call enters its attempt in the map
  // before the second one looks.
  await Promise.all([openGarminAuthorization(7), openGarminAuthorization('7')]);
  expect(token).toHaveBeenCalledTimes(1);
  expect(page.open).toHaveBeenCalledTimes(1);
});

test('a screen hears of its own attempt alone, and only until it is given up', async () => {
  const failed = vi.fn();
  const screen = renderHook(({ id }) => useGarminConnection(id, failed), {
    initialProps: { id: 7 },
  });
  // The void keeps act from waiting for the attempt, which stays open in some of the steps below.
  const connect = () => act(async () => void screen.result.current.connect());

  country.mockImplementationOnce(async () => Response.json({ country: 'IR' }));
  await connect();
  await waitFor(() => expect(screen.result.current.blockReason).toBe('iran'));

  let answer = (_: { data: string }) => {};
  // Each request hands its resolve to answer, so the test decides when the server replies.
  token.mockImplementation(() => new Promise((resolve) => (answer = resolve)));
  await connect();
  // The old reason stays during a retry, which keeps the sheet open while it shows that it is
  // busy.
  expect(screen.result.current).toMatchObject({ connecting: true, blockReason: 'iran' });
  act(() => screen.result.current.cancel());
  expect(screen.result.current).toMatchObject({ connecting: false, blockReason: null });
  // This address would be refused, yet the attempt was given up, so failed must not hear of it.
  // The same is tried below with a change of user.
  await act(async () => answer({ data: 'nowhere' }));

  await connect();
  screen.rerender({ id: 8 });
  expect(screen.result.current.connecting).toBe(false);
  await act(async () => answer({ data: 'nowhere' }));
  expect(failed).not.toHaveBeenCalled();

  // An attempt that nobody gives up does report, once, and as an ordinary failure it leaves
  // blockReason null.
  token.mockResolvedValue({ data: 'nowhere' });
  await connect();
  await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
  expect(screen.result.current).toMatchObject({ connecting: false, blockReason: null });
});
