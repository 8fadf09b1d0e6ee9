import { createQueue } from '#/backend/storage/queue';
import { platformName } from '#/platform/device';
import { asyncStore } from '#/platform/kv';
import { openAddress } from '#/platform/links';
import type { PressedNotification } from '#/platform/notifications';
import { trackEvent } from './analytics';
import { logPushFailure } from './pushLog';
import { navigationData, type PushNavigationData, promotionLink, pushRoute } from './pushRouting';

/** What opened notifications may do with the app's navigation. */
export interface PushNavigator {
  isReady(): boolean;
  navigate(route: string, params?: object): void;
  /** The root route in front. */
  getCurrentRouteName(): string | undefined;
}

/** Without an id, a press counts as a new one. */
type Press = Partial<PressedNotification>;

const PENDING_KEY = 'xelto_pending_push_open';
/** The ids of the newest presses. */
const HANDLED_KEY = 'xelto_handled_push_presses';
const HANDLED_COUNT = 20;

/**
 * The press that waits until the tabs show; undefined until the phone's copy was read. Pages
 * get no messages.
 */
let pending: PushNavigationData | null | undefined = platformName === 'web' ? null : undefined;
let registered: PushNavigator | null = null;
const queue = createQueue();

/** Presses and flushes run one after the other. */
const inTurn = (task: () => Promise<void>): Promise<void> =>
  queue(task).catch((error) => logPushFailure('pending push navigation failed', error));

const canNavigate = (navigator: PushNavigator): boolean =>
  navigator.isReady() && navigator.getCurrentRouteName() === 'Tab';

async function readPending(): Promise<PushNavigationData | null> {
  if (pending !== undefined) return pending;
  try {
    const data: unknown = JSON.parse((await asyncStore.get(PENDING_KEY)) ?? 'null');
    pending = navigationData(data as Record<string, unknown> | null);
  } catch (error) {
    logPushFailure('consumePendingPushNavigation failed', error);
    await dropPending();
  }
  return pending ?? null;
}

async function keepPending(data: PushNavigationData): Promise<void> {
  pending = data;
  await asyncStore
    .set(PENDING_KEY, JSON.stringify(data))
    .catch((error) => logPushFailure('storePendingPushNavigation failed', error));
}

async function dropPending(): Promise<void> {
  if (pending === null) return;
  pending = null;
  await asyncStore
    .remove(PENDING_KEY)
    .catch((error) => logPushFailure('consumePendingPushNavigation failed', error));
}

/** Takes the press that waits to be opened. */
export async function consumePendingPushNavigation(): Promise<PushNavigationData | null> {
  const data = await readPending();
  await dropPending();
  return data;
}

const canOpen = (data: PushNavigationData, navigator: PushNavigator | null) =>
  navigator && (promotionLink(data) || canNavigate(navigator)) ? navigator : null;

async function flush(navigator: PushNavigator): Promise<void> {
  const waiting = await readPending();
  if (!waiting || !canOpen(waiting, navigator)) return;
  const data = await consumePendingPushNavigation();
  if (data) open(data, navigator);
}

function open(data: PushNavigationData, navigator: PushNavigator): void {
  const route = pushRoute(data);
  if (!route) return;
  trackEvent('notification_opened', { notification_type: route.kind });
  if (route.tab) navigator.navigate('Tab', route.tab);
  if (route.link) {
    openAddress(route.link).catch((error) => logPushFailure('opening promo link failed', error));
  }
}

export const flushPendingPushNavigation = (navigator: PushNavigator): Promise<void> =>
  inTurn(() => flush(navigator));

/**
 * Whether the press was handled before. Android reports the one that started the app again when it has
 * ended the app meanwhile and the user comes back.
 */
async function isRepeated(id: string | undefined): Promise<boolean> {
  if (!id) return false;
  const handled = (await asyncStore.get(HANDLED_KEY).catch(() => null))?.split('\n') ?? [];
  if (handled.includes(id)) return true;
  const newest = [id, ...handled].slice(0, HANDLED_COUNT).join('\n');
  await asyncStore.set(HANDLED_KEY, newest).catch(() => undefined);
  return false;
}

/** Opens what a pressed notification is about, now or once the tabs show. */
async function pressed(press: Press, navigatorNow: () => PushNavigator | null): Promise<void> {
  const data = navigationData(press.data);
  if (!data) return;
  await inTurn(async () => {
    if (await isRepeated(press.id)) return;
    const navigator = canOpen(data, navigatorNow());
    if (!navigator) return keepPending(data);
    await dropPending();
    open(data, navigator);
  });
}

export const handlePushNotificationOpen = (press: Press, navigator: PushNavigator): Promise<void> =>
  pressed(press, () => navigator);

/** A press that came while no screen listened. */
export const handleLocalNotificationBackgroundEvent = (press: Press): Promise<void> =>
  pressed(press, () => registered);

/** Background presses open through this navigator until the answer is called. */
export function registerPushNavigator(navigator: PushNavigator): () => void {
  registered = navigator;
  return () => {
    if (registered === navigator) registered = null;
  };
}

/** What a user pressed must not open for the next one. */
export const forgetPendingPushNavigation = (): Promise<void> => inTurn(dropPending);
