import type { Path } from 'react-native-svg';

/** The package's own way would write every other property again as well. */
export function moveShape(path: Path | null, d: string): void {
  const shape = path as unknown as { elementRef: { current: SVGPathElement | null } } | null;
  shape?.elementRef.current?.setAttribute('d', d);
}
