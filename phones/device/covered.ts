import { now } from './clock.ts';
import { MOVES_MS } from './over.ts';
import { isModal, isStack, type View } from './views.ts';

const matters = new WeakMap<View, boolean>();
/** Whether there is a modal or a stack of screens in a view, as in very few. */
function hasAny(view: View): boolean {
  const known = matters.get(view);
  if (known !== undefined) return known;
  const found = isModal(view) || isStack(view) || view.children.some(hasAny);
  matters.set(view, found);
  return found;
}

/**
 * Finds the modals of screens that nobody sees any more: those of another tab, and of screens below
 * another one once that has come in. `stands` tells of a modal whether it is in front.
 */
export function createCoveredModals(stands: (tag: number) => boolean) {
  let coveredSince = new Map<number, number>();

  return (drawn: View[]): Set<View> => {
    const found = new Set<View>();
    const since = new Map<number, number>();
    const isCovered = ({ tag }: View) => {
      const from = coveredSince.get(tag) ?? now();
      since.set(tag, from);
      return now() - from >= MOVES_MS;
    };
    const walk = (views: View[], gone: boolean, stacked: boolean) => {
      for (const view of views) {
        const below = stacked && view !== views.at(-1) && isCovered(view);
        if (!hasAny(view)) continue;
        const away = gone || below || view.props.activityState === 0;
        if (away && isModal(view)) found.add(view);
        // What stands in front is seen with all that is in it, wherever its screen has gone.
        const seen = isModal(view) && stands(view.tag);
        walk(view.children, away && !seen, isStack(view));
      }
    };
    walk(drawn, false, false);
    coveredSince = since;
    return found;
  };
}
