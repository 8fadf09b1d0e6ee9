import { useEffect, useEffectEvent, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { DataTextInput } from '#/design/text/DataTextInput';
import { Icon } from '#/design/text/Icon';
import { dsColors } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { leftToRight } from '#/workout-model/digits';
import { roundTo } from '#/workout-model/numbers';
import {
  nudgeIntensityInput,
  type PowerInput,
  type PowerUnit,
  parseIntensityInput,
  powerInputLimit,
  resolvePowerInput,
  wattsOf,
} from '../powerInput';

interface PowerIntensityInputsProps {
  /** In percent of the FTP. */
  minValue: number;
  maxValue: number;
  /** Watts; 0 where the athlete has none. */
  ftp: number;
  /** What is typed; another one takes new fields. */
  unit: PowerUnit;
  /** One value in place of a range. */
  single?: boolean;
  onChange: (target: { minValue: number; maxValue: number }) => void;
  onValidityChange: (valid: boolean) => void;
  /** The keyboard's way to say that all is entered. */
  onSubmit?: () => void;
}

type Word = KeyBelow<'workoutBuilder.intensityInputs'>;

const text = (key: Word, params?: object) =>
  t(`workoutBuilder.intensityInputs.${key}`, params as Record<string, unknown>);

const errorText = (input: PowerInput): string | undefined =>
  input.valid
    ? undefined
    : text(input.error, input.error === 'outOfBounds' ? { max: Math.round(input.limit) } : {});

/** A power target, typed in percent of the FTP or in watts. */
export function PowerIntensityInputs({
  minValue,
  maxValue,
  ftp,
  unit,
  single = false,
  onChange,
  onValidityChange,
  onSubmit,
}: PowerIntensityInputsProps) {
  const [texts, setTexts] = useState(() => {
    const shown = (value: number) =>
      String(unit === 'watts' ? Math.round(wattsOf(value, ftp)) : roundTo(value, 6));
    return { min: shown(minValue), max: shown(maxValue) };
  });
  const resolve = (typed: typeof texts) =>
    resolvePowerInput(typed.min, typed.max, unit, ftp, single);
  const input = resolve(texts);
  const tell = useEffectEvent(onValidityChange);
  useEffect(() => tell(input.valid), [input.valid]);
  useEffect(() => () => tell(true), []);

  const change = (typed: Partial<typeof texts>) => {
    const next = { ...texts, ...typed };
    setTexts(next);
    const resolved = resolve(next);
    if (resolved.valid) onChange({ minValue: resolved.minValue, maxValue: resolved.maxValue });
  };
  const error = errorText(input);
  const field = (name: keyof typeof texts, label: Word) => (
    <PowerField
      first={name === 'min'}
      label={text(label)}
      value={texts[name]}
      unit={unit}
      ftp={ftp}
      wrong={!input.valid}
      onChange={(typed) => change({ [name]: typed })}
      onSubmit={onSubmit}
    />
  );
  return (
    <View style={styles.column}>
      {field('min', single ? 'target' : 'min')}
      {!single && field('max', 'max')}
      {error && (
        <DataText accessibilityRole="alert" kind="small" tone="error">
          {error}
        </DataText>
      )}
    </View>
  );
}

interface PowerFieldProps {
  first: boolean;
  label: string;
  value: string;
  unit: PowerUnit;
  ftp: number;
  wrong: boolean;
  onChange: (text: string) => void;
  onSubmit?: () => void;
}

/** The same power in the other unit. */
function equivalent(text: string, unit: PowerUnit, ftp: number): string {
  const value = parseIntensityInput(text);
  if (value === null || ftp <= 0) return MISSING;
  return unit === 'watts'
    ? `${roundTo((value * 100) / ftp, 2)} % FTP`
    : `${Math.round(wattsOf(value, ftp))} W`;
}

function PowerField({
  first,
  label,
  value,
  unit,
  ftp,
  wrong,
  onChange,
  onSubmit,
}: PowerFieldProps) {
  const theme = useXeltoTheme();
  const [focused, setFocused] = useState(false);
  const unitLabel = unit === 'watts' ? 'W' : '% FTP';
  const limit = powerInputLimit(unit, ftp);
  const number = parseIntensityInput(value);
  const border = focused ? theme.accentText : theme.hairline;
  const button = (name: 'decrease' | 'increase', icon: 'ion/remove' | 'ion/add', step: number) => (
    <DSIconButton
      accessibilityLabel={text(name, { field: label })}
      icon={<Icon name={icon} size={20} color={theme.text} />}
      disabled={number !== null && (step < 0 ? number <= 0 : number >= limit)}
      onPress={() => onChange(nudgeIntensityInput(value, step, limit))}
    />
  );
  return (
    <View style={styles.field}>
      <Row style={styles.head}>
        <DataText style={{ color: theme.text, fontFamily: theme.fontBold }}>{label}</DataText>
        <DataText style={{ color: theme.textSubtle }}>{unitLabel}</DataText>
      </Row>
      <View style={styles.controls}>
        {button('decrease', 'ion/remove', -1)}
        <DataTextInput
          accessibilityLabel={`${label} (${unitLabel})`}
          keyboardType="decimal-pad"
          // On phones the keyboard would cover the rest.
          autoFocus={first && Platform.OS === 'web'}
          selectTextOnFocus
          value={value}
          onChangeText={onChange}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          onSubmitEditing={onSubmit}
          style={[
            styles.input,
            {
              color: theme.text,
              backgroundColor: theme.surfaceSunken,
              borderColor: wrong ? dsColors.ember500 : border,
              fontFamily: theme.fontBold,
            },
          ]}
        />
        {button('increase', 'ion/add', 1)}
      </View>
      <DataText kind="smallTight" tone="subtle" style={styles.equivalent}>
        {leftToRight(equivalent(value, unit, ftp))}
      </DataText>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 14 },
  field: { gap: 4 },
  head: { justifyContent: 'space-between' },
  controls: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  input: {
    flex: 1,
    minWidth: 0,
    height: 48,
    borderWidth: 1.5,
    borderRadius: 12,
    fontSize: 18,
    textAlign: 'center',
  },
  equivalent: { textAlign: 'center' },
});
