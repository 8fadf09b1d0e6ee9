/*
 * Shows a calendar note as an agenda card that opens on a press. Title and description are both
 * optional and are trimmed first; which of them is left decides on the lines and colours of the
 * text. The card has one press target and no controls beside it.
 */
import { StyleSheet, View } from 'react-native';
import type { CalendarNote } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { CalendarAgendaSurface } from './CardSurface';
import { ForwardChevron } from './ForwardChevron';

interface DayNoteProps {
  /**
   * Only these two fields are needed, so anything that has them can be shown.
   */
  note: Pick<CalendarNote, 'title' | 'description'>;
  themeMode: ThemeName;
  onPress: () => void;
}

export function DayNote({ note, themeMode, onPress }: DayNoteProps) {
  const theme = useXeltoTheme(themeMode);
  const { row } = useAppLayout();
  // Text made of spaces alone becomes empty here and then counts as missing, in the spoken label
  // as well as on the card.
  const title = note.title?.trim();
  const description = note.description?.trim();
  // The label joins what exists with colons: the word for a note, then "Travel", then "Back on
  // Friday"; a missing part leaves no stray colon. A title alone may take two lines, beside a
  // description just one. A description alone gets the stronger text colour, as nothing stands
  // above it but the small heading.
  return (
    <View style={styles.card}>
      <CalendarAgendaSurface theme={themeMode}>
        <PressTarget
          accessibilityLabel={[t('fab.note'), title, description].filter(Boolean).join(': ')}
          onPress={onPress}
          style={[styles.note, row]}
        >
          <Icon name="ion/document-text-outline" size={20} color={theme.textMuted} />
          <View style={styles.words}>
            <DataText style={[styles.small, { color: theme.textMuted }]}>{t('fab.note')}</DataText>
            {title && (
              <DataText
                numberOfLines={description ? 1 : 2}
                style={[styles.title, { fontFamily: theme.fontBold, color: theme.text }]}
              >
                {title}
              </DataText>
            )}
            {description && (
              <DataText
                numberOfLines={2}
                style={[styles.text, { color: title ? theme.textMuted : theme.text }]}
              >
                {description}
              </DataText>
            )}
          </View>
          <ForwardChevron color={theme.textMuted} />
        </PressTarget>
      </CalendarAgendaSurface>
    </View>
  );
}

/**
 * The margin sits on a view around the surface, because a style given to the surface would land
 * inside the card and not between the cards.
 */
const styles = StyleSheet.create({
  card: { marginBottom: 8 },
  note: { flexGrow: 1, gap: 12, paddingHorizontal: 6 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  small: { fontSize: 11 },
  title: { fontSize: 14 },
  text: { fontSize: 12, lineHeight: 18 },
});
