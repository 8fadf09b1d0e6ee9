import type { Handle, Props, View } from './views.ts';

/** Tells a view's handlers of an event. */
export type Dispatch = (handle: Handle, event: string, payload: object) => void;

interface Hears {
  listen: (dispatch: Dispatch) => void;
  /** A whole picture. What hasn't changed in it is the same object as before. */
  draw: (views: View[]) => void;
  focus: (view: View) => void;
  blur: (view: View) => void;
}

const changed = (view: View, children: View[], props?: Props | null): View => ({
  ...view,
  children,
  props: { ...view.props, ...props },
});

/** React Native's manager of native views, as a script calls it. */
export const createViewManager = ({ listen, draw, focus, blur }: Hears) => ({
  createNode: (
    ...[tag, name, , props, handle]: [number, string, number, Props | null, Handle]
  ): View => ({ name, tag, props: props ?? {}, handle, children: [] }),
  cloneNode: (view: View) => changed(view, view.children),
  cloneNodeWithNewProps: (view: View, props: Props) => changed(view, view.children, props),
  cloneNodeWithNewChildren: (view: View) => changed(view, []),
  cloneNodeWithNewChildrenAndProps: (view: View, props: Props) => changed(view, [], props),
  createChildSet: (): View[] => [],
  appendChild(parent: View, child: View) {
    parent.children.push(child);
    return parent;
  },
  appendChildToSet: (set: View[], child: View) => set.push(child),
  completeRoot: (_root: number, set: View[]) => draw(set),
  registerEventHandler: listen,
  setNativeProps() {},
  setIsJSResponder() {},
  configureNextLayoutAnimation() {},
  sendAccessibilityEvent() {},
  dispatchCommand(view: View, command: string) {
    if (command === 'focus') setTimeout(() => focus(view));
    if (command === 'blur') setTimeout(() => blur(view));
  },
});
