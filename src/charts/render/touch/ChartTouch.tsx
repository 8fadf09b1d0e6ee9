import { useContext } from 'react';
import {
  type AccessibilityActionEvent,
  Platform,
  StyleSheet,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native';
import { useXeltoTheme } from '#/design/theme/provider';
import { useChartLabel } from './chartName';
import { chartTouchStyle } from './chartPoint';
import { ChartTurned } from './direction';
import type { Pinch } from './pinch';
import { useChartGestures } from './useChartGestures';

export interface ChartPlace {
  x: number;
  y: number;
  /** How far it went to the right since it came down. */
  travel: number;
  /** A finger or button came down or lifted there, moves along the chart, or a mouse passes over. */
  by: 'press' | 'drag' | 'hover';
}

export interface ChartTouchProps {
  /** Hears at once of a press, and else at most once a frame. */
  onSelect?: (place: ChartPlace) => void;
  /** After a press that didn't move. */
  onTap?: (x: number, y: number) => void;
  /** While given, `onTap` waits until there can be no second one. */
  onDoubleTap?: () => void;
  /** Before the first selection of each touch and before each pinch. */
  onBegin?: () => void;
  onPinch?: (pinch: Pinch) => void;
  /** Where a finger rests that may come to hold, for as long as it does. */
  onRest?: (place?: { x: number; y: number }) => void;
  /** After a finger or button has rested: from then on the chart follows it in any direction. */
  onHold?: (x: number, y: number) => void;
  /** After each touch: whether it ended on the chart, or was taken by the page or a second finger. */
  onEnd?: (lifted: boolean) => void;
  /** On phones: when a finger begins to move along the chart, and when it has left. */
  onActiveChange?: (active: boolean) => void;
  /** What the places are read against; when it changes, those that wait for a frame are dropped. */
  resetKey?: unknown;
  /** What a mouse could do there, or does: carry what is selected. */
  cursor?: 'grab' | 'grabbing';
  /** What the chart shows, by its title as a rule. */
  label?: string;
  /** What is selected: read out, and changed by steps. */
  value?: string;
  onStep?: (by: 1 | -1) => void;
  /** Opens what is selected, for those who can't tap it: by the enter key or a screen reader. */
  onOpen?: () => void;
}

/**
 * The one view of a chart that takes touches, clear and on top of all others. Sideways drags, taps
 * and pinches are the chart's; everything else scrolls the page.
 */
export function ChartTouch({ label, value, cursor, onStep, onOpen, ...gestures }: ChartTouchProps) {
  const theme = useXeltoTheme();
  const usual = useChartLabel();
  const turned = useContext(ChartTurned);
  const handlers = useChartGestures(gestures);
  const steps: ViewProps = {
    accessibilityRole: 'adjustable',
    accessibilityActions: [
      { name: 'increment' },
      { name: 'decrement' },
      ...(onOpen ? [{ name: 'activate' }] : []),
    ],
    onAccessibilityAction({ nativeEvent: { actionName } }: AccessibilityActionEvent) {
      if (actionName === 'activate') onOpen?.();
      else onStep?.(actionName === 'increment' ? 1 : -1);
    },
  };
  return (
    <View
      accessible
      accessibilityLabel={label ?? usual}
      aria-valuetext={value}
      {...(onStep ? steps : { accessibilityRole: 'image' })}
      {...(onStep && Platform.OS === 'web' && stepKeys(onStep, onOpen))}
      {...handlers}
      style={[
        styles.touch,
        // Of the focus: a browser's own is black.
        { outlineColor: theme.accentText },
        chartTouchStyle,
        turned && turnedStyle,
        // Phones have no such styles.
        cursor && Platform.OS === 'web' && ({ cursor } as object as ViewStyle),
      ]}
    />
  );
}

function stepKeys(onStep: (by: 1 | -1) => void, onOpen?: () => void): ViewProps {
  const steps: Record<string, 1 | -1> = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 };
  return {
    tabIndex: 0,
    // Browsers want a number of every slider; they read the text.
    'aria-valuenow': 0,
    onKeyDown(event) {
      const { key } = event.nativeEvent;
      if (key === 'Enter') onOpen?.();
      const step = steps[key];
      if (!step) return;
      event.preventDefault();
      onStep(step);
    },
  };
}

const turnedStyle = chartTouchStyle && ({ touchAction: 'pan-x' } as typeof chartTouchStyle);

const styles = StyleSheet.create({ touch: StyleSheet.absoluteFill });
