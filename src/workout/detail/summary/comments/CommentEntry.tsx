import { StyleSheet, View } from 'react-native';
import type { WorkoutComment } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryStyles, type WorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import { dayText } from '#/locale/serverDay';
import { isRtlLocale, type LocaleCode, t } from '#/locale/translate';
import { ProfilePhoto } from '#/shell/chrome/ProfilePhoto';
import { dayMeant } from '#/workout-model/days/dayInfo';

/** The reader's day on which a comment was written. */
function commentDate(writtenAt: string | null | undefined): string {
  const day = dayMeant(writtenAt);
  return day && dayText(day);
}

interface CommentEntryProps {
  comment: WorkoutComment;
  onDelete?: (id: number) => void;
}

export function CommentEntry({ comment, onDelete }: CommentEntryProps) {
  const { name } = useXeltoTheme();
  const styles = useWorkoutSummaryStyles(sheet);
  const { id, user, created_at, description } = comment;
  // Without an id the picture is one to look at, and not the reader's own to change.
  const author = { profile_image: user?.profile_image };
  return (
    <View style={styles.entry}>
      <Row style={styles.head}>
        <ProfilePhoto user={author} size={34} isDark={name === 'dark'} />
        <DataText numberOfLines={1} style={styles.name}>
          {user?.full_name}
        </DataText>
        <DataText calendar style={styles.date}>
          {commentDate(created_at)}
        </DataText>
      </Row>
      <DataText selectable style={styles.text}>
        {description}
      </DataText>
      {onDelete && id > 0 && (
        <PressTarget onPress={() => onDelete(id)} style={styles.delete}>
          <DataText style={styles.deleteText}>{t('native.n59ca629220a6')}</DataText>
        </PressTarget>
      )}
    </View>
  );
}

const sheet = (theme: WorkoutSummaryTheme, locale: LocaleCode) => {
  const text = { fontSize: 12, lineHeight: 20 };
  const start = isRtlLocale(locale) ? 'flex-end' : 'flex-start';
  return StyleSheet.create({
    entry: { gap: 6, paddingVertical: 10, borderTopWidth: 1, borderTopColor: theme.dividerSoft },
    head: { gap: 8 },
    name: {
      ...text,
      flex: 1,
      minWidth: 0,
      fontFamily: xeltoFonts.bold,
      color: theme.textPrimary,
    },
    date: { fontSize: 10, lineHeight: 16, color: theme.textMuted },
    text: { ...text, fontSize: 13, color: theme.textSecondary },
    delete: { alignSelf: start, alignItems: start, marginVertical: -10 },
    deleteText: { ...text, color: theme.pinkText },
  });
};
