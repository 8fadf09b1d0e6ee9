import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { type Bar, barsPath } from '../kit/marks';

interface ChosenBarProps {
  bar: Bar;
  /** Of the outline. */
  color: string;
  radius: number;
  height: number;
  /** The bar and its label, placed as in the whole drawing. */
  children: ReactNode;
}

const EDGE = 1.5;

/** The chosen bar over the drawing, which stays as it is: only this strip is painted anew. */
export function ChosenBar({ bar, color, radius, height, children }: ChosenBarProps) {
  const width = Math.max(12, bar.width + 4 * EDGE);
  const left = bar.x + bar.width / 2 - width / 2;
  const outline = {
    x: bar.x - EDGE / 2,
    width: bar.width + EDGE,
    top: bar.top - EDGE / 2,
    bottom: bar.bottom + EDGE / 2,
  };
  return (
    <View aria-hidden style={[styles.strip, { transform: [{ translateX: left }] }]}>
      <Svg width={width} height={height} viewBox={`${left} 0 ${width} ${height}`}>
        {children}
        <Path
          d={barsPath([outline], [radius, radius])}
          fill="none"
          stroke={color}
          strokeWidth={EDGE}
        />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { position: 'absolute', left: 0, top: 0, pointerEvents: 'none' },
});
