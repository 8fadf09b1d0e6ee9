/*
 * Draws a round dial and turns touches, keys and accessibility actions into a new number. A touch
 * near the ring makes the dial the responder; if it also began at the knob, the drag is kept in
 * `held` as a ratio from 0 to 1 and reported on release. Otherwise the page may take the gesture
 * over, and only a tap moves the knob. While `held` is set it outranks `value`; commit clears it,
 * so the owner must pass the reported number back as `value` or the knob returns to its old place.
 * Geometry and colours come from the neighbouring modules.
 */
import { useCallback, useMemo, useRef, useState } from 'react';
import { type NativeTouchEvent, StyleSheet, useWindowDimensions, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import { type Finger, followFinger } from '#/design/motion/finger';
import { useHeldPage } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { clamp } from '#/platform/clamp';
import { watchPageTouches } from '#/platform/touchLock';
import { gaugeBucketColor, gaugeColor } from './colors';
import {
  buildGaugeTrackPath,
  draggedRatio,
  gaugeArcLength,
  gaugeRatioToValue,
  knobXY,
  type Point,
  touchRatio,
  valueToGaugeRatio,
} from './geometry';

interface AtpCtlTargetGaugeProps {
  /** Changes only through `onChange`, when a finger lets go of the dial. */
  value: number;
  /**
   * If `max` isn't above `min`, the knob stays at the low end, as valueToGaugeRatio then gives 0.
   */
  min: number;
  max: number;
  /**
   * Also called when the number comes out the same as before, for instance by a key press at an
   * end of the range.
   */
  onChange: (value: number) => void;
  /** The length of each side. */
  size?: number;
  label: string;
  subtitle?: string;
}

/** How near the knob a finger takes hold of it. */
const GRIP = 24;

/**
 * A dial for a whole number. The knob is dragged, and a tap on the ring brings it there; every other
 * drag scrolls the page.
 */
export function AtpCtlTargetGauge({
  value,
  min,
  max,
  onChange,
  size,
  label,
  subtitle,
}: AtpCtlTargetGaugeProps) {
  const theme = useXeltoTheme();
  const { width } = useWindowDimensions();
  // All other measures are shares of this one: a side of 200 gives a centre of 100, a radius of 76
  // and a stroke of 18.
  const side = size ?? width * 0.58;
  const centre = side / 2;
  const radius = side * 0.38;
  const stroke = side * 0.09;
  // This and `turning` are refs because the next touch event must see them at once, whether or not
  // a render came between.
  const finger = useRef<Finger>(undefined);
  /** Which finger came down at the knob: another one may rest on the dial. */
  const turning = useRef<number>(undefined);
  const holdPage = useHeldPage();
  /** Where the finger holds the knob. */
  const [held, setHeld] = useState<number>();

  const bound = { color: '#8E94A2', fontSize: side * 0.055 };

  // The held ratio isn't rounded, so the knob glides with the finger while the number in the
  // middle moves in whole steps.
  const ratio = held ?? valueToGaugeRatio(value, min, max);
  const shown = held === undefined ? value : gaugeRatioToValue(held, min, max);

  // A browser would scroll the page under the finger that turns the ring.
  const lockPage = useCallback(
    (view: unknown) =>
      watchPageTouches(view, {
        onStart: () => undefined,
        // It must ask the ref: this callback is made once, and a state value would stay that of
        // the first render.
        onMove: () => turning.current !== undefined,
        onEnd: () => undefined,
      }),
    [],
  );

  const ratioAt = ({ x, y }: Point) => touchRatio(x, y, centre, centre);
  const dragged = ({ changedTouches }: NativeTouchEvent) => {
    // The event may be about another finger only. Then the ratio stays as it was, which also holds
    // when that other finger is the last to lift.
    const touch = changedTouches.find(({ identifier }) => identifier === turning.current);
    // The new place is judged against the last one, so that crossing the open side doesn't throw
    // the knob to the other end: from 0.02, a touch at 0.9 gives 0.
    return touch && finger.current
      ? draggedRatio(ratio, ratioAt(finger.current.placeOf(touch)))
      : ratio;
  };
  const commit = (chosen: number) => {
    // Everything that holds the gesture is let go before the owner hears of the number.
    turning.current = undefined;
    setHeld(undefined);
    holdPage(false);
    onChange(gaugeRatioToValue(chosen, min, max));
  };
  // Steps past an end stay at it: with a maximum of 300, one more than 300 is reported as 300.
  const choose = (wanted: number) => onChange(clamp(wanted, min, max));
  const keys: Record<string, number> = {
    ArrowLeft: value - 1,
    ArrowDown: value - 1,
    ArrowRight: value + 1,
    ArrowUp: value + 1,
    Home: min,
    End: max,
  };
  return (
    <View style={styles.place}>
      <View
        ref={lockPage}
        accessible
        tabIndex={0}
        accessibilityRole="adjustable"
        accessibilityLabel={label}
        aria-valuemin={min}
        aria-valuemax={max}
        aria-valuenow={shown}
        // Phones say a percentage otherwise.
        aria-valuetext={String(shown)}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }) =>
          choose(value + (nativeEvent.actionName === 'increment' ? 1 : -1))
        }
        onKeyDown={(event) => {
          const wanted = keys[event.nativeEvent.key];
          // Other keys leave before preventDefault, so Tab still moves the focus. For the keys of
          // the table it stops the browser from scrolling the page as well.
          if (wanted === undefined) return;
          event.preventDefault();
          choose(wanted);
        }}
        onStartShouldSetResponder={({ nativeEvent: { locationX, locationY } }) => {
          // The drawing and the texts take no pointer events, so the location is measured from the
          // dial's own corner.
          const fromCentre = Math.hypot(locationX - centre, locationY - centre);
          // With a side of 200 this accepts touches from 49 to 103 away from the centre. Those in
          // the middle are left to the page.
          return Math.abs(fromCentre - radius) <= 1.5 * stroke;
        }}
        onResponderTerminationRequest={() => turning.current === undefined}
        onResponderGrant={({ nativeEvent }) => {
          // Kept for touches away from the knob too, since the release needs it to tell a tap from
          // a scroll.
          finger.current = followFinger(nativeEvent);
          const { x, y } = finger.current.start;
          const knob = knobXY(centre, centre, radius, ratio);
          // `turning` stays unset here, so moves are ignored and the page may take over, but a tap
          // can still be recognised on release.
          if (Math.hypot(x - knob.x, y - knob.y) > GRIP) return false;
          turning.current = nativeEvent.identifier;
          holdPage(true);
          // Starts from where the knob is and not from where the finger is, so taking hold of it
          // doesn't shift the number.
          setHeld(ratio);
          // Android would let the page scroll all the same.
          return true;
        }}
        onResponderMove={({ nativeEvent }) => {
          if (turning.current !== undefined) setHeld(dragged(nativeEvent));
        }}
        onResponderRelease={({ nativeEvent }) => {
          // A drag ends where the finger lifts. A tap counts where it came down, so a slight slip
          // doesn't alter the choice.
          if (turning.current !== undefined) commit(dragged(nativeEvent));
          else if (finger.current?.taps(nativeEvent)) commit(ratioAt(finger.current.start));
        }}
        onResponderTerminate={() => {
          // If the system takes the touch away in the middle of a turn, the last place reached is
          // reported, and the page is released.
          if (turning.current !== undefined) commit(ratio);
        }}
        style={[styles.dial, { width: side, height: side, outlineColor: theme.accentText }]}
      >
        <View style={[styles.drawing, held !== undefined && styles.held]}>
          <Dial side={side} centre={centre} radius={radius} stroke={stroke} ratio={ratio} />
        </View>
        <View style={styles.middle}>
          <DataText
            style={{
              fontFamily: theme.fontBold,
              fontSize: side * 0.17,
              lineHeight: side * 0.22,
              color: gaugeBucketColor(valueToGaugeRatio(shown, min, max)),
            }}
          >
            {shown}
          </DataText>
          {subtitle && (
            <DataText style={[styles.subtitle, bound, { maxWidth: side * 0.52 }]}>
              {subtitle}
            </DataText>
          )}
        </View>
        {[max, min].map((end, at) => {
          // `at` is 0 for `max` and 1 for `min`, so the ratios are 1 and 0. The numbers stand in
          // the open right side, level with the ends of the arc.
          const { x, y } = knobXY(centre, centre, radius, 1 - at);
          const place = { left: x + stroke, top: y - END_HEIGHT / 2 };
          return (
            <DataText key={end} style={[styles.end, bound, place]}>
              {end}
            </DataText>
          );
        })}
      </View>
    </View>
  );
}

interface DialProps {
  side: number;
  centre: number;
  radius: number;
  stroke: number;
  ratio: number;
}

function Dial({ side, centre, radius, stroke, ratio }: DialProps) {
  // The path doesn't depend on the ratio, so it isn't built anew while the knob is dragged.
  const track = useMemo(() => buildGaugeTrackPath(centre, centre, radius), [centre, radius]);
  // The coloured part is the whole track drawn with one dash, and the gap after it is as long as
  // the arc, so no second dash shows. For a radius of 76 the arc is about 358 long, and a ratio of
  // 0.5 colours 179 of it.
  const length = gaugeArcLength(radius);
  const { x, y } = knobXY(centre, centre, radius, ratio);
  const arc = { d: track, fill: 'none', strokeWidth: stroke, strokeLinecap: 'round' } as const;
  const color = gaugeColor(ratio);
  return (
    <Svg width={side} height={side}>
      <Path {...arc} stroke="#1A1E28" />
      <Path
        {...arc}
        stroke={color}
        strokeDasharray={`${Math.max(0.001, length * ratio)} ${length}`}
      />
      <Circle cx={x} cy={y} r={0.95 * stroke} fill={gaugeBucketColor(ratio)} opacity={0.35} />
      <Circle cx={x} cy={y} r={0.62 * stroke} fill={color} stroke="#F2F4F8" strokeWidth={2.5} />
    </Svg>
  );
}

/**
 * Serves both as the line height of the end numbers and, halved, to centre them on their points;
 * the two must stay equal.
 */
const END_HEIGHT = 16;

const styles = StyleSheet.create({
  place: { width: '100%', alignItems: 'center' },
  dial: { borderRadius: 999 },
  /** Of the drawing alone: touches are measured in what surrounds it. */
  held: { transform: [{ scale: 1.04 }] },
  drawing: { pointerEvents: 'none' },
  middle: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  subtitle: { marginTop: 5, textAlign: 'center' },
  end: { position: 'absolute', lineHeight: END_HEIGHT, pointerEvents: 'none' },
});
