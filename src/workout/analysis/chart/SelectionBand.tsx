import { StyleSheet, View } from 'react-native';
import { useXeltoTheme } from '#/design/theme/provider';
import { withOpacity } from '#/design/theme/withAlpha';
import type { Stream } from '#/workout-model/streams/points';
import type { StreamSelection } from '../selection';
import { type StreamPlot, xOfTime } from './linePaths';

interface SelectionBandProps {
  points: Stream;
  plot: StreamPlot;
  selection: StreamSelection;
}

const HANDLE_WIDTH = 12;
const HANDLE_HEIGHT = 36;

/** The chosen stretch with a handle at each of its ends. */
export function SelectionBand({ points, plot, selection: { start, end } }: SelectionBandProps) {
  const { accent, surface } = useXeltoTheme();
  const { left, right, top, bottom } = plot;
  const xAt = (index: number) => xOfTime(plot, points[index]?.timeSeconds ?? 0);
  const [from, to] = [xAt(Math.min(start, end)), xAt(Math.max(start, end))];
  if (start === end) return null;
  const [first, last] = [Math.max(left, from), Math.min(right, to)];
  return (
    <View style={styles.over}>
      {last >= first && (
        <View
          style={{
            position: 'absolute',
            left: first,
            width: Math.max(1, last - first),
            top,
            height: bottom - top,
            backgroundColor: withOpacity(accent, 0.14),
          }}
        />
      )}
      {[from, to].map(
        (x, at) =>
          x >= left - 0.5 &&
          x <= right + 0.5 && (
            <View
              // biome-ignore lint/suspicious/noArrayIndexKey: the two ends
              key={at}
              style={[styles.edge, { left: x - HANDLE_WIDTH / 2, top, height: bottom - top }]}
            >
              <View style={[styles.line, { backgroundColor: accent }]} />
              <View style={[styles.handle, { backgroundColor: accent }]}>
                <View style={[styles.grip, { backgroundColor: surface }]} />
              </View>
            </View>
          ),
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  over: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  edge: {
    position: 'absolute',
    width: HANDLE_WIDTH,
    alignItems: 'center',
    justifyContent: 'center',
  },
  line: { position: 'absolute', top: 0, bottom: 0, width: 1.5 },
  handle: {
    width: HANDLE_WIDTH,
    height: HANDLE_HEIGHT,
    borderRadius: 6,
    alignItems: 'center',
    justifyContent: 'center',
  },
  grip: { width: 2, height: 14 },
});
