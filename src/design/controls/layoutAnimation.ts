import { LayoutAnimation, Platform } from 'react-native';

/** Call it right before a change of state: what that moves, glides into its place. */
export function animateNextLayout(duration = 250): void {
  if (Platform.OS === 'web') return;
  const { Types, Properties } = LayoutAnimation;
  LayoutAnimation.configureNext({
    duration,
    create: { type: Types.easeOut, property: Properties.opacity },
    update: { type: Types.easeInEaseOut },
  });
}

export { animateNextLayout as useLayoutAnimation };
