/*
 * Lets a number be chosen by dragging, tapping, pressing step buttons, using keys or through
 * accessibility actions. The value belongs to the parent: every input is turned into a wanted
 * number, snapped to the range and reported, and the thumb moves when the new value comes back as
 * a prop. Drags and taps report a start, changes and a completion, while buttons, keys and
 * accessibility actions report a change and a completion at once. The outer component picks the
 * surface and the step buttons; the track inside it measures itself and handles the gestures.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { Gradient } from '#/platform/Gradient';
import { type Finger, followFinger } from '../motion/finger';
import { PressTarget } from '../motion/PressTarget';
import { useReducedMotion } from '../motion/reducedMotion';
import { useDrag } from '../motion/useDrag';
import { NeuInsetWell } from '../surfaces/NeuInsetWell';
import { NeuRaisedSurface } from '../surfaces/NeuRaisedSurface';
import { DataText } from '../text/DataText';
import { Icon } from '../text/Icon';
import { dsControlMetrics } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { withAlpha } from '../theme/withAlpha';
import { type SliderRange, sliderFraction, sliderStep, snap } from './sliderValue';

/**
 * Heights and distances for each size: thumb is a diameter, padding and radius belong to the
 * surface around the track.
 */
const sizes = {
  compact: { groove: 6, thumb: 16, padding: 10, radius: 12 },
  default: { groove: 10, thumb: 22, padding: 12, radius: 14 },
  large: { groove: 12, thumb: 28, padding: 14, radius: 16 },
};
type SliderSize = keyof typeof sizes;

/**
 * The range (lowest, highest, step) is gathered by the rest pattern of the component. A prop added
 * here must therefore be named in that pattern, or it travels along inside the range.
 */
interface DSSliderProps extends SliderRange {
  /** The slider keeps none of its own. */
  value: number;
  /** The value as it is written, with its unit or what it means: phones say a percentage otherwise. */
  valueText: string;
  /**
   * Called for every position taken during a drag, so it may repeat the same number.
   */
  onValueChange?: (value: number) => void;
  /**
   * Comes before the first change of a drag or tap. A track not yet measured still reports it,
   * with nothing after it.
   */
  onSlidingStart?: () => void;
  /**
   * Gets the last value chosen, also when the system broke off the drag.
   */
  onSlidingComplete?: (value: number) => void;
  /** Six hexadecimal digits. */
  accentColor?: string;
  /** Colours the whole groove from the lowest value to the highest, in place of the part chosen. */
  scaleColors?: readonly string[];
  disabled?: boolean;
  /**
   * Blocks input just as disabled does; the two are merged into one flag.
   */
  readOnly?: boolean;
  showSteppers?: boolean;
  showMinMax?: boolean;
  /**
   * Glides to a new value in 160 ms, unless the user prefers reduced motion.
   */
  smooth?: boolean;
  size?: SliderSize;
  /**
   * A shorthand that counts only when size is left out.
   */
  compact?: boolean;
  surface?: 'inset' | 'raised' | 'flat';
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/** A number between two bounds; the smaller one is at the left in every language. */
export function DSSlider({
  value,
  valueText,
  onValueChange,
  onSlidingStart,
  onSlidingComplete,
  accentColor,
  scaleColors,
  disabled = false,
  readOnly = false,
  showSteppers = false,
  showMinMax = false,
  smooth = false,
  compact = false,
  size = compact ? 'compact' : 'default',
  surface = 'inset',
  accessibilityLabel = t('dsControls.adjustValue'),
  style,
  ...range
}: DSSliderProps) {
  const theme = useXeltoTheme();
  const { padding, radius } = sizes[size];
  const interactive = !disabled && !readOnly;
  const accent = accentColor ?? theme.accent;

  // Snapping comes first because the wanted number may lie beyond a bound, such as one step above
  // the highest value. Both callbacks get the same snapped number.
  const choose = (wanted: number) => {
    const next = snap(wanted, range);
    onValueChange?.(next);
    onSlidingComplete?.(next);
  };
  // The direction of 1 or -1 is multiplied by the step, so from 3 with a step of 2 the buttons ask
  // for 5 and 1.
  const stepper = (direction: 1 | -1) =>
    showSteppers && (
      <StepButton
        direction={direction}
        large={size === 'large'}
        disabled={!interactive}
        onPress={() => choose(value + direction * sliderStep(range.step))}
      />
    );
  const bound = (number: number) => (
    <DataText style={[styles.bound, { color: theme.textSubtle, fontFamily: theme.fontRegular }]}>
      {number}
    </DataText>
  );
  const content = (
    <View style={{ padding }}>
      <View style={styles.row}>
        {stepper(-1)}
        <NeuSliderTrack
          {...range}
          value={value}
          valueText={valueText}
          accent={accent}
          scaleColors={scaleColors}
          interactive={interactive}
          smooth={smooth}
          size={size}
          accessibilityLabel={accessibilityLabel}
          choose={choose}
          onValueChange={onValueChange}
          onSlidingStart={onSlidingStart}
          onSlidingComplete={onSlidingComplete}
        />
        {stepper(1)}
      </View>
      {showMinMax && (
        <View style={styles.bounds}>
          {bound(range.minimumValue)}
          {bound(range.maximumValue)}
        </View>
      )}
    </View>
  );
  // Whichever surface is used, the caller's style goes on the outermost view.
  if (surface === 'flat') return <View style={style}>{content}</View>;
  if (surface === 'raised') {
    return (
      <NeuRaisedSurface variant="raisedSm" radius={radius} style={style}>
        {content}
      </NeuRaisedSurface>
    );
  }
  return (
    <NeuInsetWell variant="sm" radius={radius} fill={theme.surfaceSunken} style={style}>
      {content}
    </NeuInsetWell>
  );
}

/** Moves to a new place in a moment, or at once. */
function usePlace(fraction: number, smooth: boolean) {
  // Without smooth the place changes at once, which also keeps the thumb under the finger.
  const still = useReducedMotion() || !smooth;
  const [percent] = useState(() => new Animated.Value(fraction * 100));
  // A layout effect runs before the screen is painted, so an immediate move does not show the old
  // place for a frame first.
  useLayoutEffect(() => {
    const toValue = fraction * 100;
    if (still) {
      percent.setValue(toValue);
      return undefined;
    }
    // The native driver has to stay off: the result feeds width and left, which it cannot animate.
    const move = Animated.timing(percent, { toValue, duration: 160, useNativeDriver: false });
    move.start();
    return () => move.stop();
  }, [fraction, percent, still]);
  // Percentages let the fill and thumb follow the track when its width changes. A fraction of 0.25
  // becomes '25%'.
  return percent.interpolate({ inputRange: [0, 100], outputRange: ['0%', '100%'] });
}

interface NeuSliderTrackProps
  extends SliderRange,
    Pick<
      DSSliderProps,
      | 'value'
      | 'valueText'
      | 'onValueChange'
      | 'onSlidingStart'
      | 'onSlidingComplete'
      | 'accessibilityLabel'
      | 'scaleColors'
    > {
  accent: string;
  /**
   * Guards each way in: drags, taps, keys and the list of accessibility actions.
   */
  interactive: boolean;
  smooth: boolean;
  size: SliderSize;
  /** Takes a value at once, without a drag. */
  choose: (value: number) => void;
}

function NeuSliderTrack({
  value,
  valueText,
  onValueChange,
  onSlidingStart,
  onSlidingComplete,
  accessibilityLabel,
  accent,
  scaleColors,
  interactive,
  smooth,
  size,
  choose,
  ...range
}: NeuSliderTrackProps) {
  const theme = useXeltoTheme();
  const { groove, thumb } = sizes[size];
  const { minimumValue, maximumValue } = range;
  const place = usePlace(sliderFraction(value, range), smooth);
  // Zero until the first layout. It is kept in a ref because only gestures read it, so a new width
  // needs no render.
  const width = useRef(0);
  // Recorded when the touch is granted, then read both by the release that decides on a tap and by
  // the start of a drag.
  const finger = useRef<Finger>(undefined);
  /** Where the drag began, from the left. */
  const begin = useRef(0);
  // The last value taken in the present gesture; undefined means none has been taken.
  const chosen = useRef<number>(undefined);

  // Turns a distance from the left edge into a value. On a track 200 wide with a range of 20 to
  // 60, x = 50 gives 0.25 and so 20 + 0.25 * 40 = 30, which is then snapped. Positions outside the
  // track are clamped to its ends, and a width of zero returns early to avoid dividing by it.
  const take = (x: number) => {
    if (width.current <= 0) return;
    const fraction = clamp(x / width.current, 0, 1);
    chosen.current = snap(minimumValue + fraction * (maximumValue - minimumValue), range);
    onValueChange?.(chosen.current);
  };
  const finish = () => {
    if (chosen.current !== undefined) onSlidingComplete?.(chosen.current);
    // Clearing it keeps a later gesture that takes no value from completing with this old one.
    chosen.current = undefined;
  };
  const drag = useDrag({
    axis: 'x',
    slack: 4,
    mayStart: () => interactive,
    onStart(travel) {
      // Where the finger went down plus what it travelled before the drag was recognised; later
      // travel is added to this point.
      begin.current = (finger.current?.start.x ?? 0) + travel;
      onSlidingStart?.();
      take(begin.current);
    },
    onMove: (travel) => take(begin.current + travel),
    onEnd(travel, _velocity, cancelled) {
      // A call or a gesture of the system may end the drag: what was chosen until then stands.
      if (!cancelled) take(begin.current + travel);
      finish();
    },
  });
  const step = sliderStep(range.step);
  // The arrows are not mirrored for right-to-left languages, because the smaller number stays at
  // the left.
  const keys: Record<string, number> = {
    ArrowLeft: value - step,
    ArrowDown: value - step,
    ArrowRight: value + step,
    ArrowUp: value + step,
    Home: minimumValue,
    End: maximumValue,
  };
  return (
    <View {...drag.handlers} style={[styles.room, drag.style]}>
      <View
        accessible
        tabIndex={interactive ? 0 : -1}
        accessibilityRole="adjustable"
        accessibilityLabel={accessibilityLabel}
        aria-disabled={!interactive}
        aria-valuemin={minimumValue}
        aria-valuemax={maximumValue}
        aria-valuenow={value}
        aria-valuetext={valueText}
        accessibilityActions={interactive ? [{ name: 'increment' }, { name: 'decrement' }] : []}
        onAccessibilityAction={({ nativeEvent }) =>
          choose(value + (nativeEvent.actionName === 'increment' ? step : -step))
        }
        onKeyDown={(event) => {
          const wanted = keys[event.nativeEvent.key];
          // Keys outside the table, Tab for one, keep their normal effect. Those in it would
          // otherwise scroll the page as well.
          if (wanted === undefined || !interactive) return;
          event.preventDefault();
          choose(wanted);
        }}
        onLayout={({ nativeEvent }) => {
          width.current = nativeEvent.layout.width;
        }}
        onStartShouldSetResponder={() => interactive}
        onResponderGrant={({ nativeEvent }) => {
          finger.current = followFinger(nativeEvent);
        }}
        onResponderRelease={({ nativeEvent }) => {
          // A swipe that merely began on the track ends here without reporting anything.
          if (!finger.current?.taps(nativeEvent)) return;
          onSlidingStart?.();
          // Uses the point where the finger went down, so a slight slip before lifting does not
          // shift the value.
          take(finger.current.start.x);
          finish();
        }}
        style={[
          styles.track,
          {
            minHeight: Math.max(dsControlMetrics.minTouchTarget, thumb + 16),
            outlineColor: theme.accentText,
          },
        ]}
      >
        <View style={[styles.groove, { height: groove }]}>
          <Animated.View style={[styles.fill, { width: scaleColors ? '100%' : place }]}>
            <Gradient
              direction="right"
              colors={scaleColors ?? [accent, withAlpha(accent, 'CC') ?? accent]}
              style={StyleSheet.absoluteFill}
            />
          </Animated.View>
        </View>
        <Animated.View style={[styles.thumbPlace, { left: place }]}>
          <NeuRaisedSurface
            variant="raisedSm"
            radius={thumb / 2}
            fill={theme.ink}
            style={[styles.thumb, { width: thumb, height: thumb, margin: -thumb / 2 }]}
          >
            <View
              style={{
                width: thumb * 0.38,
                height: thumb * 0.38,
                borderRadius: 99,
                backgroundColor: accent,
              }}
            />
          </NeuRaisedSurface>
        </Animated.View>
      </View>
    </View>
  );
}

interface StepButtonProps {
  direction: 1 | -1;
  large: boolean;
  /**
   * Stops presses and fades the icon, while the raised button itself keeps its look.
   */
  disabled: boolean;
  onPress: () => void;
}

/**
 * Knows nothing of the value or the range: it only reports a press, and the parent works out the
 * next number.
 */
function StepButton({ direction, large, disabled, onPress }: StepButtonProps) {
  const theme = useXeltoTheme();
  const length = large ? 42 : 36;
  return (
    <PressTarget
      accessibilityLabel={t(direction > 0 ? 'dsControls.increase' : 'dsControls.decrease')}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => ({ opacity: pressed ? 0.75 : 1 })}
    >
      <NeuRaisedSurface
        variant="raisedSm"
        radius={large ? 12 : 10}
        fill={theme.ink}
        style={[styles.thumb, { width: length, height: length }]}
      >
        <Icon
          name={direction > 0 ? 'ion/add' : 'ion/remove'}
          size={large ? 24 : 22}
          color={theme.accentText}
          style={{ opacity: disabled ? 0.35 : 1 }}
        />
      </NeuRaisedSurface>
    </PressTarget>
  );
}

/**
 * The track takes touches as 'box-only', so they land on the track itself and not on the groove or
 * thumb inside it. The thumb's place is a point at the chosen percentage, and a negative margin of
 * half the thumb centres it there, -11 for a thumb of 22. At either end half of the thumb
 * therefore reaches past the groove.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  bounds: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    marginTop: 6,
    paddingHorizontal: 2,
  },
  bound: { fontSize: 11, fontVariant: ['tabular-nums'] },
  room: { flex: 1, minWidth: 0 },
  track: { justifyContent: 'center', pointerEvents: 'box-only' },
  groove: {
    borderRadius: 99,
    backgroundColor: 'rgba(142,157,181,0.28)',
    overflow: 'hidden',
  },
  fill: { height: '100%', borderRadius: 99, overflow: 'hidden' },
  thumbPlace: { position: 'absolute', top: '50%' },
  thumb: { alignItems: 'center', justifyContent: 'center' },
});
