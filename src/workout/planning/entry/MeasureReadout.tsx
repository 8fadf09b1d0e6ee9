/*
 * Shows a measure as a large button that turns into a text field when pressed, or opens the
 * caller's own editor instead. While someone types, each readable number goes to onChange; leaving
 * the field sends one onCommit and brings the button back. The field remembers the value it opened
 * with, since the caller's value may change with every key. After a submit, focus returns to the
 * button.
 */
import { useRef, useState } from 'react';
import { StyleSheet, type TextStyle, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { DataTextInput } from '#/design/text/DataTextInput';
import { useXeltoTheme } from '#/design/theme/provider';
import { numberFontFamily } from '#/design/theme/tokens';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { roundTo } from '#/workout-model/numbers';
import { parseMeasure } from './measures';

interface MeasureReadoutProps {
  value: number;
  unit: string;
  label: string;
  /** Fraction digits. */
  precision?: number;
  compact?: boolean;
  disabled?: boolean;
  /** Hears of every number while it is typed: a save doesn't wait until the field is left. */
  onChange?: (value: number) => void;
  /**
   * Called once when the field is left, even if nothing was changed.
   */
  onCommit: (value: number) => void;
  /** Opens something else in place of the field. */
  onEdit?: () => void;
  /**
   * Replaces the digits on the button only; the field starts from the value itself.
   */
  formattedValue?: string;
}

/** A measure in large digits; a press lets it be typed. */
export function MeasureReadout({
  value,
  unit,
  label,
  precision = 0,
  compact = false,
  disabled = false,
  onChange,
  onCommit,
  onEdit,
  formattedValue,
}: MeasureReadoutProps) {
  const theme = useXeltoTheme();
  const [typing, setTyping] = useState(false);
  // Carries the way the field was left over to the button that mounts next. A ref is enough, as
  // nothing drawn depends on it.
  const submitted = useRef(false);
  const digits: TextStyle = {
    color: theme.text,
    fontFamily: numberFontFamily(theme.fontBold),
    fontSize: compact ? 30 : 40,
    fontVariant: ['tabular-nums'],
  };
  if (typing) {
    return (
      <TypedMeasure
        value={value}
        label={label}
        precision={precision}
        disabled={disabled}
        onChange={onChange}
        onCommit={onCommit}
        style={[digits, { borderBottomColor: theme.accentText }]}
        onLeave={(bySubmit) => {
          // Recorded before the switch, so it is there when the button mounts.
          submitted.current = bySubmit;
          setTyping(false);
        }}
      />
    );
  }
  const shown = formattedValue ?? formatMeasure(value, precision);
  return (
    <PressTarget
      // Whoever types goes on by keyboard.
      ref={(button) => {
        // The ref callback can run again on later renders, so the flag is cleared after use;
        // otherwise the button would keep pulling focus to itself. Leaving by blur doesn't set it,
        // and focus stays where the user moved it.
        if (submitted.current) button?.focus();
        submitted.current = false;
      }}
      accessibilityLabel={t('measurePicker.edit', { label })}
      value={`${shown} ${unit}`}
      disabled={disabled}
      onPress={() => (onEdit ? onEdit() : setTyping(true))}
      style={({ pressed }) => [styles.readout, pressed && styles.pressed]}
    >
      <View style={styles.measure}>
        <DataText maxFontSizeMultiplier={1.4} style={digits}>
          {shown}
        </DataText>
        {unit !== '' && (
          <DataText style={[styles.unit, { color: theme.textSubtle }]}>{unit}</DataText>
        )}
      </View>
    </PressTarget>
  );
}

interface TypedMeasureProps
  extends Required<Pick<MeasureReadoutProps, 'value' | 'label' | 'precision' | 'disabled'>>,
    Pick<MeasureReadoutProps, 'onChange' | 'onCommit'> {
  style: TextStyle[];
  onLeave: (bySubmit: boolean) => void;
}

function TypedMeasure({
  value,
  label,
  precision,
  disabled,
  onChange,
  onCommit,
  style,
  onLeave,
}: TypedMeasureProps) {
  // The value at opening, not the current one: typing 15 and then something unreadable goes back
  // to the original instead of the 15.
  const [before] = useState(value);
  // Untouched text stands for the unrounded value. 12.34567 at three digits appears as 12.346, yet
  // leaving it alone commits 12.34567.
  const [shown] = useState(() => String(roundTo(value, precision)));
  const [text, setText] = useState(shown);
  // Submitting also takes focus away, so a blur may follow; this keeps the second call from
  // committing again.
  const left = useRef(false);
  /** What can't be read leaves the measure as it was. */
  const read = (typed: string) =>
    typed === shown ? before : (parseMeasure(typed, precision === 0) ?? before);
  const leave = (bySubmit: boolean) => {
    if (left.current) return;
    left.current = true;
    // Committed first, because onLeave takes this field off the screen.
    onCommit(read(text));
    onLeave(bySubmit);
  };
  return (
    <DataTextInput
      autoFocus
      selectTextOnFocus
      accessibilityLabel={label}
      keyboardType={precision > 0 ? 'decimal-pad' : 'number-pad'}
      editable={!disabled}
      value={text}
      onChangeText={(typed) => {
        // The field keeps the text exactly as typed while the caller hears the number in it: "12."
        // stays visible and is read as "12".
        setText(typed);
        // A decimal point may be all that was typed until now.
        onChange?.(read(typed.replace(/[.,٫]$/, '')));
      }}
      onBlur={() => leave(false)}
      onSubmitEditing={() => leave(true)}
      style={[styles.field, style]}
    />
  );
}

const styles = StyleSheet.create({
  readout: { alignSelf: 'center', paddingHorizontal: 8 },
  pressed: { opacity: 0.7 },
  measure: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  unit: { fontSize: 14 },
  field: {
    alignSelf: 'center',
    // Browsers would give it room for twenty of these digits.
    width: 200,
    maxWidth: '100%',
    minHeight: 48,
    padding: 0,
    borderBottomWidth: 2,
    textAlign: 'center',
  },
});
