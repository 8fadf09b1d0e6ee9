/*
 * Draws a form field that looks like a text well but opens a centred panel of radio rows. The
 * parent owns the value: a press on a row reports that row's value through the callback and closes
 * the panel, and the well shows the new label only once the parent passes the value back. The one
 * piece of state kept here is whether the panel is open, and it drives the panel, the focused look
 * of the well and the turning caret together.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { useLocale } from '#/locale/useLocale';
import { buildAppLayout } from '../layout';
import { useNativeDriver } from '../motion/nativeDriver';
import { PressTarget } from '../motion/PressTarget';
import { useReducedMotion } from '../motion/reducedMotion';
import { CentredPanel } from '../sheets/CentredPanel';
import { FormScrollView } from '../surfaces/FormScrollView';
import { DataText } from '../text/DataText';
import { Icon } from '../text/Icon';
import { useXeltoTheme } from '../theme/provider';
import { shadow } from '../theme/shadow';
import { choiceLabel } from './choiceLabel';
import {
  FieldFrame,
  type FieldProps,
  FieldSlot,
  fieldTextDirection,
  fieldWell,
} from './FieldFrame';
import { fieldSizes } from './fieldMetrics';

interface SelectOption<Value> {
  /**
   * Compared with === against the field's value, so an object must be the very same reference to
   * count as chosen.
   */
  value: Value;
  /**
   * Shown in the well, read out for the row and used as the row's React key, so no two options may
   * share a label.
   */
  label: string;
}

interface DSSelectProps<Value> extends FieldProps {
  options: readonly SelectOption<Value>[];
  /**
   * When no option matches, for instance while this is undefined, the well falls back to the
   * placeholder in a subtler colour.
   */
  value?: Value;
  /**
   * Also called when the row already checked is pressed again; closing the panel without a press
   * on a row calls nothing.
   */
  onChange?: (value: Value) => void;
  placeholder?: string;
  /**
   * Either this or a state of 'disabled' is enough to switch the field off.
   */
  disabled?: boolean;
}

const curve = Easing.bezier(0.22, 1, 0.36, 1);

/** A caret that turns over while the list is open. */
function useCaretTurn(open: boolean) {
  const reduced = useReducedMotion();
  // The lazy initialiser makes one animated value for the life of the component; a new one on each
  // render would lose the caret's angle.
  const [turn] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const toValue = open ? 1 : 0;
    // With reduced motion the caret jumps to its end position, and there is no animation to clean
    // up.
    if (reduced) {
      turn.setValue(toValue);
      return undefined;
    }
    const animation = Animated.timing(turn, {
      toValue,
      duration: 200,
      easing: curve,
      useNativeDriver,
    });
    animation.start();
    // If the list closes before the 200 ms are over, the running turn stops here and the next
    // effect animates back from the angle reached so far.
    return () => animation.stop();
  }, [open, reduced, turn]);
  // Halfway, at 0.5, the caret stands at -90deg; fully open it points the other way.
  return turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '-180deg'] });
}

export function DSSelect<Value>({
  options,
  value,
  onChange,
  placeholder = 'Select…',
  disabled: off = false,
  label,
  required,
  help,
  size = 'md',
  state = 'default',
  leading,
  rtl: ownRtl,
  containerStyle,
  wellStyle,
}: DSSelectProps<Value>) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const [open, setOpen] = useState(false);
  const rotate = useCaretTurn(open);
  // The field's own direction wins, even when it is false; only a missing one falls back to the
  // locale.
  const rtl = ownRtl ?? isRtl;
  const disabled = off || state === 'disabled';
  // The first match gives the label, while the rows below test each option for themselves.
  const selected = options.find((option) => option.value === value);
  const shown = selected?.label ?? placeholder;
  const direction = fieldTextDirection(rtl);
  const { px, py, fs } = fieldSizes[size];
  // Padding on the side where reading starts: a leading slot already takes up room there, so 6 is
  // enough, otherwise the padding of the size applies. In a right-to-left field this goes to the
  // right and the caret's room to the left.
  const before = leading ? 6 : px;
  // Shared by a chosen row and by the panel's own request to close, so both end in the same state.
  const close = () => setOpen(false);

  return (
    <>
      <FieldFrame
        label={label}
        required={required}
        help={help}
        size={size}
        state={state}
        containerStyle={containerStyle}
        theme={theme}
        rtl={rtl}
        disabled={disabled}
        captionSpacing={1.2}
      >
        <PressTarget
          {...choiceLabel(label || placeholder, shown)}
          disabled={disabled}
          expanded={open}
          onPress={() => setOpen(true)}
          style={[fieldWell({ theme, size, state, rtl, focused: open }), wellStyle]}
        >
          {leading && <FieldSlot side={rtl ? 'right' : 'left'}>{leading}</FieldSlot>}
          <DataText
            style={[
              styles.value,
              direction,
              {
                color: selected ? theme.text : theme.textSubtle,
                fontFamily: theme.fontRegular,
                fontSize: fs,
                paddingVertical: py,
                paddingLeft: rtl ? CARET_ROOM : before,
                paddingRight: rtl ? before : CARET_ROOM,
              },
            ]}
          >
            {shown}
          </DataText>
          <Animated.View
            aria-hidden
            style={[styles.caret, rtl ? { left: 16 } : { right: 16 }, { transform: [{ rotate }] }]}
          >
            <Icon
              name="ion/caret-down"
              size={12}
              color={open ? theme.accentText : theme.textSubtle}
            />
          </Animated.View>
        </PressTarget>
      </FieldFrame>
      <CentredPanel
        visible={open}
        onRequestClose={close}
        accessibilityLabel={label || placeholder}
        scrimColor="rgba(20,25,35,0.5)"
        style={styles.panel}
      >
        {label && (
          <DataText
            style={[
              styles.title,
              direction,
              { color: theme.textSubtle, fontFamily: theme.fontBold },
              !rtl && styles.latinTitle,
            ]}
          >
            {label}
          </DataText>
        )}
        <FormScrollView accessibilityRole="radiogroup" style={styles.list}>
          {options.map((option, index) => {
            const checked = option.value === value;
            return (
              <View key={option.label}>
                {index > 0 && <View style={[styles.line, { backgroundColor: theme.hairline }]} />}
                <PressTarget
                  accessibilityRole="radio"
                  accessibilityLabel={option.label}
                  checked={checked}
                  onPress={() => {
                    // The parent hears of the choice before the panel is told to close. The
                    // callback is optional, and the panel closes without one too.
                    onChange?.(option.value);
                    close();
                  }}
                  style={({ pressed }) => [
                    styles.option,
                    buildAppLayout(rtl).row,
                    pressed && { backgroundColor: theme.surfaceSunken },
                  ]}
                >
                  <DataText
                    style={[
                      styles.optionText,
                      direction,
                      {
                        color: checked ? theme.accentText : theme.text,
                        fontFamily: checked ? theme.fontBold : theme.fontRegular,
                      },
                    ]}
                  >
                    {option.label}
                  </DataText>
                  {checked && <Icon name="ion/checkmark" size={18} color={theme.accentText} />}
                </PressTarget>
              </View>
            );
          })}
        </FormScrollView>
      </CentredPanel>
    </>
  );
}

/**
 * Keeps long text from running under the caret: 16 from the edge plus 16 of width makes 32, which
 * leaves a gap of 8. It is read only while rendering, so standing below the component does no
 * harm.
 */
const CARET_ROOM = 40;

/**
 * The caret's marginTop of -8 is half its height, which centres it on top: '50%', and it lets
 * presses through to the well. Spacing and capitals for the title are kept apart in latinTitle
 * because letter spacing would pull joined scripts such as Arabic apart. The list may shrink but
 * not grow, so a short one keeps the panel small and a long one scrolls.
 */
const styles = StyleSheet.create({
  value: { flex: 1, minWidth: 0, letterSpacing: -0.075 },
  caret: {
    position: 'absolute',
    top: '50%',
    width: 16,
    height: 16,
    marginTop: -8,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  panel: {
    paddingVertical: 12,
    ...shadow({ color: '#000000', x: 0, y: 12, opacity: 0.35, radius: 24, elevation: 16 }),
  },
  title: { paddingHorizontal: 20, paddingTop: 6, paddingBottom: 10, fontSize: 11 },
  latinTitle: { letterSpacing: 1.2, textTransform: 'uppercase' },
  list: { flexGrow: 0, flexShrink: 1 },
  line: { height: StyleSheet.hairlineWidth, marginHorizontal: 20 },
  option: { alignSelf: 'stretch', gap: 12, paddingHorizontal: 20, paddingVertical: 14 },
  optionText: { flex: 1, fontSize: 15 },
});
