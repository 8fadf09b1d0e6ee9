import { now } from './clock.ts';
import type { Fail, System } from './system.ts';
import { titleOf, type View } from './views.ts';

/** So long a modal or a view of the system takes to come and to leave. */
export const MOVES_MS = 500;

/** A modal of the app, or a view of the system. */
interface Standing {
  view: View | string;
  leaves: boolean;
  /** So long it still comes in. */
  comesUntil: number;
}
export type Over = ReturnType<typeof createOver>;

const tagOf = ({ view }: Standing) => (typeof view === 'string' ? undefined : view.tag);
const called = ({ view }: Standing) => (typeof view === 'string' ? `the ${view}` : titleOf(view));
const isAnimated = ({ props }: View) => (props.animationType ?? 'none') !== 'none';

/**
 * What stands over the app. On an iPhone each stands on the one before: nothing opens where another
 * stands or leaves, and what closes below another takes that along and stays itself, for good, as does
 * what closes while it comes in. On Android they stand beside each other.
 */
export function createOver(system: System, fail: Fail, send: (view: View, event: string) => void) {
  /** From the lowest to the one in front. */
  const standing: Standing[] = [];
  const find = (tag: number) => standing.findIndex((each) => tagOf(each) === tag);

  function remove(one: Standing): void {
    const at = standing.indexOf(one);
    if (at >= 0) standing.splice(at, 1);
  }

  function whyDropped(under: number | undefined): string | undefined {
    const below = under === undefined ? -1 : find(under);
    if (under !== undefined && below < 0) return "opens in one that isn't there";
    const inTheWay = standing[below + 1];
    if (!inTheWay) return undefined;
    return `opens while ${called(inTheWay)} still ${inTheWay.leaves ? 'leaves' : 'stands'}`;
  }

  return {
    standing,
    has: (tag: number) => find(tag) >= 0,
    /** What a finger reaches of these views and of the modals over them. An iPhone waits for what comes in. */
    front(drawn: View[]): View[] {
      const { view, comesUntil = 0 } = standing.at(-1) ?? {};
      if (view === undefined) return drawn;
      if (system === 'ios' && now() < comesUntil) return [];
      return typeof view === 'string' ? [] : view.children;
    },
    /** `under` is the modal that it stands in. */
    present(view: View, under: number | undefined, shown: () => void): void {
      const refusal = system === 'ios' && whyDropped(under);
      if (refusal) {
        fail(`The modal ${titleOf(view)} ${refusal}: an iPhone drops it`);
        return;
      }
      const ms = isAnimated(view) ? MOVES_MS : 0;
      standing.push({ view, leaves: false, comesUntil: now() + ms });
      setTimeout(shown, ms);
    },
    /** It is drawn anew. */
    renew(view: View): void {
      const one = standing[find(view.tag)];
      if (one) one.view = view;
    },
    dismiss(view: View, left = () => send(view, 'topDismiss')): void {
      const at = find(view.tag);
      const one = standing[at];
      if (!one) return;
      const above = standing[at + 1];
      if (system === 'ios' && above) {
        fail(`The modal ${called(one)} closes below ${called(above)}: an iPhone keeps it for good`);
      }
      if (system === 'ios' && now() < one.comesUntil) {
        fail(`The modal ${called(one)} closes while it comes in: an iPhone keeps it for good`);
      }
      // Android lets touches through at once, and doesn't tell when it has gone.
      if (system === 'android') {
        remove(one);
        return;
      }
      one.leaves = true;
      const gone = () => {
        remove(one);
        left();
      };
      if (isAnimated(view)) setTimeout(gone, MOVES_MS);
      else gone();
    },
    /** Gives the function by which it leaves. */
    presentSystemView(name: string): () => void {
      const one: Standing = { view: name, leaves: false, comesUntil: 0 };
      if (system === 'android') return () => {};
      // In its turn on the phone's main thread, as modals come.
      setTimeout(() => {
        const below = standing.at(-1);
        if (below?.leaves)
          fail(`The ${name} opens while ${called(below)} leaves: an iPhone drops it`);
        standing.push(one);
      });
      return () => {
        one.leaves = true;
        setTimeout(() => remove(one), MOVES_MS);
      };
    },
    forget() {
      standing.length = 0;
    },
  };
}
