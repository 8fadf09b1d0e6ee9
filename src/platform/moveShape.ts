import type { Path } from 'react-native-svg';

/** Gives a path that is drawn already another outline. */
export const moveShape = (path: Path | null, d: string): void => path?.setNativeProps({ d });
