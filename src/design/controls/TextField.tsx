/*
 * Puts a complete text field together from the shared frame, well and slots, and adds what changes
 * while it is in use: focus and whether a password can be read. Direction, disabled flag and
 * measures are settled first, and frame, input and end element are all drawn from those same
 * values. The text itself isn't stored here; value and change handler pass through to the input
 * with the remaining props. Sides are worked out as before and after the text, and turned into
 * left and right only when styles are set.
 */
import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { PressTarget } from '../motion/PressTarget';
import { DataText } from '../text/DataText';
import { DataTextInput, type DataTextInputProps, takesNumbers } from '../text/DataTextInput';
import { dsControlMetrics } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { neuRaisedSmShadow } from '../theme/shadow';
import { type ThemeName, xeltoRadii } from '../theme/tokens';
import {
  FieldFrame,
  type FieldProps,
  FieldSlot,
  fieldTextDirection,
  fieldWell,
} from './FieldFrame';
import { fieldSizes } from './fieldMetrics';
import { PasswordVisibilityIcon } from './PasswordVisibilityIcon';

export interface TextFieldProps extends FieldProps, Omit<DataTextInputProps, 'style' | 'children'> {
  trailing?: ReactNode;
  /** A unit or another short text at the end of the well; it takes the place of `trailing`. */
  chip?: string;
  onChipPress?: () => void;
  password?: boolean;
  inputWrapperStyle?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
  theme?: ThemeName;
}

/**
 * The measures in which the kits differ; the gap is a function because the padding it starts from
 * depends on the field's size.
 */
interface TextFieldLook {
  captionSpacing: number;
  /** Between the text and what stands beside it, by the field's own padding. */
  slotGap: (padding: number) => number;
}

/** The text field behind both kits, which differ in their measures only. */
export function TextField({
  look,
  label,
  required,
  help,
  size = 'md',
  state = 'default',
  leading,
  trailing,
  chip,
  onChipPress,
  password = false,
  rtl: ownRtl,
  editable = true,
  theme: themeName,
  containerStyle,
  wellStyle,
  inputWrapperStyle,
  inputStyle,
  onFocus,
  onBlur,
  ...input
}: TextFieldProps & { look: TextFieldLook }) {
  const theme = useXeltoTheme(themeName);
  const { isRtl } = useLocale();
  // Focus drives the boundary of the well and the colour of the eye. A password starts out hidden.
  const [focused, setFocused] = useState(false);
  const [visible, setVisible] = useState(false);
  // With `??` an explicit `false` counts: it keeps the field left-to-right in a right-to-left
  // language.
  const rtl = ownRtl ?? isRtl;
  // Either way of switching the field off leads to the same result: dimmed, not editable, and with
  // its password button or chip disabled.
  const disabled = state === 'disabled' || !editable;
  const { px, py, fs } = fieldSizes[size];
  const slotGap = look.slotGap(px);
  // Padding in reading order: the full padding where the text meets the edge of the well, the
  // smaller or larger gap of the look where something stands beside it. If px were 14 and the gap
  // 4, a field with only a leading icon has 4 before and 14 after; in a right-to-left field that
  // means 14 on the left and 4 on the right.
  const before = leading ? slotGap : px;
  const after = chip || password || trailing ? slotGap : px;
  const endSide = rtl ? 'left' : 'right';

  // One element at most stands at the end: the chip goes before the eye, and the eye before
  // `trailing`. A password field with a chip therefore has no eye, and its text stays hidden.
  const end = () => {
    if (chip) {
      return (
        <Chip text={chip} rtl={rtl} disabled={disabled} onPress={onChipPress} theme={themeName} />
      );
    }
    if (password) {
      return (
        <PressTarget
          accessibilityLabel={t(visible ? 'dsControls.hidePassword' : 'dsControls.showPassword')}
          disabled={disabled}
          hitSlop={8}
          onPress={() => setVisible(!visible)}
          style={({ pressed }) => pressed && styles.pressed}
        >
          <FieldSlot side={endSide}>
            <PasswordVisibilityIcon
              visible={visible}
              color={focused ? theme.text : theme.textSubtle}
            />
          </FieldSlot>
        </PressTarget>
      );
    }
    return trailing && <FieldSlot side={endSide}>{trailing}</FieldSlot>;
  };

  // The order of the props on the input is deliberate in effect: the caller may replace the
  // accessibility label and the placeholder colour, which stand before the spread, but not
  // `editable` or a password's `secureTextEntry`, which come after it. In the styles, `inputStyle`
  // comes last and wins.
  return (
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
      captionSpacing={look.captionSpacing}
    >
      <View style={[fieldWell({ theme, size, state, rtl, focused }), wellStyle]}>
        {leading && <FieldSlot side={rtl ? 'right' : 'left'}>{leading}</FieldSlot>}
        <View style={[styles.inputWrapper, inputWrapperStyle]}>
          <DataTextInput
            accessibilityLabel={label}
            placeholderTextColor={theme.textSubtle}
            {...input}
            {...(password && { secureTextEntry: !visible })}
            aria-disabled={disabled}
            editable={!disabled}
            onFocus={(event) => {
              // The caller's handler was taken out of the remaining props, so it has to be called
              // here; otherwise it would never hear of the focus.
              setFocused(true);
              onFocus?.(event);
            }}
            onBlur={(event) => {
              setFocused(false);
              onBlur?.(event);
            }}
            style={[
              styles.input,
              fieldTextDirection(rtl),
              takesNumbers(input) && styles.leftToRight,
              {
                color: theme.text,
                fontFamily: theme.fontRegular,
                fontSize: fs,
                paddingVertical: py,
                paddingLeft: rtl ? after : before,
                paddingRight: rtl ? before : after,
              },
              input.multiline && styles.multiline,
              inputStyle,
            ]}
          />
        </View>
        {end()}
      </View>
    </FieldFrame>
  );
}

interface ChipProps {
  text: string;
  rtl: boolean;
  disabled: boolean;
  onPress?: () => void;
  theme?: ThemeName;
}

/**
 * Takes the theme by name and looks it up itself, so that a field with its own theme has a chip to
 * match. Capitals and wide letter spacing are left out for right-to-left text, since spacing would
 * pull joined letters apart.
 */
function Chip({ text, rtl, disabled, onPress, theme: themeName }: ChipProps) {
  const theme = useXeltoTheme(themeName);
  const pill = (
    <View
      style={[
        styles.chip,
        { backgroundColor: theme.surface },
        theme.name === 'light' && neuRaisedSmShadow(),
      ]}
    >
      <DataText
        style={[
          styles.chipText,
          { color: theme.textSubtle, fontFamily: theme.fontBold },
          !rtl && styles.chipLatin,
        ]}
      >
        {text}
      </DataText>
    </View>
  );
  // The margin lies on the outer side, towards the edge of the well. Together with the maximum
  // width of 45% in `chipPlace`, it leaves a long chip text from crowding out the input.
  const place = [styles.chipPlace, rtl ? { marginLeft: 10 } : { marginRight: 10 }];
  // Without a handler the chip is a plain view, so it isn't offered as a button that does nothing.
  if (!onPress) return <View style={place}>{pill}</View>;
  return (
    <PressTarget
      accessibilityLabel={text}
      disabled={disabled}
      onPress={() => onPress()}
      style={place}
    >
      {pill}
    </PressTarget>
  );
}

/**
 * `leftToRight` changes the writing direction but not the alignment: numbers in a right-to-left
 * field read from left to right and still stand at the right edge.
 */
const styles = StyleSheet.create({
  inputWrapper: { flex: 1, minWidth: 0, justifyContent: 'center' },
  input: {
    width: '100%',
    minWidth: 0,
    minHeight: dsControlMetrics.minTouchTarget,
    letterSpacing: -0.075,
    textAlignVertical: 'center',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  leftToRight: { writingDirection: 'ltr' },
  multiline: { minHeight: 88, textAlignVertical: 'top' },
  pressed: { opacity: 0.6 },
  chipPlace: { flexShrink: 1, maxWidth: '45%' },
  chip: { paddingHorizontal: 10, paddingVertical: 6, borderRadius: xeltoRadii.pill },
  chipText: { fontSize: 10, fontWeight: '700' },
  chipLatin: { letterSpacing: 1.4, textTransform: 'uppercase' },
});
