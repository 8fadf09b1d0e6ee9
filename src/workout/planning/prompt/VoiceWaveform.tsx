import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';

const HEIGHTS = [9, 18, 28, 15, 34, 23, 12, 30, 20, 10, 25, 15];
const LOWEST = 5;
const HALF_BEAT = 520;

interface VoiceWaveformProps {
  active: boolean;
  color: string;
}

/** Moves while the app listens. */
export function VoiceWaveform({ active, color }: VoiceWaveformProps) {
  const reduced = useReducedMotion();
  const [beat] = useState(() => new Animated.Value(0));

  useEffect(() => {
    if (!active || reduced) return undefined;
    const move = (toValue: number) =>
      Animated.timing(beat, {
        toValue,
        duration: HALF_BEAT,
        easing: Easing.inOut(Easing.quad),
        isInteraction: false,
        useNativeDriver,
      });
    const animation = Animated.loop(Animated.sequence([move(1), move(0)]));
    animation.start();
    return () => {
      animation.stop();
      beat.setValue(0);
    };
  }, [active, reduced, beat]);

  return (
    <View aria-hidden style={styles.bars}>
      {HEIGHTS.map((height, at) => {
        const low = Math.max(LOWEST, height * (active && at % 2 === 0 ? 0.7 : 0.45)) / height;
        const scaleY = active
          ? beat.interpolate({ inputRange: [0, 1], outputRange: [low, 1] })
          : low;
        const look = { height, backgroundColor: color, opacity: active ? 0.95 : 0.34 };
        // biome-ignore lint/suspicious/noArrayIndexKey: a bar is nothing but its place
        return <Animated.View key={at} style={[styles.bar, look, { transform: [{ scaleY }] }]} />;
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', alignItems: 'center', gap: 4, height: 34 },
  bar: { width: 4, borderRadius: 2 },
});
