import type { Page } from '@playwright/test';
import { type Person, type Role, samplePeople } from '../sandbox/data/people.ts';
import { client } from '../sandbox/testClient.ts';
import type { TabName } from '../src/shell/navigation/routeParams.ts';
import { expect, type Sandbox } from './fixtures.ts';
import { type Locale, textsOf } from './texts.ts';

/** The first sample account of each role. */
export const people = Object.fromEntries(
  samplePeople()
    .reverse()
    .map((person) => [person.role, person]),
) as Record<Role, Person>;

export function personOf(id: number): Person {
  const found = samplePeople().find((person) => person.id === id);
  if (!found) throw new Error(`There is no person ${id}`);
  return found;
}

/** The app as somebody who reads this language finds their way in it. */
export function reader(page: Page, locale: Locale = 'fa') {
  const texts = textsOf(locale);
  const said = (key: string): string => {
    const text = texts[key];
    if (text === undefined) throw new Error(`No text has the key ${key}`);
    return text;
  };
  const button = (key: string) => page.getByRole('button', { name: said(key), exact: true });
  const field = (key: string) => page.getByRole('textbox', { name: said(key), exact: true });
  return {
    said,
    button,
    field,
    alert: page.getByRole('alert'),
    /** The bell, which also says how many are unread. */
    notices: page.getByRole('button', {
      name: new RegExp(`^${said('headerParity.notifications')}`),
    }),
    async enterMobile(mobile: string) {
      await field('native.ncc9ee50d286c').fill(mobile);
      await button('native.n4c1f73ed8563').dblclick();
    },
    async signIn(password: string) {
      await field('native.n9d135329ad4d').fill(password);
      await button('native.n1a55098b7972').click();
    },
    /** Chooses another athlete in the header, which shows the one before or the coach. */
    async choose(from: string, to: string) {
      await page.getByRole('button', { name: from, exact: true }).first().click();
      await page.getByRole('dialog').getByRole('button', { name: to, exact: true }).click();
    },
    isIn: () => expect(button('fab.add')).toBeVisible(),
    isOut: () => expect(button('native.n4c1f73ed8563')).toBeVisible(),
  };
}

/** Agrees to all that the app asks in the browser's own dialogs, and hands over what they say. */
export function agree(page: Page): string[] {
  const says: string[] = [];
  page.on('dialog', (dialog) => {
    says.push(dialog.message());
    void dialog.accept();
  });
  return says;
}

/** A first start in the given language, as far as the sign-in screen. */
export async function start(page: Page, locale: Locale = 'fa') {
  if (locale !== 'fa') await keep(page, { xelto_ui_locale: locale });
  await page.goto('/');
  const app = reader(page, locale);
  await app.isOut();
  return app;
}

/**
 * A start of the app by somebody who signed in before, and who was asked for today's check-in then:
 * it comes up by itself otherwise.
 */
export async function enter(
  page: Page,
  sandbox: Sandbox,
  who: Role | Person,
  locale: Locale = 'fa',
  asked = true,
) {
  const { mobile, password } = typeof who === 'string' ? people[who] : who;
  const login = await client(sandbox)('POST', '/login-with-password', { mobile, password });
  const { token } = login.body.data;
  if (asked) {
    const answer = { dismiss: true, timezone: 'Asia/Tehran' };
    await client(sandbox, token)('PUT', '/mobile/me/daily-checkin/preferences', answer);
  }
  await keep(page, {
    xelto_ui_locale: locale,
    xelto_auth_session_v2: { version: 2, token, persistedAt: Date.now() },
  });
  await page.goto('/');
  const app = reader(page, locale);
  await app.isIn();
  return app;
}

const show = (page: Page, state: 'hidden' | 'visible') =>
  page.evaluate((value) => {
    Object.defineProperty(document, 'visibilityState', { value, configurable: true });
    document.dispatchEvent(new Event('visibilitychange'));
  }, state);

/** The app comes to the front again, as after the browser on a phone. */
export async function comeBack(page: Page): Promise<void> {
  await show(page, 'hidden');
  await show(page, 'visible');
}

/** The app is put away until a later time. Needs the page's own clock. */
export async function sleep(page: Page, sandbox: Sandbox, until: number): Promise<void> {
  await show(page, 'hidden');
  await client(sandbox)('POST', '/sandbox/clock', { time: new Date(until).toISOString() });
  await page.clock.setSystemTime(until);
  await show(page, 'visible');
}

/** Opens any screen of the tabs as the app itself would, without the way there. */
export const openRoute = (page: Page, tab: TabName, screen: string, params?: object) =>
  page.evaluate(
    ([tab, screen, params]) => {
      type Navigation = { getParent(): Navigation | undefined; navigate(...to: unknown[]): void };
      type Fiber = { return: Fiber | null; memoizedProps?: { navigation?: Navigation } };
      const button = document.querySelector('[role=button]') as unknown as Record<string, Fiber>;
      const key = Object.keys(button).find((each) => each.startsWith('__reactFiber$')) ?? '';
      let fiber: Fiber | null | undefined = button[key];
      while (fiber && !fiber.memoizedProps?.navigation) fiber = fiber.return;
      let navigation = fiber?.memoizedProps?.navigation;
      while (navigation?.getParent()) navigation = navigation.getParent();
      const inside = { screen, params, initial: false };
      navigation?.navigate('Tab', { screen: tab, params: inside });
    },
    [tab, screen, params] as const,
  );

/** Puts values where the app looks for them when it starts. */
async function keep(page: Page, values: Record<string, unknown>): Promise<void> {
  // Any address of the app's own will do, as long as the app doesn't run there.
  await page.goto('/sandbox/requests');
  await page.evaluate(
    (texts) =>
      new Promise<void>((resolve, reject) => {
        const opening = indexedDB.open('xelto', 1);
        opening.onerror = reject;
        opening.onupgradeneeded = () => {
          for (const table of ['keys', 'values']) opening.result.createObjectStore(table);
        };
        opening.onsuccess = () => {
          const change = opening.result.transaction('values', 'readwrite');
          for (const [key, text] of texts) change.objectStore('values').put(text, `async/${key}`);
          change.oncomplete = () => {
            opening.result.close();
            resolve();
          };
        };
      }),
    Object.entries(values).map(([key, value]) => [key, JSON.stringify(value)] as const),
  );
}

/** Everything that the browser keeps for the app, as the app itself would read it. */
export function keptTexts(page: Page): Promise<string> {
  return page.evaluate(async () => {
    const answer = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = reject;
      });
    const bytes = (text = '') => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
    const database = await answer(indexedDB.open('xelto'));
    const tables = database.transaction(['keys', 'values']);
    const key: CryptoKey = await answer(tables.objectStore('keys').get('storage'));
    const names = await answer(tables.objectStore('values').getAllKeys());
    const texts: string[] = await answer(tables.objectStore('values').getAll());
    database.close();
    const plain = texts.map(async (text) => {
      const [prefix, iv, sealed] = text.split(':');
      if (prefix !== 'xenc1') return text;
      const opened = crypto.subtle.decrypt({ name: 'AES-GCM', iv: bytes(iv) }, key, bytes(sealed));
      return new TextDecoder().decode(await opened);
    });
    const plainStores = JSON.stringify([localStorage, sessionStorage, document.cookie]);
    return [...names, ...(await Promise.all(plain)), plainStores].join('\n');
  });
}
