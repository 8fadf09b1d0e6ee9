/*
 * Draws the top of the entry page: a way back, a title, the athlete's name and the day, which can
 * be pressed to change it. It keeps no state and hands both presses to the caller.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatJalaliDateKeyDisplay } from '#/locale/jalali';
import { t } from '#/locale/translate';
import { BackButton } from '#/shell/page/BackButton';
import type { SimpleWorkoutEntryProps } from '../formPieces';

/** Whose session it is, and on which day. */
export function EntryHeader({
  athleteName,
  date,
  editing,
  saving,
  disabled,
  onBack,
  onDatePress,
}: SimpleWorkoutEntryProps) {
  const theme = useXeltoTheme();
  // The press target isn't a Row, so it takes the app's row style directly.
  const { row } = useAppLayout();
  // Going back is blocked only while saving, whereas the date follows the wider disabled flag. The
  // date stays a key in the props and is turned into Jalali form just for display.
  return (
    <Row style={styles.header}>
      <BackButton label={t('simpleEntry.back')} disabled={saving} onPress={onBack} />
      <View style={styles.words}>
        <Heading ofScreen style={styles.title}>
          {t(editing ? 'manualEntry.sessionDetails' : 'simpleEntry.title')}
        </Heading>
        <Row style={styles.about}>
          <DataText numberOfLines={1} kind="mediumTight" tone="muted" style={styles.name}>
            {athleteName}
          </DataText>
          <PressTarget disabled={disabled} onPress={onDatePress} style={[styles.date, row]}>
            <Icon name="ion/calendar-outline" size={16} color={theme.accentText} />
            <DataText calendar kind="mediumTight">
              {formatJalaliDateKeyDisplay(date)}
            </DataText>
            <Icon name="ion/chevron-down" size={14} color={theme.textMuted} />
          </PressTarget>
        </Row>
      </View>
    </Row>
  );
}

/**
 * The zero minWidth lets the words shrink beside the back button, so a long name is cut to one
 * line. The date wraps below when both don't fit.
 */
const styles = StyleSheet.create({
  header: { gap: 12, paddingHorizontal: 16, paddingTop: 12 },
  words: { flex: 1, minWidth: 0 },
  title: { fontSize: 18, lineHeight: 27 },
  about: { flexWrap: 'wrap', columnGap: 8 },
  name: { maxWidth: '100%' },
  date: { gap: 6 },
});
