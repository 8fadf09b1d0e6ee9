/*
 * Turns drags, keys and screen reader actions into values on a grid of steps. The owner holds the
 * value; an animated copy follows the finger between steps, so the picture can move without a
 * render for each move. A drag reports each new step and commits once at its end, while keys and
 * actions report and commit at once. A ref holds the running drag, and as long as it is set,
 * values coming back from the owner don't move the picture.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type AccessibilityActionEvent, Animated, Platform, type ViewProps } from 'react-native';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { useDrag } from '#/design/motion/useDrag';
import { scrubMeasure, snapMeasure } from './measures';

interface ScrubbedMeasure {
  value: number;
  min: number;
  max: number;
  step: number;
  unitsPerPixel: number;
  disabled: boolean;
  /** Hears of each step once, however long the finger moves. */
  onValueChange: (value: number) => void;
  /** Called at the end of a drag and for every other change. */
  onValueCommit?: (value: number) => void;
}

interface Scrub {
  origin: number;
  /** How far the finger had gone when the drag began. */
  before: number;
  /** Between two steps. */
  value: number;
  /**
   * The last step told to the owner, compared with the next one to avoid repeats.
   */
  reported: number;
}

const SETTLE_MS = 140;
const PAGE_STEPS = 10;

/** Changes a value by dragging, by keys and for screen readers. The drag itself draws nothing anew. */
export function useMeasureScrubber(measure: ScrubbedMeasure) {
  const { value, min, max, step, unitsPerPixel, disabled, onValueChange, onValueCommit } = measure;
  const selected = snapMeasure(value, min, max, step);
  const still = useReducedMotion();
  const [raw] = useState(() => new Animated.Value(selected));
  const scrub = useRef<Scrub>(undefined);

  const settle = (toValue: number) => {
    if (still) raw.setValue(toValue);
    else Animated.timing(raw, { toValue, duration: SETTLE_MS, useNativeDriver }).start();
  };
  // During a drag each reported step comes back as a new selected value. Settling on it would pull
  // the picture away from the finger.
  const followOwner = useEffectEvent((chosen: number) => {
    if (!scrub.current) settle(chosen);
  });
  useEffect(() => followOwner(selected), [selected]);
  useEffect(() => () => raw.stopAnimation(), [raw]);

  // Writes the reported step back into the drag record, so wobbling within one step stays silent.
  const report = (moved: Scrub): number => {
    const next = snapMeasure(moved.value, min, max, step);
    if (next !== moved.reported) onValueChange(next);
    moved.reported = next;
    return next;
  };
  const drag = useDrag({
    axis: 'x',
    slack: 4,
    lead: 1.3,
    mayStart: () => !disabled,
    onStart(before) {
      raw.stopAnimation();
      // Starts from the snapped value, so an owner's value off the grid isn't reported until the
      // finger reaches another step.
      scrub.current = { origin: selected, before, value: selected, reported: selected };
    },
    onMove(travel) {
      const moved = scrub.current;
      if (!moved || disabled) return;
      const { origin, before } = moved;
      // Counted from the origin each time and then clamped, so going past an end stores nothing
      // up. From 30, with 5 before, 3 of travel and 1/8 unit a pixel, this gives 31.
      moved.value = scrubMeasure(origin, before + travel, unitsPerPixel, min, max);
      raw.setValue(moved.value);
      report(moved);
    },
    onEnd() {
      const moved = scrub.current;
      // Cleared before any return below; if it stayed set, later values from the owner would no
      // longer move the picture.
      scrub.current = undefined;
      // Disabled in the middle of a drag, the picture goes back to the owner's value and nothing
      // is committed.
      if (disabled) settle(selected);
      if (!moved || disabled) return;
      const chosen = report(moved);
      settle(chosen);
      onValueCommit?.(chosen);
    },
  });

  const commit = (wanted: number) => {
    if (disabled) return;
    const chosen = snapMeasure(wanted, min, max, step);
    // Compared with the raw value and not the snapped one, so committing the nearest step to an
    // off-grid value still counts as a change.
    if (chosen !== value) onValueChange(chosen);
    settle(chosen);
    onValueCommit?.(chosen);
  };
  const adjust = (difference: number) => commit(selected + difference);
  const keys: Record<string, () => void> = {
    ArrowRight: () => adjust(step),
    ArrowUp: () => adjust(step),
    ArrowLeft: () => adjust(-step),
    ArrowDown: () => adjust(-step),
    PageUp: () => adjust(PAGE_STEPS * step),
    PageDown: () => adjust(-PAGE_STEPS * step),
    Home: () => commit(min),
    End: () => commit(max),
  };
  const webKeys: ViewProps = {
    tabIndex: disabled ? -1 : 0,
    onKeyDown(event) {
      const act = keys[event.nativeEvent.key];
      // Other keys, such as Tab, pass through untouched; the handled ones must not also scroll the
      // page or reach a parent.
      if (!act) return;
      event.preventDefault();
      event.stopPropagation();
      act();
    },
  };
  return {
    selected,
    raw,
    panHandlers: drag.handlers,
    panStyle: drag.style,
    commit,
    adjust,
    accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
    onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) =>
      adjust(nativeEvent.actionName === 'increment' ? step : -step),
    webKeys: Platform.OS === 'web' ? webKeys : undefined,
  };
}

export type MeasureScrubber = ReturnType<typeof useMeasureScrubber>;
