import { quiet } from './reactNativeModules.ts';
import type { Handle, View } from './views.ts';

/** Views have no places of their own here: each is as large as the app. */
const FRAME = [0, 0, 390, 700] as const;
const [x, y, width, height] = FRAME;
export const layout = { x, y, width, height };

type Tell = (...frame: number[]) => void;

/** What React Native's module for the tree of views answers. Events climb from a view by `parentOf`. */
export const placesOfViews = (parentOf: (view: View) => Handle | undefined): object =>
  quiet({
    // A number stands for the whole screen, which is in nothing.
    getParentNode: (view: View | number) => (typeof view === 'number' ? undefined : parentOf(view)),
    measure: (_: View, tell: Tell) => tell(...FRAME, x, y),
    measureInWindow: (_: View, tell: Tell) => tell(...FRAME),
    measureLayout: (...[, , , tell]: [View, View, unknown, Tell]) => tell(...FRAME),
    getBoundingClientRect: () => FRAME,
  });
