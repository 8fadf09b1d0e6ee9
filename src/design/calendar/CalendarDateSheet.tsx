import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { DSButton } from '../controls/DSButton';
import { DSBottomSheet } from '../sheets/DSBottomSheet';
import { useXeltoTheme, XeltoThemeProvider } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { beginChoice, DateChoice } from './DateChoice';
import { dateSheetAnswer, openDateSheet, sheetCalendar } from './dateSheet';

interface CalendarDateSheetProps {
  visible: boolean;
  /** A Jalali date such as 1403/5/2, in every language; the sheet opens on today without one. */
  value: string;
  /** Gets a Jalali date such as 1403/05/02. The sheet then asks to be closed. */
  onConfirm: (date: string) => void;
  onRequestClose: () => void;
  /** A Jalali date such as 1399/1/1; no earlier one can be chosen. */
  firstDay?: string;
  theme?: ThemeName;
}

/** Asks for one date in the calendar of the language. Nothing is chosen before it is confirmed. */
export function CalendarDateSheet({
  visible,
  value,
  onConfirm,
  onRequestClose,
  firstDay,
  theme: themeName,
}: CalendarDateSheetProps) {
  const theme = useXeltoTheme(themeName);
  const { locale } = useLocale();
  const calendar = sheetCalendar(locale, firstDay);
  const begin = () => beginChoice(calendar, value);
  const [choice, setChoice] = useState(begin);
  const opening = visible ? `${locale} ${value}` : '';
  const [opened, setOpened] = useState(opening);
  if (opening !== opened) {
    setOpened(opening);
    if (visible) setChoice(begin());
  }

  const confirm = () => {
    onConfirm(dateSheetAnswer(calendar, choice.picked));
    onRequestClose();
  };
  const chooseToday = () => {
    const today = openDateSheet(calendar, '');
    setChoice({ ...choice, picked: today, shown: today });
  };
  const button = { size: 'sm', shape: 'rounded', style: styles.button } as const;
  return (
    <XeltoThemeProvider theme={theme.name}>
      <DSBottomSheet
        visible={visible}
        onClose={onRequestClose}
        title={t('dateSheet.title')}
        subtitle={t('dateSheet.subtitle')}
        footer={
          <>
            <DSButton
              {...button}
              variant="neutral"
              label={t('common.cancel')}
              onPress={onRequestClose}
            />
            <DSButton
              {...button}
              variant="neutral"
              label={t('calendarParity.views.today')}
              onPress={chooseToday}
            />
            <DSButton {...button} label={t('common.confirm')} onPress={confirm} />
          </>
        }
      >
        <DateChoice calendar={calendar} choice={choice} onChange={setChoice} />
      </DSBottomSheet>
    </XeltoThemeProvider>
  );
}

const styles = StyleSheet.create({ button: { flex: 1 } });
