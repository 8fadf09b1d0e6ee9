import { useMemo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import type { WorkoutLap, WorkoutRecord } from '#/backend/types';
import { ScrollingStrip } from '#/design/controls/ScrollingStrip';
import { useAppLayout } from '#/design/layout';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryStyles, type WorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import { useLocale } from '#/locale/useLocale';
import { SectionCard } from '../kit/SectionCard';
import { lapTable } from './lapTable';

interface WorkoutLapsSummaryProps {
  lapData?: readonly WorkoutLap[] | null;
  workout?: Partial<WorkoutRecord> | null;
}

const COLUMN_WIDTH = 72;

/** The laps of a recorded workout. */
export function WorkoutLapsSummary({ lapData, workout }: WorkoutLapsSummaryProps) {
  const styles = useWorkoutSummaryStyles(sheet);
  const { row } = useAppLayout();
  const { locale, isRtl } = useLocale();
  // biome-ignore lint/correctness/useExhaustiveDependencies: its texts follow the language
  const { columns, rows } = useMemo(
    () => lapTable(recordsOf(lapData), workout ?? {}),
    [lapData, workout, locale],
  );
  if (rows.length === 0) return null;
  const widths = columns.map(({ weight }) => ({ flexGrow: weight, flexBasis: 0 }));
  const cells = widths.map((width) => [styles.cell, width]);
  return (
    <SectionCard noBodyPadding>
      <ScrollingStrip fromEnd={isRtl}>
        <View style={{ flexGrow: 1, minWidth: columns.length * COLUMN_WIDTH }}>
          <Row style={styles.head}>
            {columns.map(({ key, label, unit }, at) => (
              <View key={key} style={[styles.headCell, widths[at]]}>
                <DataText numberOfLines={2} adjustsFontSizeToFit style={styles.label}>
                  {label}
                </DataText>
                {unit && (
                  <DataText numberOfLines={1} style={styles.unit}>
                    {unit}
                  </DataText>
                )}
              </View>
            ))}
          </Row>
          {rows.map((texts, lap) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a lap is known by its place
            <View key={lap} style={[styles.row, row, lap % 2 === 1 && styles.tinted]}>
              {texts.map((text, at) => (
                // Numbers only, and in hundreds: the plain text draws them fastest.
                <Text
                  key={columns[at]?.key}
                  numberOfLines={1}
                  adjustsFontSizeToFit
                  minimumFontScale={0.72}
                  style={cells[at]}
                >
                  {text}
                </Text>
              ))}
            </View>
          ))}
        </View>
      </ScrollingStrip>
    </SectionCard>
  );
}

const sheet = (theme: WorkoutSummaryTheme) =>
  StyleSheet.create({
    head: {
      alignItems: 'stretch',
      paddingVertical: 8,
      backgroundColor: theme.tableHead,
      borderBottomWidth: 1,
      borderBottomColor: theme.divider,
    },
    headCell: { minWidth: 0, alignItems: 'center', justifyContent: 'space-between' },
    label: {
      fontFamily: xeltoFonts.bold,
      fontSize: 11,
      lineHeight: 17,
      textAlign: 'center',
      color: theme.textSecondary,
    },
    unit: {
      fontSize: 9,
      lineHeight: 14,
      textAlign: 'center',
      writingDirection: 'ltr',
      color: theme.textMuted,
    },
    row: { paddingVertical: 9 },
    tinted: { backgroundColor: theme.surfaceInset },
    cell: {
      minWidth: 0,
      fontFamily: xeltoFonts.numberBold,
      fontSize: 13,
      lineHeight: 18,
      textAlign: 'center',
      color: theme.textPrimary,
    },
  });
