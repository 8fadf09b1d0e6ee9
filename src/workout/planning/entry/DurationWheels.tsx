/*
 * Shows a duration as a clock reading above three wheels for hours, minutes and seconds. The total
 * in seconds, owned by the caller, is the only stored duration; each wheel's place is worked out
 * from it. A turned wheel adds its difference to the latest total, leaving the other two parts
 * alone.
 */
import { type Dispatch, type SetStateAction, useState } from 'react';
import { StyleSheet } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { type ClockPart, ClockWheels } from './ClockWheels';

/**
 * The hour wheel ends here unless the duration is longer when the wheels first appear.
 */
const DAY_HOURS = 24;

/**
 * 3725 seconds split into 1 hour, 2 minutes and 5 seconds.
 */
const units = {
  hours: { seconds: 3600, of: (total: number) => Math.floor(total / 3600) },
  minutes: { seconds: 60, of: (total: number) => Math.floor(total / 60) % 60 },
  seconds: { seconds: 1, of: (total: number) => total % 60 },
};

interface DurationWheelsProps {
  /** Whole seconds. */
  total: number;
  setTotal: Dispatch<SetStateAction<number>>;
}

/** A duration to the second, and the wheels that change it. */
export function DurationWheels({ total, setTotal }: DurationWheelsProps) {
  const theme = useXeltoTheme();
  // Whoever turns back from a long duration still finds it on the wheel.
  const [mostHours] = useState(Math.max(DAY_HOURS, units.hours.of(total)));
  // Turning the minutes from 2 to 10 at 3725 adds 8 * 60 and gives 4205.
  const part = (unit: keyof typeof units, last: number): ClockPart => ({
    caption: t(`durationPicker.${unit}`),
    value: units[unit].of(total),
    last,
    // Two wheels may turn at once.
    onChange: (at) => setTotal((now) => now + (at - units[unit].of(now)) * units[unit].seconds),
  });
  return (
    <>
      <DataText
        live="changes"
        maxFontSizeMultiplier={1.4}
        style={[styles.total, { color: theme.text }]}
      >
        {SecToHMS(total)}
      </DataText>
      <ClockWheels
        fontSize={28}
        parts={[part('hours', mostHours), part('minutes', 59), part('seconds', 59)]}
      />
    </>
  );
}

const styles = StyleSheet.create({
  total: {
    fontFamily: xeltoFonts.numberBold,
    fontSize: 40,
    lineHeight: 52,
    fontVariant: ['tabular-nums'],
    textAlign: 'center',
  },
});
