import { memo, useDeferredValue, useMemo } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import type { WorkoutLap, WorkoutRecord } from '#/backend/types';
import { ScrollingStrip } from '#/design/controls/ScrollingStrip';
import { Row } from '#/design/Row';
import { rowText, SpokenRow } from '#/design/SpokenRow';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryStyles, type WorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import { useLocale } from '#/locale/useLocale';
import { SectionCard } from '../kit/SectionCard';
import { type LapColumn, lapTable } from './lapTable';

interface WorkoutLapsSummaryProps {
  lapData?: readonly WorkoutLap[] | null;
  workout?: Partial<WorkoutRecord> | null;
}

const COLUMN_WIDTH = 72;
/** As many as fill the screen; the others follow while it is already in use. */
const FIRST_LAPS = 20;

/** The laps of a recorded workout. */
export function WorkoutLapsSummary({ lapData, workout }: WorkoutLapsSummaryProps) {
  const styles = useWorkoutSummaryStyles(sheet);
  const { locale, isRtl } = useLocale();
  // biome-ignore lint/correctness/useExhaustiveDependencies: its texts follow the language
  const { columns, rows } = useMemo(
    () => lapTable(recordsOf(lapData), workout ?? {}),
    [lapData, workout, locale],
  );
  const drawn = useDeferredValue(rows.length, Math.min(rows.length, FIRST_LAPS));
  const cells = useMemo(
    () => columns.map(({ weight }) => [styles.cell, { flexGrow: weight }]),
    [columns, styles],
  );
  if (rows.length === 0) return null;
  return (
    <SectionCard noBodyPadding>
      <ScrollingStrip fromEnd={isRtl}>
        <View style={{ flexGrow: 1, minWidth: columns.length * COLUMN_WIDTH }}>
          <Row style={styles.head}>
            {columns.map(({ key, label, unit, weight }) => (
              <View key={key} style={[styles.headCell, { flexGrow: weight }]}>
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
          {rows.slice(0, drawn).map((texts, lap) => (
            <LapRow
              // biome-ignore lint/suspicious/noArrayIndexKey: a lap is known by its place
              key={lap}
              texts={texts}
              columns={columns}
              cells={cells}
              tinted={lap % 2 === 1}
            />
          ))}
        </View>
      </ScrollingStrip>
    </SectionCard>
  );
}

interface LapRowProps {
  columns: readonly LapColumn[];
  texts: readonly string[];
  cells: readonly StyleProp<TextStyle>[];
  tinted: boolean;
}

/** Numbers only, and in hundreds: the plain text draws them fastest. */
const LapRow = memo(({ texts, columns, cells, tinted }: LapRowProps) => {
  const styles = useWorkoutSummaryStyles(sheet);
  const [lap, ...figures] = columns.map(
    ({ label, unit }, at) => [label, [texts[at], unit].filter(Boolean).join(' ')] as const,
  );
  return (
    <SpokenRow
      says={rowText(lap?.join(' ') ?? '', figures)}
      style={[styles.row, tinted && styles.tinted]}
    >
      {texts.map((text, at) => (
        <Text
          // biome-ignore lint/suspicious/noArrayIndexKey: a cell is known by its column
          key={at}
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.72}
          style={cells[at]}
        >
          {text}
        </Text>
      ))}
    </SpokenRow>
  );
});

const sheet = (theme: WorkoutSummaryTheme) =>
  StyleSheet.create({
    head: {
      alignItems: 'stretch',
      paddingVertical: 8,
      backgroundColor: theme.tableHead,
      borderBottomWidth: 1,
      borderBottomColor: theme.divider,
    },
    headCell: { flexBasis: 0, minWidth: 0, alignItems: 'center', justifyContent: 'space-between' },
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
      flexBasis: 0,
      minWidth: 0,
      fontFamily: xeltoFonts.numberBold,
      fontSize: 13,
      lineHeight: 18,
      textAlign: 'center',
      color: theme.textPrimary,
    },
  });
