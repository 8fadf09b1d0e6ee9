import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';

interface HoldRingProps {
  x: number;
  y: number;
  /** Milliseconds until it is closed. */
  duration: number;
  color: string;
}

const SIZE = 52;
const RADIUS = 23;
const AROUND = 2 * Math.PI * RADIUS;

/** Closes around a finger that rests until it holds. */
export function HoldRing({ x, y, duration, color }: HoldRingProps) {
  const [progress, setProgress] = useState(0);
  useEffect(() => {
    const began = performance.now();
    let frame = 0;
    const turn = () => {
      setProgress(Math.min(1, (performance.now() - began) / duration));
      frame = requestAnimationFrame(turn);
    };
    turn();
    return () => cancelAnimationFrame(frame);
  }, [duration]);
  return (
    <View style={[styles.ring, { left: x - SIZE / 2, top: y - SIZE / 2 }]}>
      <Svg width={SIZE} height={SIZE}>
        <Circle
          cx={SIZE / 2}
          cy={SIZE / 2}
          r={RADIUS}
          fill="none"
          stroke={color}
          strokeWidth={3}
          strokeLinecap="round"
          strokeDasharray={[AROUND * progress, AROUND]}
          rotation={-90}
          origin={[SIZE / 2, SIZE / 2]}
        />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { position: 'absolute', width: SIZE, height: SIZE, pointerEvents: 'none' },
});
