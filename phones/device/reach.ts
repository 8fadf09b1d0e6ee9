import { isStack, type View } from './views.ts';

/** React Native makes a native view only of what is drawn or hears something: touches pass all others. */
const MAKES_A_VIEW =
  /^(on(?!Layout)[A-Z]|background|border|opacity|transform|accessible|nativeID|testID)/;
const isThere = ({ name, props }: View) =>
  name !== 'RCTView' ||
  props.pointerEvents === 'box-only' ||
  Object.keys(props).some((key) => MAKES_A_VIEW.test(key) && props[key] != null);

/** Whether no finger reaches what lies below. */
function coversAll(view: View): boolean {
  const { position, top, left, bottom, right, pointerEvents } = view.props;
  const fills = position === 'absolute' && [top, left, bottom, right].every((edge) => edge === 0);
  if (!fills || pointerEvents === 'none') return false;
  return pointerEvents !== 'box-none' && isThere(view) ? true : view.children.some(coversAll);
}

/**
 * What a finger reaches of these views: not the screens below the one on top, tabs that aren't open, and
 * what lies under a cover.
 */
export function* reachable(views: View[]): Generator<View> {
  const cover = views.findLastIndex(coversAll);
  for (const view of views.slice(Math.max(0, cover))) {
    const { activityState, display, pointerEvents } = view.props;
    const hidden = activityState === 0 || display === 'none' || pointerEvents === 'none';
    if (hidden || /ModalHostView/.test(view.name)) continue;
    if (pointerEvents !== 'box-none') yield view;
    if (pointerEvents !== 'box-only') {
      yield* reachable(isStack(view) ? view.children.slice(-1) : view.children);
    }
  }
}
