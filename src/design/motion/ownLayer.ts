import { Platform, type ViewStyle } from 'react-native';

/** Has browsers paint a view apart from what lies around it and moves over it. */
export const ownLayer: ViewStyle | undefined =
  Platform.OS === 'web' ? ({ willChange: 'transform' } as ViewStyle) : undefined;
