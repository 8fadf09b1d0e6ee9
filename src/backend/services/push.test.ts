/*
 * Runs the push code against a make-believe phone: one object that the mocked platform, session
 * and HTTP modules read from and write to. A test sets the phone's state, calls push or fires a
 * captured listener, and then looks at what was shown, asked, opened, stored or posted. Loading
 * push again after vi.resetModules plays a restart of the app, since memory is lost while
 * phone.kept stays. Timers are faked, so retries and delays pass when a test advances the clock.
 * The cases go from the routes of pressed notifications through messages and the push token to the
 * permission.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { AlertChoice } from '#/platform/alert';
import type { RemoteMessage } from '#/platform/pushMessages';
import { pushRoute } from './pushRouting';

/** The phone that the app runs on in these tests. */
const phone = vi.hoisted(() => ({
  platform: 'android',
  session: 'session-one-token' as string | null,
  signedOut: false,
  token: (async () => 'push-token') as () => Promise<string | null>,
  kept: new Map<string, string>(),
  authorisation: 'granted',
  channelBlocked: false,
  answer: 'granted',
  refusals: 0,
  /** Which button the user presses under the reason for the question. */
  agrees: false,
  reasons: 0,
  active: true,
  onActive: new Set<(active: boolean) => void>(),
  onMessage: (_message: RemoteMessage): void => undefined,
  onToken: (_token: string): void => undefined,
  deleteToken: async (): Promise<void> => undefined,
  shown: [] as object[],
  asked: 0,
  opened: [] as string[],
  posts: [] as { json?: unknown; headers?: Record<string, string> }[],
  // The server's answer. sendHttp notes the request before calling this, so refused posts are
  // counted in posts too.
  post: async (): Promise<unknown> => ({}),
}));
vi.mock('#/platform/device', async (original) => ({
  ...(await original<object>()),
  androidApiLevel: 34,
  // A getter, so that a test can change phone.platform after push has been imported.
  get platformName() {
    return phone.platform;
  },
}));
vi.mock('#/platform/kv', () => ({
  asyncStore: {
    get: async (key: string) => phone.kept.get(key) ?? null,
    set: async (key: string, text: string) => void phone.kept.set(key, text),
    remove: async (key: string) => void phone.kept.delete(key),
  },
  openSyncStore: () => ({ get: () => undefined }),
}));
vi.mock('#/platform/appState', () => ({
  isAppActive: () => phone.active,
  subscribeAppActive: (listener: (active: boolean) => void) => {
    phone.onActive.add(listener);
    return () => phone.onActive.delete(listener);
  },
}));
vi.mock('#/platform/alert', () => ({
  nameAlertButton: () => undefined,
  systemAlert: (_title: string, _message: string, choices: AlertChoice[]) => {
    phone.reasons += 1;
    // Presses a button at once. With agrees true it looks for cancel false, the agreeing button;
    // with agrees false, for cancel true. A choice without cancel counts as false.
    choices.find(({ cancel = false }) => cancel !== phone.agrees)?.onPress?.();
  },
}));
vi.mock('#/platform/links', () => ({
  openAddress: async (url: string) => void phone.opened.push(url),
  openAppSettings: async () => void phone.opened.push('app settings'),
}));
vi.mock('#/platform/notifications', () => ({
  createNotificationChannel: async () => undefined,
  showNotification: async (notification: object) => void phone.shown.push(notification),
  removeNotifications: async () => void phone.shown.splice(0),
  subscribeNotificationPresses: () => () => undefined,
}));
vi.mock('#/platform/notificationPermission', () => ({
  notificationAuthorisation: async () => phone.authorisation,
  isChannelBlocked: async () => phone.channelBlocked,
  // True after exactly one refusal, as on Android: before the first there is nothing to explain,
  // and after the second the system stops asking.
  wasNotificationRefused: async () => phone.refusals === 1,
  askNotificationPermission: async () => {
    phone.asked += 1;
    if (phone.answer === 'granted') phone.authorisation = 'granted';
    else phone.refusals += 1;
    return phone.answer;
  },
  openNotificationSettings: async (channel?: string) =>
    void phone.opened.push(`settings ${channel}`),
}));
vi.mock('#/platform/pushMessages', () => ({
  getPushToken: () => phone.token(),
  deletePushToken: () => phone.deleteToken(),
  subscribePushToken: (listener: (token: string) => void) => {
    phone.onToken = listener;
    return () => undefined;
  },
  subscribeMessages: (listener: (message: RemoteMessage) => void) => {
    phone.onMessage = listener;
    return () => undefined;
  },
}));
vi.mock('#/backend/session/authSession', () => ({
  getStoredAuthToken: async () => phone.session,
  isSignedOut: async () => phone.signedOut,
}));
vi.mock('#/backend/http/client', async (original) => ({
  ...(await original<object>()),
  sendHttp: (request: { json?: unknown }) => {
    phone.posts.push(request);
    return phone.post();
  },
}));

let push: typeof import('./push');
let errors: () => string[];

/**
 * A shallow copy: it holds the same arrays as phone. So those are emptied in place below, while
 * the map and the set are replaced by new ones.
 */
const initial = { ...phone };
beforeEach(async () => {
  vi.resetModules();
  vi.useFakeTimers();
  Object.assign(phone, initial, { kept: new Map(), onActive: new Set() });
  for (const list of [phone.shown, phone.opened, phone.posts]) list.length = 0;
  push = await import('./push');
  await (await import('#/locale/startLocale')).startLocale();
  const { DebugLogger } = await import('./logger');
  errors = () => DebugLogger.getLogs().map(({ message }) => message);
  return () => void vi.useRealTimers();
});

/**
 * Tab as the current route stands for a signed-in app; the other names used here mean that the
 * tabs are not there yet.
 */
const navigator = (root = 'Tab') => ({
  isReady: () => true,
  navigate: vi.fn(),
  getCurrentRouteName: () => root,
});
const comeToFront = () => {
  // Copied first, because a listener may subscribe or unsubscribe while it runs, and looping over
  // the set itself would also visit newly added ones.
  for (const listener of [...phone.onActive]) listener(true);
};

describe('a pressed notification', () => {
  // Params left undefined count as absent for toEqual, so calendar() matches a route with just the
  // screen. workout({ id: 12 }) nests as calendarStack, then workout, then the id.
  const calendar = (params?: object) => ({ tab: { screen: 'calendarStack', params } });
  const workout = (params: object) => calendar({ screen: 'workout', params });
  const list = calendar({ screen: 'notification' });
  const home = { tab: { screen: 'homeTab' } };
  const link_url = 'https://xelto.example/offer';

  // Ids arrive as text and leave as numbers. A bad id, 0 or x, gives no route at all, even beside
  // a valid screen, whereas an impossible day such as 30 February costs just the day. A promo with
  // an intent link falls back to the home tab, and a missing type becomes other.
  it.each([
    [
      { type: 'workout', workout_id: '12' },
      { kind: 'workout', ...workout({ id: 12 }) },
    ],
    [
      // The first day of a Jalali year, in any time zone.
      { type: 'workout', workout_id: '12', workout_day: '2025-03-21 00:00:00' },
      {
        kind: 'workout',
        ...workout({ id: 12, year: 1404, month: 1, day: 1, dayOfWeek: 5 }),
      },
    ],
    [
      { type: 'workout', workout_id: '12', workout_day: '2025-02-30' },
      { kind: 'workout', ...workout({ id: 12 }) },
    ],
    [{ type: 'workout', workout_id: '0', screen: 'home' }, null],
    [{ type: 'workout', workout_id: 'x' }, null],
    [
      { type: 'workout', screen: 'calendar' },
      { kind: 'workout', ...calendar() },
    ],
    [{ type: 'metric' }, { kind: 'metric', ...list }],
    [{ screen: 'notifications' }, { kind: 'other', ...list }],
    [{ type: 'event' }, { kind: 'event', ...calendar() }],
    [
      { type: 'promo', link_url },
      { kind: 'promo', link: link_url },
    ],
    [
      // Opened with nobody signed in, too: it must not lead into the tabs.
      { type: 'promo', link_url, screen: 'calendar' },
      { kind: 'promo', link: link_url },
    ],
    [
      { type: 'promo', link_url: 'intent://pay' },
      { kind: 'promo', ...home },
    ],
    [{ type: 'promo' }, { kind: 'promo', ...home }],
    [{ screen: 'home' }, { kind: 'other', ...home }],
    [{ event_id: '4' }, null],
  ])('%o leads to its screen', (data, route) => {
    expect(pushRoute(data)).toEqual(route);
  });

  it('waits for the tabs, also through a restart', async () => {
    const signIn = navigator('loginRegister');
    await push.handlePushNotificationOpen({ data: { type: 'note', extra: 1 } }, signIn);
    // With another root than the tabs, the flush neither navigates nor drops what waits.
    await push.flushPendingPushNavigation(signIn);
    expect(signIn.navigate).not.toHaveBeenCalled();

    vi.resetModules();
    const restarted = await import('./push');
    const tabs = navigator();
    await restarted.flushPendingPushNavigation(tabs);
    await restarted.flushPendingPushNavigation(tabs);
    expect(tabs.navigate.mock.calls).toEqual([['Tab', { screen: 'calendarStack' }]]);
  });

  it('opens once, though Android reports it again after it ended the app', async () => {
    const tabs = navigator();
    await push.handlePushNotificationOpen({ id: 'a 1', data: { type: 'note' } }, tabs);
    await push.handlePushNotificationOpen({ id: 'b 2', data: { type: 'note' } }, tabs);
    vi.resetModules();
    const restarted = await import('./push');
    // This is not the id opened last, so remembering a single one would not do; the ids must also
    // survive the restart.
    await restarted.handlePushNotificationOpen({ id: 'a 1', data: { type: 'note' } }, tabs);
    expect(tabs.navigate).toHaveBeenCalledTimes(2);
  });

  it('does not open for the next user', async () => {
    await push.handlePushNotificationOpen({ data: { type: 'note' } }, navigator('splash'));
    await push.displayRemoteMessageNotification({ notification: { title: 'Your coach' } });
    const { runSignOutStep } = await import('#/backend/session/signOutSteps');
    await runSignOutStep('push', { expired: false });
    expect(phone.shown).toEqual([]);
    const tabs = navigator();
    await push.flushPendingPushNavigation(tabs);
    expect(tabs.navigate).not.toHaveBeenCalled();
    expect(phone.kept.has('xelto_pending_push_open')).toBe(false);
  });

  it('opens from the background once the app has its screens', async () => {
    await push.handleLocalNotificationBackgroundEvent({ data: { type: 'note' } });
    const tabs = navigator();
    const stop = push.setupPushNotificationHandlers(tabs);
    comeToFront();
    await vi.waitFor(() => expect(tabs.navigate).toHaveBeenCalledTimes(1));
    // With handlers set up, a background press navigates at once; after stop it no longer reaches
    // the navigator, and the count stays at 2.
    await push.handleLocalNotificationBackgroundEvent({ data: { screen: 'home' } });
    expect(tabs.navigate).toHaveBeenLastCalledWith('Tab', { screen: 'homeTab' });
    stop();
    await push.handleLocalNotificationBackgroundEvent({ data: { screen: 'home' } });
    expect(tabs.navigate).toHaveBeenCalledTimes(2);
  });
});

it('shows a message with whatever words it has', async () => {
  push.setupPushNotificationHandlers(navigator());
  // Title and body may come from different halves of the message. The title is trimmed, and the
  // number 5 becomes text. The empty message after it gets a made-up id and default words.
  phone.onMessage({
    messageId: 'm1',
    notification: { title: ' Hello ' },
    data: { body: 'Run', type: 'note', workout_id: 5, event_id: null },
  });
  phone.onMessage({ data: {} });
  await vi.waitFor(() => expect(phone.shown).toHaveLength(2));
  expect(phone.shown).toMatchObject([
    { id: 'm1', title: 'Hello', body: 'Run', data: { type: 'note', workout_id: '5' } },
    { id: expect.stringMatching(/^fcm-\d+$/), title: 'Xeltora', body: 'اعلان جدید' },
  ]);
});

it('shows nothing meant for a user who has signed out', async () => {
  phone.signedOut = true;
  await push.displayRemoteMessageNotification({ notification: { title: 'Your coach' } });
  phone.signedOut = false;
  // As long as the server reaches the next user by the former one's token, it writes to that one.
  phone.deleteToken = () => Promise.reject(new Error('no line'));
  // The deletion fails, so messages stay silenced although signedOut is false again. The sync
  // after the next sign-in can delete the token, and the third message is the first to be shown.
  await push.resetPushMessagingSession();
  await push.displayRemoteMessageNotification({ notification: { title: 'Your coach' } });
  phone.deleteToken = async () => undefined;
  await push.syncPushTokenAfterAuth();
  await push.displayRemoteMessageNotification({ notification: { title: 'Your plan' } });
  expect(phone.shown).toMatchObject([{ title: 'Your plan' }]);
});

describe('the token of this phone', () => {
  const sent = () => phone.posts.map(({ json }) => json);

  it('reaches the server once, whoever asks for it meanwhile', async () => {
    const runs = [push.initPushMessaging(), push.syncPushTokenAfterAuth()];
    expect(await runs[0]).toBe('push-token');
    await runs[1];
    expect(sent()).toEqual([{ token: 'push-token', platform: 'android' }]);
    expect(phone.posts[0]?.headers?.Authorization).toBe('Bearer session-one-token');
  });

  // The last two columns are the attempts and the milliseconds spent waiting between them: four
  // attempts have three waits, 10.5 seconds together, and a missing service is not tried again.
  it.each([
    ['a service that is down', 'SERVICE_NOT_AVAILABLE', 4, 10_500],
    ['a phone without the service', 'MISSING_INSTANCEID_SERVICE', 1, 0],
  ])('is asked for again from %s', async (_, message, attempts, time) => {
    const token = vi.fn(() => Promise.reject(new Error(message)));
    phone.token = token;
    const started = Date.now();
    const run = push.initPushMessaging();
    await vi.runAllTimersAsync();
    expect(await run).toBeNull();
    expect(token).toHaveBeenCalledTimes(attempts);
    expect(Date.now() - started).toBe(time);
    expect(errors()).toEqual(['initPushMessaging failed']);
  });

  it('is sent again after the server refused it', async () => {
    phone.post = () => Promise.reject(new Error('503'));
    const stop = push.startPushMessagingResilience();
    await push.initPushMessaging();
    // This return to the front brings the second post, refused like the first. The next return is
    // too soon: nothing goes out for 89 seconds, and the third post comes within another 1.5. Once
    // accepted, it is not repeated.
    comeToFront();
    await vi.advanceTimersByTimeAsync(2500);
    expect(phone.posts).toHaveLength(2);
    phone.post = async () => ({});
    comeToFront();
    await vi.advanceTimersByTimeAsync(89_000);
    expect(phone.posts).toHaveLength(2);
    await vi.advanceTimersByTimeAsync(1500);
    expect(phone.posts).toHaveLength(3);
    comeToFront();
    await vi.advanceTimersByTimeAsync(200_000);
    expect(phone.posts).toHaveLength(3);
    stop();
  });

  it('is told to nobody without a session', async () => {
    phone.session = null;
    const listener = vi.fn();
    push.listenForFcmTokenRefresh(listener);
    phone.onToken('fresh');
    await push.syncPushTokenAfterAuth();
    expect(listener).toHaveBeenCalledWith('fresh');
    expect(phone.posts).toEqual([]);
  });

  it.each(['android', 'ios'])('is another one for the next user, on %s', async (platform) => {
    phone.platform = platform;
    let tokens = 1;
    phone.token = async () => `token-${tokens}`;
    phone.deleteToken = () => Promise.reject(new Error('no line'));
    await push.syncPushTokenAfterAuth();
    await push.resetPushMessagingSession();

    // Neither the next start nor the next user gets past it.
    vi.resetModules();
    push = await import('./push');
    push.listenForFcmTokenRefresh(() => undefined);
    // The old token is announced again and a sync runs, yet no post follows: the owed deletion is
    // still known after the restart and blocks both.
    phone.onToken('token-1');
    await push.syncPushTokenAfterAuth();
    expect(sent()).toMatchObject([{ token: 'token-1' }]);

    // Deletion works now, so the next sync gets token-2. The sync after it posts again, although
    // the token is unchanged, which makes three posts.
    phone.deleteToken = async () => void (tokens += 1);
    await push.syncPushTokenAfterAuth();
    await push.syncPushTokenAfterAuth();
    expect(sent()).toMatchObject(['token-1', 'token-2', 'token-2'].map((token) => ({ token })));
  });

  it('is deleted after a sign-out without a line once there is one', async () => {
    const stop = push.startPushMessagingResilience();
    // The first call fails and later ones succeed. Two calls in the end mean one retry, and no
    // third after that success although the app comes to the front again.
    const deleteToken = vi.fn(async () => undefined).mockRejectedValueOnce(new Error('no line'));
    phone.deleteToken = deleteToken;
    phone.session = null;
    await push.resetPushMessagingSession();
    for (const _ of [1, 2]) {
      comeToFront();
      await vi.advanceTimersByTimeAsync(100_000);
    }
    expect(deleteToken).toHaveBeenCalledTimes(2);
    stop();
  });

  it('is sent after sign-in on iOS too', async () => {
    phone.platform = 'ios';
    await push.syncPushTokenAfterAuth();
    expect(sent()).toEqual([{ token: 'push-token', platform: 'ios' }]);
  });
});

describe('the permission', () => {
  // Android says denied both before the first question and after a refusal, so it takes the stored
  // mark to lead to settings. iOS has unasked for the former, and its denied leads straight to
  // settings.
  it.each([
    [{}, 'granted'],
    [{ channelBlocked: true }, 'channel'],
    [{ authorisation: 'denied' }, 'request'],
    [
      { authorisation: 'denied', kept: new Map([['xelto_push_permission_blocked', '1']]) },
      'settings',
    ],
    [{ platform: 'ios', authorisation: 'unasked' }, 'request'],
    [{ platform: 'ios', authorisation: 'denied' }, 'settings'],
    [{ platform: 'web' }, 'unsupported'],
  ])('of %o is "%s"', async (state, expected) => {
    Object.assign(phone, state);
    expect(await push.getPushPermissionState()).toBe(expected);
  });

  it('is asked for once the app is in front and has drawn its screen', async () => {
    Object.assign(phone, { authorisation: 'denied', active: false, answer: 'never_ask_again' });
    await push.initPushMessaging();
    expect(phone.asked).toBe(0);
    phone.active = true;
    // Two returns and a sync in the middle of the delay must end in one question. It has not come
    // after one second and comes within the next three.
    comeToFront();
    comeToFront();
    await vi.advanceTimersByTimeAsync(1000);
    void push.syncPushTokenAfterAuth();
    expect(phone.asked).toBe(0);
    await vi.advanceTimersByTimeAsync(3000);
    expect(phone.asked).toBe(1);
    expect(phone.kept.get('xelto_push_permission_blocked')).toBe('1');
  });

  /** What a start and a sign-in make of it. */
  const begin = async () => {
    // phone is left as it is, so the counts add up over several calls and the refusals of one
    // start are known in the next.
    vi.resetModules();
    push = await import('./push');
    for (const run of [push.initPushMessaging, push.syncPushTokenAfterAuth]) {
      // Not awaited, since the run itself waits for the timers that the next line advances.
      void run();
      await vi.advanceTimersByTimeAsync(3000);
    }
    return [phone.asked, phone.reasons];
  };

  it('that was refused is asked for once more, by whoever agrees to the reason', async () => {
    Object.assign(phone, { authorisation: 'denied', answer: 'denied', agrees: true });
    // The start asks and is refused; the sign-in right after neither asks nor explains. The next
    // start shows the reason, which is agreed to, and asks a second time.
    expect(await begin()).toEqual([1, 0]);
    phone.answer = 'never_ask_again';
    expect(await begin()).toEqual([2, 1]);
  });

  it('that was put off is only asked for by the user', async () => {
    Object.assign(phone, { authorisation: 'denied', refusals: 1 });
    expect(await begin()).toEqual([0, 1]);
    // Cancelling the reason is remembered through the restart, so the counts do not move. The
    // user's own request further down skips the reason and asks directly.
    expect(await begin()).toEqual([0, 1]);
    expect(await push.getPushPermissionState()).toBe('request');
    expect(await push.enablePushNotifications()).toBe('granted');
    expect([phone.asked, phone.reasons]).toEqual([1, 1]);
  });

  it('that was just given starts the messages', async () => {
    phone.authorisation = 'denied';
    expect(await push.enablePushNotifications()).toBe('granted');
    await vi.waitFor(() => expect(phone.posts).toHaveLength(1));
    // Permission alone is not enough: with the channel blocked the answer is channel, and that
    // channel's settings open.
    phone.channelBlocked = true;
    expect(await push.enablePushNotifications()).toBe('channel');
    expect(phone.opened).toEqual(['settings xelto_default']);
  });
});
