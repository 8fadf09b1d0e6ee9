import { memo, useEffect, useRef, useState } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  ScrollView,
  type ScrollViewInstance,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewProps,
} from 'react-native';
import { clamp } from '#/platform/clamp';
import { OptionList } from '#/platform/optionList';
import { DataText } from '../text/DataText';
import { useXeltoTheme } from '../theme/provider';

/** Beyond the rows in sight, so that none is missing while the wheel spins. */
const SPARE_ROWS = 12;
/** The largest letters that still fit into a row. */
const GROWTH = 1.4;
/** Without a further move for this long, a wheel has come to rest. */
const REST_MS = 120;

export interface WheelProps {
  label: string;
  options: readonly string[];
  selected: number;
  /** Called for every option that comes under the band, also while the wheel still turns. */
  onSelect: (at: number) => void;
  /** Calls only where the wheel comes to rest, for callers with much to do. */
  restsOnly?: boolean;
  disabled?: boolean;
  rowHeight?: number;
  /** How many options are seen on each side of the chosen one. */
  neighbours?: number;
  textStyle?: StyleProp<TextStyle>;
  chosenStyle?: StyleProp<TextStyle>;
  /** The options are dates or parts of one. */
  calendar?: boolean;
  /** Browsers show a drop-down list in its place. */
  listInBrowsers?: boolean;
}

/**
 * A column of choices that turns under a band; the one beneath the band is always the chosen one. It
 * turns back from an option that the caller doesn't take.
 */
export function Wheel({ listInBrowsers = false, ...wheel }: WheelProps) {
  return listInBrowsers && OptionList ? <DropDown {...wheel} /> : <TurningWheel {...wheel} />;
}

function DropDown({ label, options, selected, onSelect, disabled }: WheelProps) {
  const theme = useXeltoTheme();
  const style = {
    color: theme.text,
    backgroundColor: theme.surfaceSunken,
    borderColor: theme.hairline,
    fontFamily: theme.fontBold,
    fontSize: 16,
    opacity: disabled ? 0.45 : 1,
  };
  return (
    OptionList && (
      <OptionList
        label={label}
        options={options}
        selected={selected}
        onSelect={onSelect}
        disabled={disabled}
        style={style}
      />
    )
  );
}

function TurningWheel({
  label,
  options,
  selected,
  onSelect,
  restsOnly = false,
  disabled = false,
  rowHeight = 42,
  neighbours = 2,
  textStyle,
  chosenStyle,
  calendar,
}: Omit<WheelProps, 'listInBrowsers'>) {
  const theme = useXeltoTheme();
  // Phones let the lines grow with the letters, but the rows stay.
  const lineHeight = rowHeight / Math.min(GROWTH, useWindowDimensions().fontScale);
  const texts = [{ color: theme.textSubtle }, textStyle];
  const chosenText = [{ color: theme.text }, chosenStyle];
  const scroller = useRef<ScrollViewInstance>(null);
  const [start] = useState({ x: 0, y: selected * rowHeight });
  /** The row under the band, as far as the wheel was told or has reported. */
  const row = useRef(-1);
  const [under, setUnder] = useState(selected);
  const [rests, setRests] = useState(0);
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined);
  const offset = useRef(start.y);
  const held = useRef(false);
  /** The row that a press or a key has sent the wheel to. */
  const heading = useRef<number>(undefined);
  // The last turn is reported late, when the caller may have drawn anew.
  const latest = useRef({ selected, onSelect });
  useEffect(() => {
    latest.current = { selected, onSelect };
  }, [selected, onSelect]);
  const last = options.length - 1;
  const space = neighbours * rowHeight;

  useEffect(() => {
    held.current = false;
    // Browsers tell of the end of a turn later, when the wheel may be gone.
    return () => {
      held.current = true;
      clearTimeout(resting.current);
    };
  }, []);
  useEffect(() => {
    if (row.current === selected) return;
    row.current = selected;
    setUnder(selected);
    scroller.current?.scrollTo({ y: selected * rowHeight, animated: false });
  }, [selected, rowHeight]);
  useEffect(() => {
    if (rests === 0) return;
    const isAt = (place: number) => Math.abs(offset.current - place * rowHeight) <= 1;
    // A busy phone may pause on the way to the row that was asked for.
    if (heading.current !== undefined && isAt(heading.current)) heading.current = undefined;
    // The caller may have refused a row, and browsers stop between two.
    const goal = heading.current ?? latest.current.selected;
    if (!isAt(goal)) scroller.current?.scrollTo({ y: goal * rowHeight, animated: true });
  }, [rests, rowHeight]);

  const awaitRest = () => {
    clearTimeout(resting.current);
    if (held.current) return;
    resting.current = setTimeout(() => {
      const { selected: known, onSelect: tell } = latest.current;
      if (restsOnly && row.current !== known) tell(row.current);
      setRests((count) => count + 1);
    }, REST_MS);
  };
  const hold = () => {
    held.current = true;
    heading.current = undefined;
    clearTimeout(resting.current);
  };
  const letGo = () => {
    held.current = false;
    awaitRest();
  };
  // While the wheel still turns, too: whoever confirms gets the date that is seen.
  const report = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    offset.current = nativeEvent.contentOffset.y;
    const at = clamp(Math.round(offset.current / rowHeight), 0, last);
    awaitRest();
    if (at === row.current) return;
    row.current = at;
    setUnder(at);
    if (!restsOnly) onSelect(at);
  };
  const turnTo = (at: number) => {
    if (disabled || at < 0 || at > last) return;
    heading.current = at;
    scroller.current?.scrollTo({ y: at * rowHeight, animated: true });
    // A wheel that is there already doesn't move, and tells nothing.
    awaitRest();
  };
  // The next step may come while the wheel is still on its way.
  const turnBy = (step: number) => turnTo(Math.min(heading.current ?? under, last) + step);
  const first = Math.max(0, under - neighbours - SPARE_ROWS);
  const drawn = options.slice(first, under + neighbours + SPARE_ROWS + 1);

  return (
    <View
      {...arrowKeys(turnBy)}
      accessible
      accessibilityRole="adjustable"
      accessibilityLabel={label}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) =>
        turnBy(nativeEvent.actionName === 'increment' ? 1 : -1)
      }
      aria-disabled={disabled}
      aria-valuemin={1}
      aria-valuemax={options.length}
      aria-valuenow={under + 1}
      aria-valuetext={options[under]}
      style={[
        styles.wheel,
        { height: 2 * space + rowHeight },
        { outlineColor: StyleSheet.flatten(chosenText)?.color },
        disabled && styles.disabled,
      ]}
    >
      <ScrollView
        ref={scroller}
        // The wheel around it takes the focus and the arrow keys.
        tabIndex={-1}
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        scrollEnabled={!disabled}
        showsVerticalScrollIndicator={false}
        contentOffset={start}
        decelerationRate="fast"
        snapToInterval={rowHeight}
        scrollEventThrottle={1}
        onScroll={report}
        onScrollBeginDrag={hold}
        onScrollEndDrag={letGo}
        {...(Platform.OS === 'web' && {
          onTouchStart: hold,
          onTouchEnd: letGo,
          onTouchCancel: letGo,
        })}
        style={styles.scroller}
        contentContainerStyle={{ height: options.length * rowHeight + 2 * space }}
      >
        {drawn.map((option, index) => (
          <Row
            key={option}
            text={option}
            at={first + index}
            turnTo={turnTo}
            rowHeight={rowHeight}
            lineHeight={lineHeight}
            calendar={calendar}
            top={space}
            style={first + index === under ? [texts, chosenText] : texts}
          />
        ))}
      </ScrollView>
    </View>
  );
}

interface RowProps {
  text: string;
  at: number;
  turnTo: (at: number) => void;
  rowHeight: number;
  lineHeight: number;
  top: number;
  calendar?: boolean;
  style: StyleProp<TextStyle>;
}

const Row = memo(({ text, at, turnTo, rowHeight, lineHeight, top, calendar, style }: RowProps) => (
  <DataText
    calendar={calendar}
    numberOfLines={1}
    maxFontSizeMultiplier={GROWTH}
    onPress={() => turnTo(at)}
    style={[styles.row, { top: top + at * rowHeight, height: rowHeight, lineHeight }, style]}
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

const styles = StyleSheet.create({
  wheel: { flex: 1, borderRadius: 14 },
  disabled: { opacity: 0.45 },
  scroller: { flex: 1 },
  row: {
    position: 'absolute',
    left: 0,
    right: 0,
    paddingHorizontal: 4,
    textAlign: 'center',
    fontSize: 13,
  },
});
