import SystemPicker, { DateTimePickerAndroid } from '@react-native-community/datetimepicker';
import { useState } from 'react';
import { Platform } from 'react-native';

/** A time of day such as "07:05". */
const timeText = (time: Date): string => time.toTimeString().slice(0, 5);

/** Opens the system's own clock, which starts at the present time; nothing where it has none. */
export const openClock =
  Platform.OS === 'android'
    ? (onPick: (time: string) => void): void =>
        DateTimePickerAndroid.open({
          mode: 'time',
          display: 'clock',
          is24Hour: true,
          value: new Date(),
          onValueChange: (_, time) => onPick(timeText(time)),
        })
    : undefined;

export interface TimePickerProps {
  label: string;
  dark: boolean;
  /** Browsers only; phones have a look of their own. */
  fontFamily?: string;
  /** Gets nothing while no whole time is chosen. */
  onChange: (time: string | undefined) => void;
}

/** Stands in a dialog of the app where the system has none; starts at the present time. */
export function TimePicker({ label, dark, onChange }: TimePickerProps) {
  const [value, setValue] = useState(() => new Date());
  return (
    <SystemPicker
      mode="time"
      display="spinner"
      value={value}
      themeVariant={dark ? 'dark' : 'light'}
      accessibilityLabel={label}
      onValueChange={(_, time) => {
        setValue(time);
        onChange(timeText(time));
      }}
    />
  );
}
