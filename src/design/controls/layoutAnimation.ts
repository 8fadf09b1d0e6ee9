import { LayoutAnimation, Platform } from 'react-native';
import { isMotionReduced } from '../motion/reducedMotion';

/** Call it right before a change of state: what that moves, glides into its place. */
export function animateNextLayout(duration = 250): void {
  if (Platform.OS === 'web' || isMotionReduced()) return;
  const { Types, Properties } = LayoutAnimation;
  LayoutAnimation.configureNext({
    duration,
    create: { type: Types.easeOut, property: Properties.opacity },
    update: { type: Types.easeInEaseOut },
  });
}
