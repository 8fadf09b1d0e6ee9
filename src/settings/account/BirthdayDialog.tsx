/*
 * Lets a birthday be picked with Jalali wheels in a modal and hands it over only on confirmation.
 * The wheels speak in date keys and the rest in server days, so a value is converted on its way in
 * and out. Each turn is kept as local state, from which the head and the wheels are drawn again.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { DataText } from '#/design/text/DataText';
import { filledAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import {
  dateKeyOfDay,
  dayOfDateKey,
  daysBetween,
  jalaliOfDay,
  type ServerDay,
} from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { birthdayText, otherCalendarText } from './birthdayText';
import { JalaliDrumPicker } from './JalaliDrumPicker';

interface BirthdayDialogProps {
  visible: boolean;
  /** The day that is known, if any. */
  birthday: ServerDay;
  /**
   * Gets a day that came from a turned wheel and is not later than today. The dialog does not
   * close itself afterwards; the caller has to set visible to false.
   */
  onConfirm: (birthday: ServerDay) => void;
  onClose: () => void;
}

/** Nobody who trains was born earlier, unless the server says so. */
const FIRST_YEAR = 1300;

/**
 * The drum is mounted only while the dialog is visible. This is what forgets a turn that was not
 * confirmed: the next opening starts from the birthday again.
 */
export const BirthdayDialog = (props: BirthdayDialogProps) => (
  <ModalBase
    visible={props.visible}
    onRequestClose={props.onClose}
    accessibilityLabel={t('native.nec1ab14da9e6')}
    style={styles.box}
  >
    {props.visible && <Drum {...props} />}
  </ModalBase>
);

function Drum({ birthday, onConfirm, onClose }: BirthdayDialogProps) {
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  const today = useToday();
  /** Nothing until a wheel has moved. */
  const [turned, setTurned] = useState<ServerDay>();
  // Without a birthday the wheels start at today. That is only a starting place, since the confirm
  // button needs a turned day, and so merely opening the dialog cannot make today a birthday.
  const shown = turned ?? (birthday || today);
  const { foreground, colors } = filledAction(theme, 'primary');
  // Widens the wheels for an older birthday: a known year of 1290 makes them start at 1290, while
  // 1324, or no birthday at all, leaves the start at 1300.
  const known = jalaliOfDay(birthday)?.year ?? FIRST_YEAR;
  const turn = (value: string) => {
    const day = dayOfDateKey(value);
    // The wheels are limited by year only, so a later month of the current year can still be
    // turned to. Such a day gives a negative distance and is replaced by today; today itself gives
    // 0 and is kept.
    setTurned(daysBetween(day, today) < 0 ? today : day);
  };
  const other = otherCalendarText(shown, locale);

  return (
    <View style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <View style={[styles.head, { backgroundColor: colors[0] }]}>
        <DataText calendar style={[styles.year, { color: foreground }]}>
          {jalaliOfDay(shown)?.year}
        </DataText>
        <DataText
          calendar
          live="changes"
          style={[styles.day, { color: foreground, fontFamily: theme.fontBold }]}
        >
          {birthdayText(shown, locale)}
        </DataText>
        {other && (
          <DataText calendar style={[styles.year, { color: foreground }]}>
            {other}
          </DataText>
        )}
      </View>
      <JalaliDrumPicker
        value={dateKeyOfDay(shown)}
        onChange={turn}
        minYear={Math.min(known, FIRST_YEAR)}
        maxYear={jalaliOfDay(today)?.year}
      />
      <Row style={styles.buttons}>
        <DSButton
          label={t('native.nd7178aa4891c')}
          disabled={!turned}
          onPress={() => turned && onConfirm(turned)}
          style={styles.button}
        />
        <DSButton
          variant="neutral"
          label={t('native.nfa7af603d430')}
          onPress={onClose}
          style={styles.button}
        />
      </Row>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { width: '85%', maxWidth: 420 },
  card: { borderRadius: 24, overflow: 'hidden' },
  head: { gap: 2, paddingHorizontal: 20, paddingVertical: 14 },
  year: { fontSize: 14, lineHeight: 22 },
  day: { fontSize: 22, lineHeight: 34 },
  buttons: { gap: 12, padding: 16 },
  button: { flex: 1 },
});
