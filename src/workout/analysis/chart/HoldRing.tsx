import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg from 'react-native-svg';
import { Marks, ringPath } from '#/charts/render/kit/marks';

interface HoldRingProps {
  x: number;
  y: number;
  /** Milliseconds until it is closed. */
  duration: number;
  color: string;
}

const SIZE = 52;
const RING = { x: SIZE / 2, y: SIZE / 2, inner: 22, outer: 25 };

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
        <Marks path={ringPath(RING, 0, progress)} fill={color} />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { position: 'absolute', width: SIZE, height: SIZE, pointerEvents: 'none' },
});
