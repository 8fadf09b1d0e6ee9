import type { ScrollViewInstance } from 'react-native';

/** Something as high covers the top of the view: what the keyboard reaches is scrolled clear of it. */
export function keepBelow(scroll: ScrollViewInstance | null, height: number): void {
  const view: unknown = scroll?.getScrollableNode();
  if (view instanceof HTMLElement) view.style.scrollPaddingTop = `${height}px`;
}
