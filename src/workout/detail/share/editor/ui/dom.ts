/*
 * Makes the elements that the editor's panels, dialogs and buttons are built of. Attributes are
 * set once through make, while those from live are set again by a follow callback, so callers
 * needn't keep the element to update them.
 */
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { follow } from '../choices';

type Child = Node | string | false;

interface Traits {
  class?: string;
  onclick?: () => void;
  /** Attributes that follow the choices: what is null isn't there. */
  live?: () => Record<string, string | boolean | null>;
  [attribute: string]: unknown;
}

/** An element with its attributes and content. */
export function make<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  { live, onclick, ...attributes }: Traits = {},
  ...children: Child[]
): HTMLElementTagNameMap[Name] {
  const element = document.createElement(name);
  const set = (traits: object) => {
    for (const [key, value] of Object.entries(traits)) {
      // Null and undefined take the attribute away, but false is written as "false". That suits
      // aria-expanded; a plain boolean attribute such as disabled would count as set.
      if (value === null || value === undefined) element.removeAttribute(key);
      else element.setAttribute(key, String(value));
    }
  };
  set(attributes);
  // Set as a property, because setAttribute would turn the function into text.
  element.onclick = onclick ?? null;
  // Callers can write a condition before a child: false is dropped, while an empty string is kept.
  element.append(...children.filter((child) => child !== false));
  if (live) follow(() => set(live()));
  return element;
}

const PATHS = {
  close: 'M6 6l12 12M18 6L6 18',
  expand: 'M9 4H4v5M15 4h5v5M9 20H4v-5M15 20h5v-5',
  image: 'M4 5h16v14H4zM4 16l5-5 4 4 3-3 4 4M15 9h.01',
  camera: 'M4 8h4l2-3h4l2 3h4v11H4zM12 16a3 3 0 100-6 3 3 0 000 6z',
} as const;

/** A sign that says nothing to screen readers: its button has a label. */
export function icon(name: keyof typeof PATHS): SVGSVGElement {
  // Elements made without the SVG namespace would not be drawn.
  const space = 'http://www.w3.org/2000/svg';
  const drawing = document.createElementNS(space, 'svg');
  drawing.setAttribute('viewBox', '0 0 24 24');
  drawing.setAttribute('aria-hidden', 'true');
  const path = document.createElementNS(space, 'path');
  path.setAttribute('d', PATHS[name]);
  drawing.append(path);
  return drawing;
}

export const iconButton = (
  name: keyof typeof PATHS,
  label: TextKey,
  onclick: () => void,
): HTMLButtonElement =>
  make('button', { class: 'icon', 'aria-label': t(label), onclick }, icon(name));
