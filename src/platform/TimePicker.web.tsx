import type { openClock as openSystemClock, TimePickerProps } from './TimePicker';

const timeText = (time: Date): string => time.toTimeString().slice(0, 5);

export const openClock: typeof openSystemClock = undefined;

export function TimePicker({ label, dark, fontFamily, onChange }: TimePickerProps) {
  return (
    <input
      type="time"
      aria-label={label}
      defaultValue={timeText(new Date())}
      onChange={({ target }) => onChange(target.value || undefined)}
      style={{
        alignSelf: 'center',
        padding: 12,
        border: 0,
        borderRadius: 12,
        fontFamily,
        fontSize: 28,
        colorScheme: dark ? 'dark' : 'light',
      }}
    />
  );
}
