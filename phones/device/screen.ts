import { judge } from './judge.ts';
import { createModals, type DrawnModal } from './modals.ts';
import { layout, placesOfViews } from './places.ts';
import { reachable } from './reach.ts';
import type { Fail, System } from './system.ts';
import { createViewManager, type Dispatch } from './viewManager.ts';
import { everythingIn, type Handle, isModal, isText, propsOf, textOf, type View } from './views.ts';

export type Screen = ReturnType<typeof createScreen>;

/** Keeps the views that the script draws, and tells it of touches. */
export function createScreen(system: System, fail: Fail) {
  let dispatch: Dispatch;
  let drawn: View[] = [];
  let focused: View | undefined;

  const send = (view: View, event: string, payload: object = {}) =>
    dispatch(view.handle, event, { target: view.tag, ...payload });
  const modals = createModals(system, fail, send);

  const laidOut = new WeakSet<object>();
  const known = new WeakMap<View, DrawnModal[]>();
  const parents = new WeakMap<Handle, Handle>();

  /**
   * Native views tell their size, and screens that they came up; the app waits for both. Gives the modals
   * in a view.
   */
  function mount(view: View, parent?: View): DrawnModal[] {
    if (parent) parents.set(view.handle, parent.handle);
    const before = known.get(view);
    if (before) return before;
    const state = view.handle.stateNode;
    if (state && !laidOut.has(state)) {
      laidOut.add(state);
      if (propsOf(view).onLayout) send(view, 'topLayout', { layout });
      if (view.name === 'RNSScreen') send(view, 'topAppear');
    }
    judge(view, parent, fail);
    const inside = view.children.flatMap((child) => mount(child, view));
    if (isModal(view)) {
      for (const modal of inside) modal.under ??= view.tag;
      inside.unshift({ view });
    }
    known.set(view, inside);
    return inside;
  }

  function focus(view: View): void {
    if (focused?.tag === view.tag) return;
    if (focused) blur(focused);
    focused = view;
    send(view, 'topFocus');
  }
  function blur(view: View): void {
    if (focused?.tag !== view.tag) return;
    focused = undefined;
    send(view, 'topEndEditing', { text: propsOf(view).text ?? '' });
    send(view, 'topBlur');
  }

  let script = 0;

  return {
    modals,
    places: placesOfViews(({ handle }) => parents.get(handle)),
    send,
    focus,
    blur,
    focused: () => focused,
    /** For a script that begins: what an earlier one still draws is seen by nobody. */
    begin() {
      script += 1;
      const own = script;
      drawn = [];
      focused = undefined;
      return createViewManager({
        focus,
        blur,
        listen(to) {
          dispatch = to;
        },
        draw(views) {
          if (script !== own) return;
          drawn = views;
          setTimeout(() => {
            if (drawn !== views) return;
            modals.show(
              views,
              views.flatMap((view) => mount(view)),
            );
          });
        },
      });
    },
    /** What a finger reaches. */
    views: () => [...reachable(modals.over.front(drawn))],
    texts(): string[] {
      return this.views().filter(isText).map(textOf);
    },
    everything: () => [...everythingIn(drawn)],
  };
}
