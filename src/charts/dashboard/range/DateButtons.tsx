/*
 * Shows the two ends of a range as buttons and lets the user change them with a date picker. The
 * buttons share one picker, and the state remembers which end it was opened for. A confirmed date
 * goes to the matching callback and the picker closes; the dates themselves belong to the caller.
 * Whether start lies before end isn't checked here.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { formatDateForApi } from '#/charts/render/kit/pickerDates';
import { XeltoNeumorphicDatePicker } from '#/design/calendar/XeltoNeumorphicDatePicker';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';

interface DateButtonsProps {
  /** Dates of the date wheel, such as 1403/01/01. */
  start: string;
  /**
   * In the same form as the start; the buttons convert it for display only.
   */
  end: string;
  onStartChange: (date: string) => void;
  onEndChange: (date: string) => void;
  disabled?: boolean;
}

/** The first and the last day of a range, each with its date wheel. */
export function DateButtons({
  start,
  end,
  onStartChange,
  onEndChange,
  disabled = false,
}: DateButtonsProps) {
  // Undefined means that the picker is closed, so there is no separate flag to keep in step.
  const [picking, setPicking] = useState<'start' | 'end'>();
  const close = () => setPicking(undefined);
  const confirm = (date: string) => {
    // The end still being picked decides where the date goes, and anything but the start counts as
    // the end.
    if (picking === 'start') onStartChange(date);
    else onEndChange(date);
    close();
  };
  // The picker opens on the date of the chosen end and holds the start date while closed.
  // Disabling fades the row and blocks both buttons, but doesn't close a picker that is already
  // open.
  return (
    <Row style={[styles.row, disabled && styles.disabled]}>
      <DateButton
        label={t('native.nd5802ec66f60')}
        date={start}
        disabled={disabled}
        onPress={() => setPicking('start')}
      />
      <DateButton
        label={t('native.nd0cb34430b39')}
        date={end}
        disabled={disabled}
        onPress={() => setPicking('end')}
      />
      <XeltoNeumorphicDatePicker
        visible={picking !== undefined}
        value={picking === 'end' ? end : start}
        onConfirm={confirm}
        onRequestClose={close}
      />
    </Row>
  );
}

interface DateButtonProps {
  label: string;
  date: string;
  disabled: boolean;
  onPress: () => void;
}

function DateButton({ label, date, disabled, onPress }: DateButtonProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  // Label and day in one text, used both on the button and for screen readers, so the two can't
  // differ.
  const shown = [label, compactDayText(formatDateForApi(date))].join(' ');
  return (
    <PressTarget
      accessibilityLabel={shown}
      disabled={disabled}
      onPress={onPress}
      style={[styles.button, { backgroundColor: theme.surfaceSunken, borderColor: theme.hairline }]}
    >
      <ChartText style={[styles.text, { color: theme.text, textAlign }]}>{shown}</ChartText>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  row: { gap: 8 },
  disabled: { opacity: 0.45 },
  button: { flex: 1, paddingHorizontal: 12, borderWidth: 1, borderRadius: 10 },
  text: { alignSelf: 'stretch', fontSize: 12, lineHeight: 20, fontWeight: '700' },
});
