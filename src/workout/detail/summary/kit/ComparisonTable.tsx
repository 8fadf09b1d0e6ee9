import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Row } from '#/design/Row';
import { rowText, SpokenRow } from '#/design/SpokenRow';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWordTone } from '#/design/theme/wordTone';
import {
  useWorkoutSummaryStyles,
  useWorkoutSummaryTheme,
  type WorkoutSummaryTheme,
} from '#/design/theme/workoutSummary';
import { t } from '#/locale/translate';
import { MetricIcon } from './MetricIcon';
import type { WorkoutMetric } from './metricIcons';
import { SectionCard } from './SectionCard';
import { type CellValue, type EditableRow, TableCell } from './TableCell';
import { tableStyles } from './tableStyles';

/** One metric as it was planned and as it was done; both are formatted already. */
export interface ComparisonRow extends EditableRow {
  label: string;
  /** Its icon goes by that, or else by the label. */
  metric?: WorkoutMetric;
  planned?: CellValue;
  done?: CellValue;
  delta?: string | null;
  /** "over" marks a difference beyond what is tolerated. */
  deltaTone?: 'good' | 'over';
  doneTone?: 'green' | 'red' | null;
  onChangePlanned?: (text: string) => void;
  onBlurPlanned?: () => void;
  onChangeDone?: (text: string) => void;
  onBlurDone?: () => void;
}

interface ComparisonTableProps {
  title?: string;
  subtitle?: string;
  rows?: readonly ComparisonRow[];
  showDelta?: boolean;
  showHeader?: boolean;
  /** Leaves out what was done, for a workout that lies ahead. */
  plannedOnly?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The plan beside what became of it; cells with a callback are fields. */
export function ComparisonTable({
  title = t('native.n6c4d617f93aa'),
  subtitle = t('native.n50ed4a8b115e'),
  rows = [],
  showDelta = true,
  showHeader = true,
  plannedOnly = false,
  style,
}: ComparisonTableProps) {
  const styles = useWorkoutSummaryStyles(tableStyles);
  if (rows.length === 0) return null;
  const columns = {
    planned: t('native.n82ec67c14936'),
    done: plannedOnly ? undefined : t('native.n19789a02decb'),
    delta: plannedOnly || !showDelta ? undefined : t('native.n22e3800bd437'),
  };
  return (
    <SectionCard noBodyPadding style={style} {...(showHeader && { title, subtitle })}>
      <Row style={styles.head}>
        <View style={styles.cell} />
        {Object.values(columns).map(
          (name) =>
            name && (
              <View key={name} style={styles.cell}>
                <DataText style={styles.headText}>{name}</DataText>
              </View>
            ),
        )}
      </Row>
      {rows.map((row, index) => (
        <TableRow key={row.label} row={row} columns={columns} last={index === rows.length - 1} />
      ))}
    </SectionCard>
  );
}

interface TableRowProps {
  row: ComparisonRow;
  columns: Record<'planned' | 'done' | 'delta', string | undefined>;
  last: boolean;
}

function TableRow({ row, columns, last }: TableRowProps) {
  const theme = useWorkoutSummaryTheme();
  const table = useWorkoutSummaryStyles(tableStyles);
  const write = useWordTone();
  const tone = row.doneTone ? doneTones[row.doneTone](theme) : undefined;
  const { keyboardType, placeholder } = row;
  const field = (column: string | undefined) => ({
    keyboardType,
    placeholder,
    accessibilityLabel: `${row.label} · ${column}`,
  });
  const figures = [
    [columns.planned ?? '', row.planned],
    [columns.done ?? '', columns.done && row.done],
    [columns.delta ?? '', columns.delta && row.delta],
  ] as const;
  const isTyped = row.onChangePlanned ?? row.onChangeDone;
  return (
    <SpokenRow
      says={isTyped ? undefined : rowText(row.label, figures)}
      style={[table.row, styles.row, !last && table.divided]}
    >
      <Row style={[table.cell, styles.name]}>
        <MetricIcon metric={row.metric} label={row.label} />
        <DataText style={[styles.label, { color: theme.textFaint }]}>{row.label}</DataText>
      </Row>
      <View style={table.cell}>
        <TableCell
          {...field(columns.planned)}
          value={row.planned}
          color={theme.textSecondary}
          onChange={row.onChangePlanned}
          onBlur={row.onBlurPlanned}
        />
      </View>
      {columns.done && (
        <View style={[table.cell, styles.done, { backgroundColor: tone?.background }]}>
          <TableCell
            {...field(columns.done)}
            value={row.done}
            color={tone ? write(tone.text, { tint: 0.1 }) : theme.textSecondary}
            onChange={row.onChangeDone}
            onBlur={row.onBlurDone}
          />
        </View>
      )}
      {columns.delta && (
        <View style={table.cell}>
          <Delta delta={row.delta} over={row.deltaTone === 'over'} />
        </View>
      )}
    </SpokenRow>
  );
}

function Delta({ delta, over }: { delta: string | null | undefined; over: boolean }) {
  const theme = useWorkoutSummaryTheme();
  const write = useWordTone();
  if (!delta) return <TableCell color={theme.textSecondary} />;
  const look = {
    color: write(over ? theme.orange : theme.green, { tint: 0.15 }),
    backgroundColor: over ? theme.orangeSoftBg : theme.greenSoftBg,
  };
  return <DataText style={[styles.delta, look]}>{delta}</DataText>;
}

const doneTones = {
  red: () => ({ text: '#FF5F73', background: 'rgba(255,95,115,0.10)' }),
  green: ({ green, greenSoftBg10 }: WorkoutSummaryTheme) => ({
    text: green,
    background: greenSoftBg10,
  }),
};

const styles = StyleSheet.create({
  row: { minHeight: 44 },
  name: { gap: 6 },
  label: { flexShrink: 1, fontFamily: xeltoFonts.bold, fontSize: 11, lineHeight: 17 },
  done: { alignSelf: 'stretch', justifyContent: 'center', borderRadius: 10 },
  delta: {
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 99,
    overflow: 'hidden',
    fontFamily: xeltoFonts.bold,
    fontSize: 11,
    lineHeight: 17,
    textAlign: 'center',
  },
});
