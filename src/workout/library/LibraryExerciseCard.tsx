import { StyleSheet, View } from 'react-native';
import type { LibraryExercise } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { NUMBER_FONT } from '#/platform/fonts';
import { IconComp } from '#/workout-model/sports/IconComp';
import { WorkoutStructureBar } from '#/workout-model/structure/WorkoutStructureBar';
import { formatLibraryDistance, formatLibraryDuration, librarySportLabel } from './libraryFormats';

interface LibraryExerciseCardProps {
  exercise: LibraryExercise;
  onEdit: () => void;
  onMenu: () => void;
  onCalendar: () => void;
}

function loadText({ tss_planned: load }: LibraryExercise): string {
  const value = load == null ? Number.NaN : Number(load);
  return Number.isFinite(value) ? `${Math.round(value)} TSS` : MISSING;
}

/** The keys of the labels, with what stands below each. */
function figuresOf(exercise: LibraryExercise): [label: TextKey, value: string][] {
  const { total_time_planned: time, distance_planned: distance } = exercise;
  const figures: [TextKey, string][] = [
    ['native.n9699c34220a4', formatLibraryDuration(time)],
    ['native.n943d7080a147', loadText(exercise)],
  ];
  if (distance != null) {
    figures.push(['native.n53e4b74e582d', `${formatLibraryDistance(distance)} km`]);
  }
  return figures;
}

/** A saved workout. */
export function LibraryExerciseCard({
  exercise,
  onEdit,
  onMenu,
  onCalendar,
}: LibraryExerciseCardProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const { row } = useAppLayout();
  const { title, workout_type: type, structure } = exercise;
  const sport = librarySportLabel(type);
  const name = title || sport;
  return (
    <NeumorphicSurface entrance variant="raisedSm" innerStyle={styles.card}>
      <Row style={styles.head}>
        <PressTarget
          accessibilityLabel={t('native.n74e8bb1f88ec', { p0: name })}
          onPress={onEdit}
          style={[styles.title, { alignItems: isRtl ? 'flex-end' : 'flex-start' }]}
        >
          <Row style={styles.sport}>
            <IconComp name={type?.english_name || type?.name} color={theme.accentText} size={20} />
            <DataText numberOfLines={1} kind="smallLoose" tone="muted" style={styles.sportName}>
              {sport}
            </DataText>
          </Row>
          <DataText numberOfLines={2} kind="title" bold style={styles.name}>
            {title || MISSING}
          </DataText>
        </PressTarget>
        <PressTarget accessibilityLabel={t('native.n957188db7995', { p0: name })} onPress={onMenu}>
          <Icon name="mci/dots-horizontal" size={22} color={theme.textMuted} />
        </PressTarget>
      </Row>
      <Row style={styles.figures}>
        {figuresOf(exercise).map(([label, value]) => (
          <View key={label} style={styles.figure}>
            <DataText numberOfLines={1} style={[styles.label, { color: theme.textSubtle }]}>
              {t(label)}
            </DataText>
            <DataText
              numberOfLines={1}
              adjustsFontSizeToFit
              style={[styles.value, { color: theme.text }]}
            >
              {workoutDigits(value)}
            </DataText>
          </View>
        ))}
      </Row>
      <WorkoutStructureBar structure={structure?.structure} barHeightPercent={4.4} />
      <PressTarget
        accessibilityLabel={t('native.n43ed2806d1c2', { p0: name })}
        onPress={onCalendar}
        style={[styles.calendar, row, { backgroundColor: theme.control }]}
      >
        <Icon name="ion/calendar-outline" size={18} color={theme.accentText} />
        <DataText style={[styles.action, { color: theme.text }]}>
          {t('library.addToCalendarTitle')}
        </DataText>
      </PressTarget>
    </NeumorphicSurface>
  );
}

const styles = StyleSheet.create({
  card: { minHeight: 195, justifyContent: 'space-between', gap: 12, padding: 14 },
  head: { alignItems: 'flex-start' },
  title: { flex: 1, minWidth: 0 },
  sport: { gap: 8, maxWidth: '100%' },
  sportName: { flexShrink: 1 },
  name: { alignSelf: 'stretch' },
  figures: { gap: 8 },
  figure: { flex: 1, minWidth: 0 },
  label: { fontSize: 11, lineHeight: 18 },
  value: { fontFamily: NUMBER_FONT, fontSize: 14, lineHeight: 22 },
  calendar: { alignSelf: 'stretch', gap: 8, borderRadius: 14 },
  action: { fontSize: 13 },
});
