import { nameOf, propsOf, type View } from '../device/views.ts';
import type { Role, User } from '../user.ts';
import { createEvents, type Step } from './events.ts';

const WORDS = [
  ...['', '1', '12', '70', '170', '183', '250', '1.5', '0', '-3', '99999', '۱۲', '07:30', '1:20'],
  ...['سلام', 'Ride', '🚴', 'a'.repeat(300), 'x@y.ir'],
];
const DRAGS = [
  ...[[80, 0] as const, [-80, 0] as const, [0, 120] as const, [0, -120] as const],
  ...[[10, 300] as const, [250, 5] as const],
];
/** The quickest finger. */
const WAITS_MS = [300, 300, 300, 300, 600, 600, 1000, 1000, 2000, 5000, 5000, 20_000];
/** "Close", "cancel", "later", "back", and a press beside the sheet. */
const LEAVES = /^(بستن|لغو|انصراف|بعداً|بازگشت|)$/;
/** A server that fails for longer than this only shows the same again. */
const LONGEST_TROUBLE = 12;

/** Chooses what to do next. */
export function createChooser(user: User, role: Role, chance: () => number) {
  const { phone, buttons, fields, tap } = user;
  const { screen, questions, line } = phone;
  const one = <Item>(list: readonly Item[]) => list[Math.floor(chance() * list.length)] as Item;
  const presses = new Map<string, number>();
  let trouble = 0;
  line.spread = chance;
  const events = createEvents(user, one);
  const { away, message, switchLine, serverIs, answersTake } = events;

  /** What was pressed least so far, most of the time. */
  function fresh(views: View[]): View {
    if (chance() < 0.3) return one(views);
    const weight = (view: View) => 1 / (1 + (presses.get(nameOf(view)) ?? 0)) ** 2;
    let left = chance() * views.reduce((sum, view) => sum + weight(view), 0);
    return views.find((view) => (left -= weight(view)) <= 0) ?? one(views);
  }
  function press(): Step {
    const views = buttons();
    // What a sheet offers is worth more than the way out of it.
    const inSheet = screen.modals.over.standing.length > 0;
    const inside = inSheet ? views.filter((view) => !LEAVES.test(nameOf(view))) : [];
    const view = fresh(inside.length > 0 && chance() < 0.8 ? inside : views);
    const name = nameOf(view);
    presses.set(name, (presses.get(name) ?? 0) + 1);
    const how = chance();
    if (how < 0.02) return { name: `hold "${name}"`, take: () => user.hold(view) };
    const twice = how < 0.08;
    return {
      name: `press "${name}"${twice ? ' twice' : ''}`,
      async take() {
        tap(view);
        if (!twice) return;
        await phone.pass(90);
        if (buttons().some(({ tag }) => tag === view.tag)) tap(view);
      },
    };
  }
  function type(): Step {
    const views = fields();
    if (views.length === 0) return wait;
    const view = one(views);
    const name = nameOf(view);
    const isPassword = /رمز/.test(name) && chance() < 0.8;
    const text = isPassword ? `${role}123` : one(WORDS);
    return { name: `type "${text}" into "${name}"`, take: () => user.write(view, text) };
  }
  /** For what few views can do: nothing happens where there is none. */
  const withAny = (name: string, fits: (view: View) => boolean, act: (view: View) => unknown) => {
    const views = screen.views().filter(fits);
    return views.length > 0 ? { name, take: () => act(one(views)) } : wait;
  };
  const wait: Step = { name: 'wait', take: () => {} };

  const drag = (): Step => {
    const [dx, dy] = one(DRAGS);
    return withAny(
      `drag by ${dx}, ${dy}`,
      (view) => !!(propsOf(view).onMoveShouldSetResponderCapture ?? propsOf(view).onResponderMove),
      (view) => user.drag(view, dx, dy),
    );
  };
  const adjust = (): Step => {
    const actionName = one(['increment', 'decrement']);
    return withAny(
      actionName,
      (view) => !!propsOf(view).onAccessibilityAction,
      (view) => screen.send(view, 'topAccessibilityAction', { actionName }),
    );
  };
  const flip = (): Step =>
    withAny(
      'flip a switch',
      (view) => /Switch/.test(view.name) && !propsOf(view).disabled,
      (view) => screen.send(view, 'topChange', { value: !propsOf(view).value }),
    );
  const scroll = (): Step => {
    const y = one([0, 300, 1500, 3300]);
    return withAny(
      `scroll to ${y}`,
      ({ name }) => /ScrollView/.test(name),
      (view) => user.scroll(view, y),
    );
  };
  const refresh = (): Step =>
    withAny(
      'pull down',
      ({ name }) => /RefreshControl|SwipeRefresh/.test(name),
      (view) => screen.send(view, 'topRefresh'),
    );
  const enter = (): Step =>
    withAny(
      'press enter',
      ({ tag }) => tag === screen.focused()?.tag,
      (view) => screen.send(view, 'topSubmitEditing', { text: propsOf(view).text ?? '' }),
    );
  /** How often each is done in a hundred steps; presses and words take what is left. */
  const others: [often: number, step: () => Step][] = [
    [2, enter],
    [3, drag],
    [2, adjust],
    [1, flip],
    [3, scroll],
    [1, refresh],
    [7, () => ({ name: 'back', take: user.back })],
  ];

  function choose(): Step {
    trouble = line.isWell() ? 0 : trouble + 1;
    if (trouble > LONGEST_TROUBLE) {
      if (!line.on) return switchLine();
      return line.mood === 'well' ? answersTake(300) : serverIs('well');
    }
    const question = questions.open.at(-1);
    if (question) {
      const luck = chance();
      if (luck < 0.07) return away(3000);
      if (luck < 0.15) return wait;
      const [answer, give] = one(Object.entries(question.answers));
      return { name: `answer "${answer}" to "${question.name}"`, take: give };
    }
    // What stands on something is removed with it: by a message, or the end of the session.
    if (screen.modals.over.standing.length > 1 && chance() < 0.12) {
      return chance() < 0.5 ? message() : serverIs('refuses the session');
    }
    let luck = chance() * 100;
    for (const [often, step] of [...others, ...events.all()]) {
      luck -= often;
      if (luck < 0) return step();
    }
    return luck < 11 || buttons().length === 0 ? type() : press();
  }
  return { choose, pause: () => one(WAITS_MS) };
}
