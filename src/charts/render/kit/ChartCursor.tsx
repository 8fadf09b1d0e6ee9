import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Line } from 'react-native-svg';
import type { Plot } from '#/design/kit/drawing';
import { useXeltoTheme } from '#/design/theme/provider';
import { useSeenColor } from '../palette';

interface CursorDot {
  y: number;
  color: string;
}

interface ChartCursorProps {
  plot: Pick<Plot, 'top' | 'bottom'>;
  /** In the drawing. */
  x: number;
  dots?: readonly CursorDot[];
  color?: string;
  dash?: string;
}

const DOT = 7;

/**
 * Marks the selected place. It moves over the drawing as a view of its own: phones would paint the
 * whole drawing anew for a line inside.
 */
export function ChartCursor({ plot, x, dots = [], color, dash = '4 5' }: ChartCursorProps) {
  const theme = useXeltoTheme();
  const seen = useSeenColor();
  const { top, bottom } = plot;
  const height = Math.max(0, bottom - top);
  const shown = color ?? theme.text;
  return (
    <View style={[styles.cursor, { transform: [{ translateX: x }] }]}>
      <View style={[styles.line, { top }]}>
        <Svg width={2} height={height}>
          <Line x1={1} x2={1} y1={0} y2={height} stroke={shown} strokeDasharray={dash} />
        </Svg>
      </View>
      {dots.map((dot, at) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: the dots of two lines may lie on each other
          key={at}
          style={[
            styles.dot,
            { backgroundColor: seen(dot.color), borderColor: theme.text },
            { transform: [{ translateY: dot.y - DOT / 2 }] },
          ]}
        />
      ))}
    </View>
  );
}

/** The figures of the selected place, along the top of the chart; touches go through. */
export function ChartReadout({ children }: { children: ReactNode }) {
  const { surfaceRaised, hairline } = useXeltoTheme();
  return (
    <View aria-hidden style={styles.readout}>
      <View style={[styles.box, { backgroundColor: surfaceRaised, borderColor: hairline }]}>
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  cursor: { position: 'absolute', left: 0, top: 0, pointerEvents: 'none' },
  line: { position: 'absolute', left: -1, opacity: 0.7 },
  dot: {
    position: 'absolute',
    left: -DOT / 2,
    top: 0,
    width: DOT,
    height: DOT,
    borderRadius: DOT / 2,
    borderWidth: 1,
  },
  readout: {
    position: 'absolute',
    top: 0,
    left: 8,
    right: 8,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  box: {
    alignItems: 'center',
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 8,
    borderWidth: StyleSheet.hairlineWidth,
  },
});
