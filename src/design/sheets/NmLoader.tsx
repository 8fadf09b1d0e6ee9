import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { t } from '#/locale/translate';
import { Drawing } from '#/platform/Drawing';
import { useNativeDriver } from '../motion/nativeDriver';
import { useReducedMotion } from '../motion/reducedMotion';
import { brandAction } from '../theme/designTokens';

const sizes = { xs: 24, sm: 36, md: 52, lg: 80 };

const CYCLE = 2800;
const MOVE = 700;
const HOLD = 420;
/** The peak follows the band by as much. */
const REST = 280;

const curve = Easing.bezier(0.77, 0, 0.175, 1);
const steps = Array.from({ length: 15 }, (_, index) => index / 14);

/**
 * A rest, the way up, a hold and the way down within one cycle. The native driver can't ease
 * between two points, so the curve is given as many.
 */
const hop = (start: number, height: number) => ({
  inputRange: [
    0,
    ...steps.map((step) => (start + step * MOVE) / CYCLE),
    ...steps.map((step) => (start + MOVE + HOLD + step * MOVE) / CYCLE),
    1,
  ],
  outputRange: [
    0,
    ...steps.map((step) => curve(step) * height),
    ...steps.map((step) => (1 - curve(step)) * height),
    0,
  ],
});

const shapes = [
  { path: 'M38 248L138 50H198L98 248Z', start: REST },
  { path: 'M234 117L283 249H167Z', start: REST * 2 },
];

interface NmLoaderProps {
  size?: keyof typeof sizes | number;
  accentColor?: string;
  /** Says nothing to screen readers, where something around it does. */
  decorative?: boolean;
}

/** The sign of the brand, whose two parts hop one after the other. */
export function NmLoader({ size = 'md', accentColor, decorative = false }: NmLoaderProps) {
  const reduced = useReducedMotion();
  const [cycle] = useState(() => new Animated.Value(0));

  useEffect(() => {
    cycle.setValue(0);
    if (reduced) return undefined;
    const animation = Animated.loop(
      Animated.timing(cycle, {
        toValue: 1,
        duration: CYCLE,
        easing: Easing.linear,
        isInteraction: false,
        useNativeDriver,
      }),
    );
    animation.start();
    return () => animation.stop();
  }, [cycle, reduced]);

  const length = typeof size === 'number' ? size : sizes[size];
  const moved = (start: number) => [
    { translateX: cycle.interpolate(hop(start, (length * 16) / 300)) },
    { translateY: cycle.interpolate(hop(start, (length * -32) / 300)) },
  ];
  const meaning = decorative
    ? { 'aria-hidden': true }
    : {
        accessible: true,
        accessibilityRole: 'progressbar' as const,
        accessibilityLabel: t('dsControls.loading'),
        'aria-busy': true,
      };
  return (
    <View {...meaning} style={styles.loader}>
      <View style={{ width: length, height: length }}>
        {shapes.map(({ path, start }) => (
          <Animated.View key={path} style={[StyleSheet.absoluteFill, { transform: moved(start) }]}>
            <Drawing
              size={length}
              units={300}
              paths={[path]}
              fill={accentColor || brandAction.background}
            />
          </Animated.View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ loader: { alignItems: 'center', justifyContent: 'center' } });
