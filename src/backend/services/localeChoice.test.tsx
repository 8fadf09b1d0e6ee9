/*
 * Starts the app's language state from different stored choices and phone languages, then changes
 * the language and watches the screen, the store and the server request. Storage, session and
 * requests are mocked, while the code between them is real. `start` imports that code afresh,
 * since `beforeEach` resets the modules, and leaves the current copies in `app` for `Probe` and
 * the tests to use.
 */
import { act, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';

const stored = new Map<string, unknown>();
/**
 * Hoisted because the mock factories below hand these objects out; `stored` is first touched when
 * a test runs.
 */
const storage = vi.hoisted(() => ({ addToStorage: vi.fn(), getFromStorage: vi.fn() }));
const session = vi.hoisted(() => ({ getStoredAuthToken: vi.fn() }));
const put = vi.hoisted(() => vi.fn());
vi.mock('#/backend/storage/durableStore', () => storage);
vi.mock('#/backend/session/authSession', () => session);
vi.mock('#/backend/http/requestHandler', () => ({ RequestHandler: { put } }));

const KEY = 'xelto_ui_locale';
const PERSIAN = 'fa rtl بازگشت';

beforeEach(() => {
  vi.resetModules();
  stored.clear();
  storage.getFromStorage.mockImplementation(async ({ key }) => stored.get(key) ?? null);
  storage.addToStorage.mockImplementation(async ({ key, value }) => void stored.set(key, value));
  session.getStoredAuthToken.mockResolvedValue('token');
  // `mockReset` also drops one-time answers that an earlier test left unused.
  put.mockReset().mockResolvedValue({});
});

let app: typeof import('#/locale/useLocale') & typeof import('#/locale/translate');

function Probe() {
  const { locale, isRtl } = app.useLocale();
  return <Text>{`${locale} ${isRtl ? 'rtl' : 'ltr'} ${app.t('auditFixes.back')}`}</Text>;
}

/** Starts the app with a language state of its own and waits until it shows the text. */
async function start(text: string) {
  // Connected before anything is drawn, since the stored choice is read through this host.
  (await import('./localeChoice')).connectLocale();
  const { LocaleProvider } = await import('#/locale/LocaleProvider');
  app = { ...(await import('#/locale/useLocale')), ...(await import('#/locale/translate')) };
  const { container } = render(
    <LocaleProvider>
      <Probe />
    </LocaleProvider>,
  );
  // Nothing is drawn until the choice has been read, so no text appears in a wrong language first.
  expect(container.textContent).toBe('');
  await screen.findByText(text);
}

test.each([
  ['en', 'fa-IR', 'en ltr Back'],
  ['ar', 'fa-IR', 'ar rtl رجوع'],
  [undefined, 'AR-sa', 'ar rtl رجوع'],
  [undefined, 'en-GB', PERSIAN],
  ['de', '', PERSIAN],
])('starting with the choice %j on a phone in %j shows %j', async (choice, phone, text) => {
  // The phone's language counts only without a usable choice, and its case does not matter:
  // "AR-sa" gives Arabic. "en-GB" still gives Persian, so English has to be chosen.
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue([phone]);
  if (choice) stored.set(KEY, choice);
  await start(text);
  // The expected text begins with the language code, so its first two letters are what must be
  // stored.
  expect(stored.get(KEY)).toBe(text.slice(0, 2));
  expect(document.documentElement.lang).toBe(text.slice(0, 2));
});

test('an unreadable store still lets the app start, in Persian', async () => {
  storage.getFromStorage.mockRejectedValue(new Error('unreadable'));
  await start(PERSIAN);
});

test('a choice redraws, is kept, and reaches the server', async () => {
  await start(PERSIAN);
  await act(() => app.setLocale('en'));
  screen.getByText('en ltr Back');
  expect(stored.get(KEY)).toBe('en');
  // `setLocale` does not wait for the server, so the request may come a little later.
  await vi.waitFor(() =>
    expect(put).toHaveBeenCalledWith({
      url: expect.stringMatching(/\/api\/v1\/mobile\/account\/locale$/),
      data: { locale: 'en' },
    }),
  );
});

test('the server is told one choice at a time and ends with the latest', async () => {
  await start(PERSIAN);
  let failFirst: (failure: Error) => void = () => undefined;
  // Keeps the first request open until the test makes it fail.
  put.mockReturnValueOnce(new Promise((_, reject) => (failFirst = reject)));
  await act(() => app.setLocale('en'));
  await vi.waitFor(() => expect(put).toHaveBeenCalledTimes(1));
  // These three come while "en" is still under way, so none may start a request of its own.
  await act(() => Promise.all([app.setLocale('ar'), app.setLocale('fa'), app.setLocale('ar')]));
  expect(put).toHaveBeenCalledTimes(1);
  failFirst(new Error('offline'));
  await vi.waitFor(() => expect(put).toHaveBeenCalledTimes(2));
  // The failed "en" is not sent again, and of the three waiting choices only the last goes out.
  expect(put.mock.calls.map(([options]) => options.data.locale)).toEqual(['en', 'ar']);
});

test('a choice that cannot be stored fails and is not reported', async () => {
  await start(PERSIAN);
  storage.addToStorage.mockRejectedValue(new Error('full'));
  await act(() => expect(app.setLocale('en')).rejects.toThrow('full'));
  // The language in use changes even though keeping it failed.
  expect(app.getLocale()).toBe('en');
  session.getStoredAuthToken.mockResolvedValue(null);
  storage.addToStorage.mockResolvedValue(undefined);
  await act(() => app.setLocale('ar'));
  // A single look for a token, made by the second choice, shows that the failed one never got as
  // far as reporting. Without a token nothing is sent.
  await vi.waitFor(() => expect(session.getStoredAuthToken).toHaveBeenCalledTimes(1));
  expect(put).not.toHaveBeenCalled();
});
