/*
 * Draws a single rounded row of text input, completeness mark and optional icon. The value belongs
 * to the caller: typing is reported through the callback, and the row shows whatever text comes
 * back as a prop. The mark is worked out from the value and its maximum length on each render, so
 * there is no state to keep in step. Measures are taken from the window and follow it when it is
 * resized or turned.
 */
import type { Ref } from 'react';
import {
  type StyleProp,
  StyleSheet,
  type TextInputInstance,
  type TextInputProps,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
import { DataTextInput } from '../text/DataTextInput';
import { ResFont } from '../text/digits';
import { Icon, type IconName } from '../text/Icon';
import { colors, font } from '../theme/legacy';
import { useXeltoTheme } from '../theme/provider';

interface InputProps
  extends Pick<
    TextInputProps,
    | 'value'
    | 'placeholder'
    | 'keyboardType'
    | 'maxLength'
    | 'editable'
    | 'multiline'
    | 'accessibilityLabel'
  > {
  /**
   * Not taken out by name below, so it travels with the remaining props to the text input.
   */
  ref?: Ref<TextInputInstance>;
  placeholderColor?: string;
  /**
   * Gets the text itself, not an event, since it is wired to `onChangeText`.
   */
  onChange?: (text: string) => void;
  onBlur?: () => void;
  password?: boolean;
  iconName?: IconName;
  iconColor?: string;
  /**
   * Also laid over the completeness mark, after that mark's own margin, so a margin set here
   * replaces it.
   */
  iconStyle?: StyleProp<TextStyle>;
  /** Makes the icon a button. */
  onPress?: () => void;
  /** What the button does. */
  iconLabel?: string;
  style?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
}

/** The rounded field of comments and names, with a mark that says when its text is complete. */
export function Input({
  value = '',
  placeholder,
  accessibilityLabel = placeholder,
  placeholderColor,
  onChange,
  onBlur,
  maxLength,
  password,
  iconName,
  iconColor,
  iconStyle,
  onPress,
  iconLabel = accessibilityLabel,
  style,
  inputStyle,
  ...input
}: InputProps) {
  const theme = useXeltoTheme();
  // The input's height and side padding are shares of these: a window 400 wide and 800 high gives
  // a padding of 20 and a height of 52. At 700 high the share is 45.5, and the minimum height of
  // 48 takes over.
  const { width, height } = useWindowDimensions();
  // Complete means exactly full: with a maximum of 10, a text of 5 characters gets the cross and
  // one of 10 the check. Without a maximum, `Number(undefined)` is NaN, which equals nothing, and
  // the mark isn't drawn at all. An empty text shows no mark either.
  const complete = value.length === Number(maxLength);
  const icon = iconName && (
    <Icon
      name={iconName}
      size={ResFont(3.5)}
      color={iconColor ?? theme.textSubtle}
      style={iconStyle}
    />
  );
  return (
    <Row
      style={[
        styles.container,
        theme.name === 'dark'
          ? { backgroundColor: theme.insetGlass, borderWidth: 1, borderColor: theme.hairline }
          : { backgroundColor: colors.textInputGray },
        style,
      ]}
    >
      <DataTextInput
        {...input}
        accessibilityLabel={accessibilityLabel}
        placeholder={placeholder}
        placeholderTextColor={placeholderColor ?? theme.textSubtle}
        maxLength={maxLength}
        secureTextEntry={password}
        value={value}
        onChangeText={onChange}
        onBlur={() => onBlur?.()}
        style={[
          font.font,
          styles.input,
          {
            height: height * 0.065,
            paddingHorizontal: width * 0.05,
            fontSize: ResFont(2.2),
            color: theme.text,
          },
          input.multiline && styles.lines,
          inputStyle,
        ]}
      />
      {maxLength !== undefined && value !== '' && (
        <Icon
          name={complete ? 'ion/checkmark-circle' : 'ion/close-circle'}
          size={ResFont(3.5)}
          color={complete ? colors.greenCheck : colors.redError}
          style={[{ marginHorizontal: width * 0.03 }, iconStyle]}
        />
      )}
      {icon && onPress ? (
        <PressTarget accessibilityLabel={iconLabel} onPress={() => onPress()}>
          {icon}
        </PressTarget>
      ) : (
        icon && <View style={styles.icon}>{icon}</View>
      )}
    </Row>
  );
}

/**
 * `lines` must come after the measured height in the style array, because its `height: 'auto'` is
 * what lets a multiline input grow from 96.
 */
const styles = StyleSheet.create({
  container: { borderRadius: 10 },
  icon: { paddingHorizontal: 12 },
  input: { flex: 1, minWidth: 0, minHeight: 48, paddingVertical: 0, borderRadius: 10 },
  lines: { height: 'auto', minHeight: 96, paddingVertical: 14, textAlignVertical: 'top' },
});
