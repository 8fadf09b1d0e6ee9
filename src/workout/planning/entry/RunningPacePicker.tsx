import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { t } from '#/locale/translate';
import { ClockWheels } from './ClockWheels';

/** 60:59, which is all that the wheels hold. */
export const SLOWEST_PACE = 3659;

interface RunningPacePickerProps {
  /** Seconds a kilometre, from 1 to the slowest pace. */
  value: number;
  onChange: (value: number) => void;
  disabled?: boolean;
}

/** Nobody runs a kilometre in no time: the wheels turn back from 00:00. */
export function RunningPacePicker({ value, onChange, disabled }: RunningPacePickerProps) {
  // Two wheels may turn at once, before the new value is back.
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  const choose = (pace: number) => {
    if (pace <= 0) return;
    latest.current = pace;
    onChange(pace);
  };
  return (
    <View style={styles.picker}>
      <DataText kind="mediumTight" tone="muted">
        {t('pacePicker.title')}
      </DataText>
      <ClockWheels
        disabled={disabled}
        fontSize={24}
        width={100}
        parts={[
          {
            caption: t('durationPicker.minutes'),
            label: t('pacePicker.minutes'),
            value: Math.floor(value / 60),
            last: 60,
            onChange: (at) => choose(at * 60 + (latest.current % 60)),
          },
          {
            caption: t('durationPicker.seconds'),
            label: t('pacePicker.seconds'),
            value: value % 60,
            last: 59,
            onChange: (at) => choose(latest.current - (latest.current % 60) + at),
          },
        ]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  picker: { gap: 10 },
});
