import { memo, useEffect, useRef, useState } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  ScrollView,
  type ScrollViewInstance,
  StyleSheet,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native';
import { DataText } from '../text/DataText';

export const ROW_HEIGHT = 42;
/** Two rows on each side of the chosen one. */
export const WHEEL_HEIGHT = 5 * ROW_HEIGHT;

interface WheelProps {
  label: string;
  options: readonly string[];
  selected: number;
  onSelect: (at: number) => void;
}

/** A column of choices that turns under a band; the one beneath the band is always the chosen one. */
export function Wheel({ label, options, selected, onSelect }: WheelProps) {
  const scroller = useRef<ScrollViewInstance>(null);
  const [start] = useState({ x: 0, y: selected * ROW_HEIGHT });
  /** The row under the band, as far as the wheel was told or has reported. */
  const row = useRef(-1);
  const last = options.length - 1;

  useEffect(() => {
    if (row.current === selected) return;
    row.current = selected;
    scroller.current?.scrollTo({ y: selected * ROW_HEIGHT, animated: false });
  }, [selected]);

  // While the wheel still turns, too: whoever confirms gets the date that is seen.
  const report = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const at = Math.min(last, Math.max(0, Math.round(nativeEvent.contentOffset.y / ROW_HEIGHT)));
    if (at === row.current) return;
    row.current = at;
    onSelect(at);
  };
  const turnTo = (at: number) => {
    if (at < 0 || at > last) return;
    scroller.current?.scrollTo({ y: at * ROW_HEIGHT, animated: true });
  };

  return (
    <View
      {...arrowKeys((step) => turnTo(selected + step))}
      accessible
      accessibilityRole="adjustable"
      accessibilityLabel={label}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) =>
        turnTo(selected + (nativeEvent.actionName === 'increment' ? 1 : -1))
      }
      aria-valuemin={1}
      aria-valuemax={options.length}
      aria-valuenow={selected + 1}
      aria-valuetext={options[selected]}
      style={styles.wheel}
    >
      <ScrollView
        ref={scroller}
        // The wheel around it takes the focus and the arrow keys.
        tabIndex={-1}
        nestedScrollEnabled
        showsVerticalScrollIndicator={false}
        contentOffset={start}
        decelerationRate="fast"
        snapToInterval={ROW_HEIGHT}
        // Browsers snap to pages only, and here every row is one.
        pagingEnabled={Platform.OS === 'web'}
        scrollEventThrottle={1}
        onScroll={report}
        style={styles.scroller}
        contentContainerStyle={styles.rows}
      >
        {options.map((option, at) => (
          <Row key={option} text={option} at={at} chosen={at === selected} turnTo={turnTo} />
        ))}
      </ScrollView>
    </View>
  );
}

interface RowProps {
  text: string;
  at: number;
  chosen: boolean;
  turnTo: (at: number) => void;
}

const Row = memo(({ text, at, chosen, turnTo }: RowProps) => (
  <DataText
    numberOfLines={1}
    onPress={() => turnTo(at)}
    style={[styles.row, chosen && styles.chosen]}
  >
    {text}
  </DataText>
));

/** Browsers turn the focused wheel by the keyboard; phones ask by accessibility actions. */
function arrowKeys(turnBy: (step: number) => void): ViewProps {
  if (Platform.OS !== 'web') return {};
  return {
    tabIndex: 0,
    onKeyDown(event) {
      const step = { ArrowDown: 1, ArrowUp: -1 }[event.nativeEvent.key];
      if (!step) return;
      event.preventDefault();
      turnBy(step);
    },
  };
}

const space = 2 * ROW_HEIGHT;

const styles = StyleSheet.create({
  wheel: { flex: 1, height: WHEEL_HEIGHT, outlineColor: '#DF2063', borderRadius: 14 },
  scroller: { flex: 1, ...(Platform.OS === 'web' && ({ scrollPaddingTop: space } as ViewStyle)) },
  rows: { paddingVertical: space },
  row: {
    height: ROW_HEIGHT,
    lineHeight: ROW_HEIGHT,
    paddingHorizontal: 4,
    textAlign: 'center',
    fontSize: 13,
    color: '#6B7282',
  },
  chosen: { color: '#1A1F2B' },
});
