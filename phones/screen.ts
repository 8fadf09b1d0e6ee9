type Props = Record<string, unknown>;

/** What React keeps for a native view: its handlers change without the view being drawn anew. */
type Handle = { stateNode: { canonical: { currentProps: Props } } };

interface View {
  name: string;
  props: Props;
  handle: Handle;
  children: View[];
}

const propsOf = (view: View): Props => view.handle.stateNode?.canonical?.currentProps ?? view.props;
const textOf = (view: View): string =>
  view.name === 'RCTRawText' ? String(view.props.text) : view.children.map(textOf).join('');

const isButton = ({ role, accessibilityRole, onClick }: Props): boolean =>
  !!onClick && (role ?? accessibilityRole) === 'button';

const measured = { x: 0, y: 0, width: 390, height: 700 };

export type Screen = ReturnType<typeof createScreen>;

/** Keeps the views that the script draws, and touches them as a user would. */
export function createScreen() {
  let dispatch: (handle: Handle, event: string, payload: object) => void;
  let drawn: View[] = [];
  const laidOut = new WeakSet<object>();
  const send = (view: View, event: string, payload: object = {}) =>
    dispatch(view.handle, event, payload);

  /** Native views tell their size, and screens that they came up; the app waits for both. */
  function layOut(view: View) {
    const shown = view.handle.stateNode;
    if (shown && !laidOut.has(shown)) {
      laidOut.add(shown);
      if (propsOf(view).onLayout) send(view, 'topLayout', { layout: measured });
      if (view.name === 'RNSScreen') send(view, 'topAppear');
    }
    view.children.forEach(layOut);
  }

  const changed = (view: View, children: View[], props?: Props | null): View => ({
    ...view,
    children,
    props: { ...view.props, ...props },
  });

  const manager = {
    createNode: (...[, name, , props, handle]: [0, string, 0, Props | null, Handle]): View => {
      return { name, props: props ?? {}, handle, children: [] };
    },
    cloneNode: (view: View) => changed(view, view.children),
    cloneNodeWithNewProps: (view: View, props: Props) => changed(view, view.children, props),
    cloneNodeWithNewChildren: (view: View) => changed(view, []),
    cloneNodeWithNewChildrenAndProps: (view: View, props: Props) => changed(view, [], props),
    createChildSet: (): View[] => [],
    appendChild: (parent: View, child: View) => {
      parent.children.push(child);
      return parent;
    },
    appendChildToSet: (set: View[], child: View) => set.push(child),
    completeRoot: (_root: number, set: View[]) => {
      drawn = set;
      setTimeout(() => drawn === set && set.forEach(layOut));
    },
    dispatchCommand() {},
    sendAccessibilityEvent() {},
    registerEventHandler: (handler: typeof dispatch) => {
      dispatch = handler;
    },
  };

  /** Without the screens below the one on top, and the tabs that aren't open. */
  function* visible(views: View[]): Generator<View> {
    for (const view of views) {
      if (view.props.activityState === 0) continue;
      yield view;
      yield* visible(view.name === 'RNSScreenStack' ? view.children.slice(-1) : view.children);
    }
  }
  const find = (fits: (view: View) => boolean) => visible(drawn).find(fits);
  const nameOf = (view: View) =>
    String(propsOf(view).accessibilityLabel ?? propsOf(view)['aria-label'] ?? textOf(view));

  return {
    manager,
    texts: () => [...visible(drawn)].filter(({ name }) => name === 'RCTRawText').map(textOf),
    withId: (id: string) => find((view) => propsOf(view).testID === id),
    button: (name: string) => find((view) => isButton(propsOf(view)) && nameOf(view) === name),
    field: (name: string) => find((view) => /TextInput/.test(view.name) && nameOf(view) === name),
    press: (view: View) => send(view, 'topClick'),
    type: (view: View, text: string) => send(view, 'topChange', { text, eventCount: 1 }),
  };
}
