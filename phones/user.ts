import { textsOf } from '../e2e/texts.ts';
import { sleepThrough } from './device/clock.ts';
import type { System } from './device/system.ts';
import { isStack, nameOf, propsOf, type View } from './device/views.ts';
import { type Options, type Phone, takePhone } from './phone.ts';

const SHORT_MS = 50;
/** Longer than anything takes here. */
const PATIENCE_MS = 120_000;
const HOLD_MS = 700;
const LONGEST_RIDE_MS = 600_000;
const SWIPE_MS = 350;

const MOBILES = { athlete: '09120000001', coach: '09120000002' };
export type Role = keyof typeof MOBILES;

const said = textsOf('fa');
/** What the app calls this, as far as it is always the same; other words stand for themselves. */
export const wordsOf = (key: string) => (said[key] ?? key).split('{{')[0] ?? '';

export type User = ReturnType<typeof createUser>;

/** What somebody does with the phone. Buttons and fields go by the keys of their texts, or by their names. */
export function createUser(phone: Phone) {
  const { system, screen, questions, presence } = phone;

  /** With what is to be seen. */
  function fault(what: string): Error {
    const asked = questions.open.map(({ name }) => name);
    const shows = [...asked, ...screen.texts().filter((text) => text.trim())].join(' | ');
    return new Error(`${what}\n\nThe screen shows: ${shows}`);
  }
  /** Lets time pass, and fails with whatever went wrong meanwhile. */
  async function wait(ms: number): Promise<void> {
    await phone.pass(ms);
    const [first] = phone.faults.splice(0);
    if (first) throw fault(first);
  }
  async function shown<Found>(what: string, find: () => Found | Promise<Found>) {
    for (let waited = 0; waited < PATIENCE_MS; waited += SHORT_MS) {
      const found = await find();
      if (found) return found as NonNullable<Found>;
      await wait(SHORT_MS);
    }
    throw fault(`${what} never came`);
  }

  const buttons = () =>
    screen.views().filter((view) => {
      const props = propsOf(view);
      const state = (props.accessibilityState ?? {}) as { disabled?: boolean };
      const disabled = state.disabled || props['aria-disabled'] === true || props.disabled === true;
      return !!props.onClick && !disabled;
    });
  const fields = () =>
    screen
      .views()
      .filter((view) => /TextInput/.test(view.name) && propsOf(view).editable !== false);
  /** Tabs and rows may be called like a button. */
  function button(key: string): View | undefined {
    const name = wordsOf(key);
    const all = buttons();
    const called = all.filter((view) => nameOf(view) === name);
    return (
      called.find((view) =>
        [propsOf(view).role, propsOf(view).accessibilityRole].includes('button'),
      ) ??
      called[0] ??
      all.find((view) => nameOf(view).startsWith(name)) ??
      all.find((view) => nameOf(view).includes(name))
    );
  }
  const field = (key: string) => fields().find((view) => nameOf(view) === wordsOf(key));

  async function write(view: View, text: string): Promise<void> {
    screen.focus(view);
    await phone.pass(SHORT_MS);
    screen.send(view, 'topChange', { text, eventCount: 1 });
    await phone.pass(2 * SHORT_MS);
  }
  const press = async (key: string) =>
    tap(await shown(`The button "${wordsOf(key)}"`, () => button(key)));
  const type = async (key: string, text: string) =>
    write(await shown(`The field "${wordsOf(key)}"`, () => field(key)), text);

  function touch(view: View, kind: 'Start' | 'Move' | 'End', x: number, y: number): void {
    const place = { pageX: x, pageY: y, locationX: x, locationY: y, timestamp: performance.now() };
    const one = { identifier: 1, target: view.tag, ...place };
    const touches = kind === 'End' ? [] : [one];
    screen.send(view, `topTouch${kind}`, { ...one, changedTouches: [one], touches });
  }
  function tap(view: View): void {
    touch(view, 'Start', 50, 20);
    touch(view, 'End', 50, 20);
  }

  return {
    phone,
    fault,
    wait,
    shown,
    buttons,
    fields,
    button,
    field,
    write,
    tap,
    press,
    type,
    /** Down to so many points from the top. */
    scroll(view: View, y: number) {
      const about = {
        contentOffset: { x: 0, y },
        contentSize: { width: 390, height: 4000 },
        layoutMeasurement: { width: 390, height: 700 },
        zoomScale: 1,
      };
      screen.send(view, 'topScrollBeginDrag', about);
      screen.send(view, 'topScroll', about);
      screen.send(view, 'topScrollEndDrag', about);
      screen.send(view, 'topMomentumScrollEnd', about);
    },
    async hold(view: View) {
      touch(view, 'Start', 50, 20);
      await phone.pass(HOLD_MS);
      touch(view, 'End', 50, 20);
    },
    async drag(view: View, dx: number, dy: number) {
      touch(view, 'Start', 100, 100);
      for (const part of [0.25, 0.5, 0.75, 1]) {
        await phone.pass(16);
        touch(view, 'Move', 100 + dx * part, 100 + dy * part);
      }
      touch(view, 'End', 100 + dx, 100 + dy);
    },

    /** The system's way back: Android's button, an iPhone's swipe from the edge. */
    async back() {
      if (system === 'android') {
        const { standing } = screen.modals.over;
        const modal = standing.at(-1)?.view;
        const focused = screen.focused();
        if (focused) screen.blur(focused);
        else if (modal && typeof modal !== 'string') screen.send(modal, 'topRequestClose');
        else phone.tell('hardwareBackPress', {});
        return;
      }
      const screens = screen.views().findLast((view) => isStack(view) && view.children.length > 1);
      const last = screens?.children.at(-1);
      if (!last || screen.modals.over.standing.length > 0) return;
      const { gestureEnabled, preventNativeDismiss } = propsOf(last);
      if (gestureEnabled === false) return;
      if (preventNativeDismiss) {
        screen.send(last, 'topNativeDismissCancelled', { dismissCount: 1 });
        return;
      }
      screen.send(last, 'topWillDisappear');
      await phone.pass(SWIPE_MS);
      screen.send(last, 'topDismissed', { dismissCount: 1 });
      screen.send(last, 'topDisappear');
    },

    /** Waits for a question of the system and gives the answer that is called so. */
    async answer(name: string, answer: string) {
      const words = wordsOf(name);
      const question = await shown(`The question "${words}"`, () =>
        questions.open.find((each) => each.name.endsWith(words)),
      );
      // Nobody reads it quicker.
      await wait(1000);
      const give = question.answers[wordsOf(answer)];
      if (!give) throw fault(`"${question.name}" has no answer "${wordsOf(answer)}"`);
      give();
    },

    lock: () => presence.cover('lock'),
    unlock: () => presence.uncover('lock'),
    /** Leaves the phone alone for so long. It sleeps, but no ride that is forgotten lasts for days. */
    async putAway(ms: number) {
      presence.cover('lock');
      await phone.pass(200);
      if (phone.sky.isFollowed) await phone.pass(Math.min(ms, LONGEST_RIDE_MS));
      else sleepThrough(ms);
      await phone.pass(100);
      presence.uncover('lock');
    },
    switchLine(on: boolean) {
      phone.line.on = on;
      phone.tell('netInfo.networkStatusDidChange', phone.line.state());
    },
    /** Presses a notification of the app. */
    pressMessage(payload: object) {
      const request = {
        identifier: `message-${performance.now()}`,
        trigger: { type: 'push', payload },
        content: { data: null },
      };
      phone.notifications()?.emit('onDidReceiveNotificationResponse', {
        actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
        notification: { date: Date.now(), request },
      });
    },

    async signIn(role: Role = 'athlete') {
      await type('native.ncc9ee50d286c', MOBILES[role]);
      await press('native.n4c1f73ed8563');
      await type('native.n9d135329ad4d', `${role}123`);
      await press('native.n1a55098b7972');
      await shown('The home screen', () => button('tabs.record') ?? button('tabs.home'));
    },
  };
}

/** Somebody who has taken up a phone and is signed in there. */
export async function signedIn(
  system: System,
  { role, ...options }: Options & { role?: Role } = {},
): Promise<User> {
  const user = createUser(await takePhone(system, options));
  if (system === 'android' && options.isNew && options.version !== 10) {
    await user.answer('POST_NOTIFICATIONS', 'granted');
  }
  await user.signIn(role);
  return user;
}
