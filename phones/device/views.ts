export type Props = Record<string, unknown>;

/** What React keeps for a native view: its handlers change without the view being drawn anew. */
export type Handle = { stateNode: { canonical: { currentProps: Props } } };

export interface View {
  name: string;
  tag: number;
  props: Props;
  handle: Handle;
  children: View[];
}

export const propsOf = (view: View): Props =>
  view.handle.stateNode?.canonical?.currentProps ?? view.props;

/** The beginning of its name, which is the title of a modal: for whoever reads what is wrong. */
export const titleOf = (view: View): string => `"${nameOf(view).slice(0, 40)}"`;

export const isText = ({ name }: View): boolean => name === 'RCTRawText';

export const textOf = (view: View): string =>
  isText(view) ? String(view.props.text) : view.children.map(textOf).join('');

/** As a screen reader calls it; icons are letters that nobody reads. */
export function nameOf(view: View): string {
  const props = propsOf(view);
  const name = props.accessibilityLabel ?? props['aria-label'] ?? props.placeholder;
  return String(name ?? textOf(view))
    .replace(/\p{Co}/gu, '')
    .replace(/\s+/g, ' ');
}

export const isModal = ({ name, props }: View): boolean =>
  /ModalHostView/.test(name) && props.visible !== false;

export const isStack = ({ name }: View): boolean => name === 'RNSScreenStack';

/** With all that is in them, from above. */
export function* everythingIn(views: View[]): Generator<View> {
  for (const view of views) {
    yield view;
    yield* everythingIn(view.children);
  }
}
