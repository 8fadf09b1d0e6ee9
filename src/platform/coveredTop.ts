import type { ScrollViewInstance } from 'react-native';

/** Phones scroll what a screen reader or keyboard reaches by themselves. */
export function keepBelow(_scroll: ScrollViewInstance | null, _height: number): void {}
