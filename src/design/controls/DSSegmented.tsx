/*
 * Draws a strip of options as tabs, plain labels or pills, one of which is selected. The strip
 * settles the reading direction, the keyboard stop and the scrolling, and passes its look
 * unchanged to a segment for each option, which works out colours and boxes from it. The value
 * belongs to the caller: a press only reports the option's value, and the selection moves when a
 * new one comes back. In a scrollable strip, a shared reference tells the scrolling wrapper which
 * segment is chosen.
 */
import { type ReactNode, type RefObject, useRef } from 'react';
import {
  type HostInstance,
  Platform,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useLocale } from '#/locale/useLocale';
import { arrowKeys } from '#/platform/modalFocus';
import { useAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import { useXeltoTheme } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { DSSelectionMarker } from './DSSelectionMarker';
import { ScrollingStrip } from './ScrollingStrip';
import { type SelectionTone, selectionPillColors, selectionTabColors } from './selectionColors';

/**
 * Also serves as the React key, so values have to differ as text too: 1 and "1" in one strip would
 * clash.
 */
type SegmentValue = string | number;

interface SegmentOption<Value extends SegmentValue> {
  value: Value;
  /** On one line, or on as many as it is broken into. */
  label: string;
  /** Drawn in the colour of the label. */
  icon?: (color: string) => ReactNode;
  disabled?: boolean;
  accessibilityLabel?: string;
}

/**
 * What the strip hands on to each segment as it is, apart from reading the appearance for itself.
 * Defaults are set in the segment, so values are still undefined in the strip.
 */
interface Look {
  size?: 'sm' | 'md';
  /** "labels" are tabs without boxes. */
  variant?: 'tabs' | 'labels';
  appearance?: 'default' | 'pill';
  /** Of the pills. */
  tone?: SelectionTone;
  layout?: 'row' | 'stacked';
  glass?: boolean;
  theme?: ThemeName;
}

interface DSSegmentedProps<Value extends SegmentValue> extends Look {
  options: readonly SegmentOption<Value>[];
  value?: Value;
  onChange: (value: Value) => void;
  accessibilityLabel?: string;
  testID?: string;
  style?: StyleProp<ViewStyle>;
  scrollable?: boolean;
  /** Arrows at both ends of a scrollable strip. */
  scrollButtons?: boolean;
  /** The order of the options; without it the language decides. */
  direction?: 'ltr';
}

/** One value out of a few. */
export function DSSegmented<Value extends SegmentValue>({
  options,
  value,
  onChange,
  accessibilityLabel,
  testID,
  style,
  scrollable = false,
  scrollButtons = false,
  direction,
  ...look
}: DSSegmentedProps<Value>) {
  // A direction of "ltr" keeps the order even in a right-to-left language, and scrolling then
  // starts from the left as well.
  const rightToLeft = useLocale().isRtl && direction !== 'ltr';
  const chosen = useRef<HostInstance>(null);
  // Disabled options can't be the keyboard stop. If the selected one is disabled, or nothing is
  // selected, the first enabled pill takes its place, so the tab key can still reach the strip.
  // The filter keeps the same objects, which lets the segments be compared with the stop by
  // identity.
  const enabled = options.filter(({ disabled }) => !disabled);
  // Pills come in numbers: the keyboard stops once at each row, and the arrows lead on.
  const stop =
    look.appearance === 'pill'
      ? (enabled.find((option) => option.value === value) ?? enabled[0])
      : undefined;
  // The caller's style goes to whichever element is outermost: this row, or the scrolling wrapper
  // around it. Only the selected segment gets the reference, so it stays empty when no option has
  // the value.
  const strip = (
    <Row
      {...arrowKeys}
      rtl={rightToLeft}
      accessibilityRole="tablist"
      accessibilityLabel={accessibilityLabel}
      testID={testID}
      style={[
        styles.strip,
        { padding: look.appearance === 'pill' ? 0 : 4 },
        !scrollable && style,
        scrollable && styles.scrolledStrip,
      ]}
    >
      {options.map((option) => (
        <Segment
          key={option.value}
          ref={option.value === value ? chosen : undefined}
          {...look}
          option={option}
          selected={option.value === value}
          passed={stop !== undefined && option !== stop}
          shared={!scrollable}
          onPress={() => onChange(option.value)}
        />
      ))}
    </Row>
  );
  if (!scrollable) return strip;
  return (
    <ScrollingStrip arrows={scrollButtons} fromEnd={rightToLeft} chosen={chosen} style={style}>
      {strip}
    </ScrollingStrip>
  );
}

/**
 * The option's value is typed loosely here because a segment never reports it; the strip's own
 * closure does.
 */
interface SegmentProps extends Look {
  ref: RefObject<HostInstance | null> | undefined;
  option: SegmentOption<SegmentValue>;
  selected: boolean;
  /** The tab key goes past it. */
  passed: boolean;
  /** All options share the width. */
  shared: boolean;
  onPress: () => void;
}

function Segment({
  ref,
  option,
  selected,
  passed,
  shared,
  onPress,
  size = 'md',
  variant = 'tabs',
  appearance = 'default',
  tone = 'neutral',
  layout = 'row',
  glass = false,
  theme: themeName,
}: SegmentProps) {
  const theme = useXeltoTheme(themeName);
  const dark = theme.name === 'dark';
  const tabs = selectionTabColors(dark);
  const pill = appearance === 'pill' ? selectionPillColors(dark, tone) : undefined;
  const stacked = layout === 'stacked';
  const { row } = useAppLayout();
  const { disabled = false } = option;

  // The box around a tab. Pills have none, since their capsule carries the colour, and labels show
  // one only while pressed.
  const face = (pressed: boolean): ViewStyle | undefined => {
    if (pill) return undefined;
    if (variant === 'labels') return pressed ? { backgroundColor: tabs.pressed } : undefined;
    const border = {
      borderWidth: 1,
      borderColor: selected ? tabs.selectedBackground : tabs.border,
    };
    // On glass the background depends on the selection alone, so a press doesn't alter it.
    if (glass) {
      const backgroundColor = selected ? tabs.glassSelectedBackground : tabs.glassBackground;
      return { ...border, ...glassBlur, backgroundColor };
    }
    const atRest = selected ? tabs.selectedBackground : 'transparent';
    const down = selected ? tabs.selectedPressed : tabs.pressed;
    return { ...border, backgroundColor: pressed ? down : atRest };
  };

  // Disabled comes before everything else. A selected label has no filled box behind it, so it
  // takes the colour that would fill the box of a tab; the foreground meant for that box might not
  // show on the page.
  const colour = () => {
    if (disabled) return theme.textDisabled;
    if (pill) return selected ? pill.selectedForeground : pill.foreground;
    if (!selected) return tabs.foreground;
    return variant === 'labels' ? tabs.selectedBackground : tabs.selectedForeground;
  };

  const color = colour();
  // The line limit follows the breaks in the label: "a\nb" may take two lines and "ab" one. Text
  // that is still too wide shrinks, down to 0.85 of its size.
  const content = (
    <>
      <View
        style={[styles.content, ...(stacked ? [styles.stackedContent] : [row, styles.rowContent])]}
      >
        {option.icon?.(color)}
        <DataText
          numberOfLines={option.label.split('\n').length}
          adjustsFontSizeToFit
          minimumFontScale={0.85}
          style={[
            styles.label,
            {
              color,
              fontFamily: theme.fontBold,
              fontSize: pill ? 10 : size === 'sm' ? 12 : 13,
            },
          ]}
        >
          {option.label}
        </DataText>
      </View>
      {selected && <DSSelectionMarker selected dark={dark} />}
    </>
  );
  // Later styles win, so the grow factor of small pills replaces the equal share set before it:
  // labels of 3 and 8 characters grow by 5 and 10, and the longer gets twice the spare room. The
  // added 2 keeps very short labels from becoming too narrow. A passed pill leaves the tab order
  // with an index of -1 but can still be pressed.
  return (
    <PressTarget
      ref={ref}
      accessibilityRole="tab"
      accessibilityLabel={option.accessibilityLabel ?? option.label}
      selected={selected}
      disabled={disabled}
      tabIndex={passed ? -1 : undefined}
      hitSlop={2}
      onPress={onPress}
      style={({ pressed }) => [
        styles.option,
        shared ? styles.shared : styles.natural,
        pill && styles.pill,
        // There is little room: longer labels take more of it.
        pill && shared && size === 'sm' && { flexGrow: option.label.length + 2 },
        stacked && styles.stackedOption,
        disabled && styles.disabled,
        // The ring of the focus would vanish beside a face of its own colour.
        selected && { outlineColor: tabs.indicator },
        face(pressed),
      ]}
    >
      {pill ? (
        <View
          style={[
            styles.capsule,
            !shared && styles.naturalCapsule,
            { backgroundColor: selected ? pill.selectedBackground : pill.background },
          ]}
        >
          {content}
        </View>
      ) : (
        content
      )}
    </PressTarget>
  );
}

/**
 * Undefined outside the web, where spreading it into a style adds nothing. The cast is there for
 * property names that belong to CSS.
 */
const glassBlur = (
  Platform.OS === 'web'
    ? { backdropFilter: 'blur(18px)', WebkitBackdropFilter: 'blur(18px)' }
    : undefined
) as ViewStyle | undefined;

/**
 * Shared segments split the width evenly and may shrink below their content, while natural ones
 * keep their width and leave it to the strip to scroll.
 */
const styles = StyleSheet.create({
  strip: { alignItems: 'stretch', gap: 4 },
  scrolledStrip: { flexGrow: 1 },
  option: { paddingHorizontal: 6, borderRadius: 8 },
  shared: { flex: 1, minWidth: 0 },
  natural: { flexShrink: 0, paddingHorizontal: 14 },
  pill: { paddingHorizontal: 0 },
  stackedOption: { minHeight: 58 },
  disabled: { opacity: 0.45 },
  content: { maxWidth: '100%', alignItems: 'center', justifyContent: 'center' },
  stackedContent: { gap: 2 },
  rowContent: { gap: 5 },
  label: { flexShrink: 1, textAlign: 'center' },
  capsule: {
    alignSelf: 'stretch',
    minHeight: 26,
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: 20,
  },
  // The mark of the selected one stands beside the label.
  naturalCapsule: { paddingHorizontal: 18 },
});
