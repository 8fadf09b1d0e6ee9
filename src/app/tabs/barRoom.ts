import { useSafeAreaInsets } from 'react-native-safe-area-context';

export const CAPSULE_HEIGHT = 68;
/** The tab bar and the gap above it. */
export const BAR_HEIGHT = CAPSULE_HEIGHT + 8;

/** How far the tab bar stands above the window's lower edge. */
export const useBarBase = (): number => Math.max(useSafeAreaInsets().bottom + 8, 12);
