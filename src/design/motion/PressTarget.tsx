import { type ComponentProps, createContext, type ReactNode, useContext, useId } from 'react';
import {
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useDisabledTarget } from '#/platform/disabledTarget';
import { dsControlMetrics, dsRadii } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { xeltoThemes } from '../theme/tokens';
import { useReducedMotion } from './reducedMotion';

export interface PressState {
  pressed: boolean;
  /** How a pressed face shrinks and sinks; undefined at rest and where motion is reduced. */
  motion: ViewStyle | undefined;
}

type ByState<Value> = Value | ((state: PressState) => Value);

export interface PressTargetProps
  extends Omit<ComponentProps<typeof Pressable>, 'style' | 'children' | 'disabled'> {
  children?: ByState<ReactNode>;
  style?: ByState<StyleProp<ViewStyle>>;
  disabled?: boolean;
  /** Announced as disabled, but a press still arrives, to be told what is missing. */
  locked?: boolean;
  /** At work: announced as busy, and takes no presses meanwhile. */
  busy?: boolean;
  /** The one in use, as of tabs and filters. */
  selected?: boolean;
  checked?: boolean;
  expanded?: boolean;
  /** What is shown in it beside its label: a label hides from screen readers all that stands below it. */
  value?: ShownValue;
}

type ShownText = string | number | false | null | undefined;
type ShownValue = ShownText | readonly ShownText[];

const textOf = (value: ShownValue): string =>
  [value]
    .flat()
    .filter((part) => part || part === 0)
    .join(', ');

/**
 * What the controls inside belong to, where several records have the same ones: their labels end with it, and
 * screen readers tell them apart.
 */
export const ControlsOf = createContext('');

const pressMotion: ViewStyle = { transform: [{ scale: 0.96 }, { translateY: 1 }] };

/**
 * What every control of the kit is pressed through: at least 48 by 48 points, a button for screen
 * readers unless it says otherwise, and within reach of the keyboard.
 */
export function PressTarget({
  children,
  style,
  disabled = false,
  locked = false,
  busy = false,
  selected,
  checked,
  expanded,
  value,
  accessible,
  accessibilityRole = 'button',
  accessibilityLabel: label,
  onPress,
  ...rest
}: PressTargetProps) {
  const theme = useXeltoTheme();
  const reduced = useReducedMotion();
  const inactive = disabled || busy;
  const off = useDisabledTarget(rest.ref, inactive, locked);
  const owner = useContext(ControlsOf);
  const shown = textOf(value);
  const valueId = useId();
  const resolve = <Value,>(value: ByState<Value>, pressed: boolean): Value =>
    typeof value === 'function'
      ? (value as (state: PressState) => Value)({
          pressed,
          motion: pressed && !reduced ? pressMotion : undefined,
        })
      : value;
  return (
    <Pressable
      {...rest}
      {...spaceKey(accessibilityRole, inactive, onPress)}
      {...(shown && valueProps(shown, valueId))}
      // iPhones hide what is in a hidden element, but not the element.
      accessible={rest['aria-hidden'] ? false : accessible}
      accessibilityRole={accessibilityRole}
      accessibilityLabel={label && owner ? `${label}, ${owner}` : label}
      aria-busy={busy || rest['aria-busy']}
      {...chosen(accessibilityRole, selected)}
      aria-checked={checked}
      aria-expanded={expanded}
      onPress={onPress}
      {...off}
      style={({ pressed }) => [
        styles.target,
        inactive && styles.inactive,
        outlines[theme.name],
        resolve(style, pressed),
      ]}
    >
      {({ pressed }) => (
        <>
          {resolve(children, pressed)}
          {Platform.OS === 'web' && shown && (
            <View id={valueId} aria-label={shown} style={styles.unseen} />
          )}
        </>
      )}
    </Pressable>
  );
}

/** Browsers know values of sliders and the like only; buttons are described by an element. */
const valueProps = (text: string, id: string) =>
  Platform.OS === 'web' ? { 'aria-describedby': id } : { accessibilityValue: { text } };

/** For browsers a chosen button is pressed; only tabs, options and the like are selected. */
const chosen = (role: string, selected: boolean | undefined) =>
  Platform.OS === 'web' && role === 'button'
    ? { 'aria-pressed': selected }
    : { 'aria-selected': selected };

/** Browsers let the space bar press buttons only; tabs, switches and boxes take it as well. */
function spaceKey(
  role: string,
  inactive: boolean,
  onPress: PressableProps['onPress'],
): Pick<PressableProps, 'onKeyDown'> {
  if (Platform.OS !== 'web' || role === 'button' || role === 'link') return {};
  return {
    onKeyDown(event) {
      if (event.nativeEvent.key !== ' ' || inactive) return;
      event.preventDefault();
      onPress?.(event as never);
    },
  };
}

const outlines = StyleSheet.create({
  light: { outlineColor: xeltoThemes.light.accentText },
  dark: { outlineColor: xeltoThemes.dark.accentText },
});

const styles = StyleSheet.create({
  unseen: { display: 'none' },
  inactive: { cursor: 'auto' },
  target: {
    minWidth: dsControlMetrics.minTouchTarget,
    minHeight: dsControlMetrics.minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
    // A quick second press would mark the label as if to copy it.
    userSelect: 'none',
    // Shapes the outline of the focus; a control with another shape brings its own.
    borderRadius: dsRadii.r3,
    outlineOffset: 2,
  },
});
