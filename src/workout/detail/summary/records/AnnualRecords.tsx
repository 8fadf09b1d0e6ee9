/*
 * Draws a card with the broken records of the year, or nothing when none is left to show. The
 * entries first pass through annualRecordsForDisplay, which may turn speeds into paces or drop
 * entries, and that result feeds the count, the years and the groups alike. groupAnnualRecords
 * then makes the texts of each group, so Group only lays out finished strings in three columns.
 * Both components take their styles from the one sheet at the end.
 */
import { StyleSheet, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import type { AnnualRecordEntry, WorkoutRecord } from '#/backend/types';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import {
  useWorkoutSummaryStyles,
  useWorkoutSummaryTheme,
  type WorkoutSummaryTheme,
} from '#/design/theme/workoutSummary';
import { t } from '#/locale/translate';
import { annualRecordsForDisplay, groupAnnualRecords, type RecordGroup } from './annualRecords';

/**
 * Both may be missing: without records the card stays away, and without a workout the sport must
 * come from the records themselves.
 */
interface AnnualRecordsProps {
  records?: readonly AnnualRecordEntry[] | null;
  workout?: Partial<WorkoutRecord> | null;
}

/** The best values of the year that a workout has broken. */
export function AnnualRecords({ records, workout }: AnnualRecordsProps) {
  const theme = useWorkoutSummaryTheme();
  const styles = useWorkoutSummaryStyles(sheet);
  // Everything below reads shown and not records; counting the raw entries would include speeds
  // that are dropped or merged into one pace.
  const shown = annualRecordsForDisplay(recordsOf(records), workout);
  if (shown.length === 0) return null;
  // Each year is named once, in ascending order, and an entry without a year adds none: 2025,
  // 2024, 2025 and a missing one give 2024 and 2025. Sorting as text is enough for years of equal
  // length.
  const years = [...new Set(shown.map(({ year }) => String(year ?? '')))].filter(Boolean).sort();
  // The plain number goes along with its written digits: count can choose the wording while
  // countLabel is what is read.
  const count = shown.length;
  return (
    <DSGlassSurface entrance accessibilityLabel={t('annualRecords.title')} style={styles.card}>
      <Row style={styles.head}>
        <Icon name="ion/trophy-outline" size={24} color={theme.goldText} />
        <View style={styles.words}>
          <DataText accessibilityRole="header" style={styles.title}>
            {t('annualRecords.achievement', { count, countLabel: workoutDigits(count) })}
          </DataText>
          <DataText style={styles.muted}>
            {t('annualRecords.context', { year: years.map(workoutDigits).join('، ') })}
          </DataText>
        </View>
      </Row>
      {groupAnnualRecords(shown, workout).map((group) => (
        <Group key={group.key} group={group} />
      ))}
    </DSGlassSurface>
  );
}

/**
 * One metric as a small table: a line of column names, then a line for each record with the former
 * value under the new one.
 */
function Group({ group: { title, rows } }: { group: RecordGroup }) {
  const styles = useWorkoutSummaryStyles(sheet);
  // The order of these keys must match that of the cells below, as nothing else ties a heading to
  // its column. The translated names also serve as React keys and so have to differ from each
  // other.
  const columns = (['duration', 'newRecord', 'improvement'] as const).map((key) =>
    t(`annualRecords.${key}`),
  );
  return (
    <View>
      <DataText accessibilityRole="header" style={styles.group}>
        {title}
      </DataText>
      <Row style={styles.row}>
        {columns.map((column) => (
          <DataText key={column} style={[styles.cell, styles.muted]}>
            {column}
          </DataText>
        ))}
      </Row>
      {rows.map(({ key, duration, record, previous, improvement }) => {
        // Joined to one string beforehand, so the label and the former value are a single text
        // node.
        const before = `${t('annualRecords.previousShort')}: ${previous}`;
        return (
          <Row key={key} style={[styles.row, styles.divided]}>
            <DataText style={[styles.cell, styles.text]}>{duration}</DataText>
            <View style={styles.cell}>
              <DataText style={[styles.text, styles.record]}>{record}</DataText>
              <DataText style={styles.muted}>{before}</DataText>
            </View>
            <DataText style={[styles.cell, styles.text, styles.better]}>{improvement}</DataText>
          </Row>
        );
      })}
    </View>
  );
}

/**
 * Built from the theme, so the colours follow it. Headings and values line up because they share
 * row and cell: each cell has flex 1 and a minWidth of 0, which gives three equal columns however
 * long a text is.
 */
const sheet = (theme: WorkoutSummaryTheme) =>
  StyleSheet.create({
    card: {
      alignSelf: 'stretch',
      gap: 12,
      padding: 16,
      borderWidth: 1,
      borderRadius: 22,
      borderColor: theme.divider,
      backgroundColor: theme.surface,
    },
    head: { gap: 12 },
    words: { flex: 1, minWidth: 0, gap: 2 },
    title: {
      fontFamily: xeltoFonts.bold,
      fontSize: 14,
      lineHeight: 23,
      color: theme.textPrimary,
    },
    muted: { fontSize: 10, lineHeight: 16, color: theme.textSecondary },
    group: {
      marginBottom: 4,
      fontFamily: xeltoFonts.bold,
      fontSize: 13,
      lineHeight: 21,
      color: theme.textPrimary,
    },
    row: { gap: 8, paddingVertical: 6 },
    divided: { borderTopWidth: 1, borderTopColor: theme.dividerSoft },
    cell: { flex: 1, minWidth: 0 },
    text: { fontSize: 12, lineHeight: 19, color: theme.textPrimary },
    record: { fontFamily: xeltoFonts.bold },
    better: { color: theme.greenText },
  });
