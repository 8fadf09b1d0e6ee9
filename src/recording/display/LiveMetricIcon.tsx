/*
 * Draws a heart or a flash that swells and brightens in a loop while values come in. One animated
 * value carries the beat: the effect drives it between 0 and 1 through the timed steps of the
 * table, and the view maps it to opacity and scale. At rest it stands at 0, the smallest and
 * dimmest look.
 */
import { useEffect, useState } from 'react';
import { Animated } from 'react-native';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { Icon } from '#/design/text/Icon';
import { useAppActive } from '#/shell/requests/useAppActive';

/** Where the beat goes, and how long it takes there. */
const beats: Record<'hr' | 'power', readonly (readonly [to: number, ms: number])[]> = {
  hr: [
    [1, 110],
    [0.25, 100],
    [0.8, 110],
    [0, 480],
  ],
  power: [
    [1, 550],
    [0, 550],
  ],
};

interface LiveMetricIconProps {
  /** A heart for "hr", a flash for anything else. */
  metric: string;
  /** Beats while values come in. */
  active: boolean;
  color: string;
  size?: number;
}

export function LiveMetricIcon({ metric, active, color, size = 20 }: LiveMetricIconProps) {
  const heart = metric === 'hr';
  // Both hooks stand in an array so that they run on every render; joined with && they could be
  // skipped, which breaks the order of hooks.
  const moving = [active, useAppActive(), !useReducedMotion()].every(Boolean);
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (!moving) return undefined;
    const steps = beats[heart ? 'hr' : 'power'].map(([toValue, duration]) =>
      Animated.timing(progress, { toValue, duration, useNativeDriver }),
    );
    const loop = Animated.loop(Animated.sequence(steps));
    loop.start();
    return () => {
      // A beat stopped midway would otherwise leave the icon enlarged.
      loop.stop();
      progress.setValue(0);
    };
  }, [moving, heart, progress]);
  const between = (from: number, to: number) =>
    progress.interpolate({ inputRange: [0, 1], outputRange: [from, to] });
  return (
    <Animated.View
      aria-hidden
      style={{
        pointerEvents: 'none',
        opacity: between(0.75, 1),
        transform: [{ scale: between(1, heart ? 1.16 : 1.08) }],
      }}
    >
      <Icon name={heart ? 'mci/heart-pulse' : 'ion/flash'} size={size} color={color} />
    </Animated.View>
  );
}
