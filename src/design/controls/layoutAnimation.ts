import { LayoutAnimation, Platform } from 'react-native';

const { easeOut, easeInEaseOut } = LayoutAnimation.Types;

/** Call it right before a change of state: what that moves, glides into its place. */
export function animateNextLayout(duration = 250): void {
  if (Platform.OS === 'web') return;
  LayoutAnimation.configureNext({
    duration,
    create: { type: easeOut, property: LayoutAnimation.Properties.opacity },
    update: { type: easeInEaseOut },
  });
}

export { animateNextLayout as useLayoutAnimation };
