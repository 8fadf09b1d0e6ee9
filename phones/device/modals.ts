import { createCoveredModals } from './covered.ts';
import { createOver } from './over.ts';
import type { Fail, System } from './system.ts';
import { titleOf, type View } from './views.ts';

/** A modal that is drawn, and the one that it stands in. */
export interface DrawnModal {
  view: View;
  under?: number;
}

/** Opens and closes the script's modals as they are drawn. */
export function createModals(
  system: System,
  fail: Fail,
  send: (view: View, event: string) => void,
) {
  const over = createOver(system, fail, send);
  const coveredModals = createCoveredModals(over.has);
  const wanted = new Map<number, View>();
  /** Once only: what the phone drops doesn't come later. */
  const presented = new Set<number>();
  let drawn: View[] = [];

  return {
    over,
    show(views: View[], modals: DrawnModal[]): void {
      drawn = views;
      const found = new Map(modals.map((modal) => [modal.view.tag, modal]));
      // An iPhone presents nothing from a screen that isn't there: it does so once that comes back.
      const covered = coveredModals(views);
      // What stands inside another one leaves first.
      for (const [tag, view] of [...wanted].reverse()) {
        if (found.has(tag)) continue;
        wanted.delete(tag);
        presented.delete(tag);
        over.dismiss(view);
      }
      for (const [tag, { view, under }] of found) {
        wanted.set(tag, view);
        over.renew(view);
        if (presented.has(tag) || (system === 'ios' && covered.has(view))) continue;
        presented.add(tag);
        over.present(view, under, () => {
          const now = wanted.get(tag);
          if (now) send(now, 'topShow');
        });
      }
    },
    /** Those that the phone shows and the script has closed, or the other way round. */
    ghosts(): string[] {
      const left = over.standing.flatMap(({ view }) =>
        typeof view === 'string' || wanted.has(view.tag) ? [] : `left over: ${titleOf(view)}`,
      );
      const missing = [...wanted.values()].filter(({ tag }) => !over.has(tag));
      return [...left, ...missing.map((view) => `never shown: ${titleOf(view)}`)];
    },
    /** Those that lie over another screen than their own. */
    strays: () => [...coveredModals(drawn)].filter(({ tag }) => over.has(tag)).map(titleOf),
    /** The script ends: with the app, or alone, and then React Native removes them from the innermost out. */
    end(alone: boolean) {
      if (alone) for (const view of [...wanted.values()].reverse()) over.dismiss(view, () => {});
      else over.forget();
      wanted.clear();
      presented.clear();
    },
  };
}
