/*
 * Draws a table of lowest, mean and highest values inside a SectionCard without body padding.
 * StatsTable makes the head and decides where the title stands, and TableRow hands each value with
 * its callback to a TableCell, which becomes a field if the callback is there. A row without
 * callbacks is spoken as one sentence, while a row with a field leaves its cells to be reached one
 * by one. No values are kept here: what is typed goes to the caller, who passes new rows back.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Row } from '#/design/Row';
import { rowText, SpokenRow } from '#/design/SpokenRow';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWordTone } from '#/design/theme/wordTone';
import { useWorkoutSummaryStyles, useWorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { SectionCard } from './SectionCard';
import { type CellValue, type EditableRow, TableCell } from './TableCell';
import { tableStyles } from './tableStyles';

/**
 * Text keys, used for the column heads and again for the names of the fields, so that a field is
 * announced by the same word that stands above it.
 */
const LOWEST = 'native.n40dd3ec09138';
const MEAN = 'native.n6c56d0544d8a';
const HIGHEST = 'native.nd98d4a1b0dbe';

type OnChange = (text: string) => void;

/** One metric's lowest, mean and highest values, formatted already. */
export interface StatsRow extends EditableRow {
  /** The unit. */
  label: string;
  /** The metric's name. */
  caption?: string;
  /**
   * Null and undefined appear as a dash in a cell that is only read, while 0 appears as 0.
   */
  min?: CellValue;
  avg?: CellValue;
  max?: CellValue;
  /**
   * Each callback opens only its own column, so a row can mix fields with plain values.
   */
  onChangeMin?: OnChange;
  onChangeAvg?: OnChange;
  onChangeMax?: OnChange;
}

interface StatsTableProps {
  title?: string;
  subtitle?: string;
  /**
   * The caption and label together make the key of a row, so no two rows may share both.
   */
  rows?: readonly StatsRow[];
  /** Puts the title into the first cell, in place of the card's heading. */
  titleInTableHead?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** What the sensors measured; cells with a callback are fields. */
export function StatsTable({
  title = t('native.nb84b76fd0902'),
  subtitle = t('native.n38e3e2c970df'),
  rows = [],
  titleInTableHead = false,
  style,
}: StatsTableProps) {
  const theme = useWorkoutSummaryTheme();
  const table = useWorkoutSummaryStyles(tableStyles);
  const tone = useWordTone();
  // Stands after the hooks, which have to run in the same order on each render, even when the rows
  // come and go.
  if (rows.length === 0) return null;
  // In the same order as the cells of TableRow. The names serve as keys too, so they must differ
  // in every language.
  const columns = [
    { name: t(LOWEST), color: tone(theme.green) },
    { name: t(MEAN), color: theme.textMuted },
    { name: t(HIGHEST), color: tone(theme.pink) },
  ];
  // With the title in the table's head the card gets no heading at all, and the subtitle is not
  // shown.
  return (
    <SectionCard noBodyPadding style={style} {...(!titleInTableHead && { title, subtitle })}>
      <Row style={table.head}>
        <View style={styles.first}>
          {titleInTableHead && (
            <DataText
              accessibilityRole="header"
              style={[styles.title, { color: theme.textPrimary }]}
            >
              {title}
            </DataText>
          )}
        </View>
        {columns.map(({ name, color }) => (
          <View key={name} style={table.cell}>
            <DataText style={[table.headText, { color }]}>{name}</DataText>
          </View>
        ))}
      </Row>
      {rows.map((row, index) => (
        <TableRow key={`${row.caption} ${row.label}`} row={row} last={index === rows.length - 1} />
      ))}
    </SectionCard>
  );
}

function TableRow({ row, last }: { row: StatsRow; last: boolean }) {
  const theme = useWorkoutSummaryTheme();
  const table = useWorkoutSummaryStyles(tableStyles);
  const tone = useWordTone();
  const { keyboardType, placeholder, caption, label } = row;
  // Holds the first callback found, but is only asked whether there is one: a single field is
  // enough to make the row a typed one.
  const isTyped = row.onChangeMin ?? row.onChangeAvg ?? row.onChangeMax;
  const figures = [
    [t('sensorStats.minimum'), row.min],
    [t('sensorStats.average'), row.avg],
    [t('sensorStats.maximum'), row.max],
  ] as const;
  // The caption leads and the label ends the sentence as its unit. Without a caption the label
  // leads instead, and no unit follows.
  const says = rowText(caption || label, figures, caption && label);
  const cell = (
    name: TextKey,
    value: CellValue | undefined,
    color: string,
    onChange?: OnChange,
  ) => {
    const accessibilityLabel = `${row.caption ?? row.label} · ${t(name)}`;
    return (
      <View style={table.cell}>
        <TableCell
          value={value}
          color={color}
          onChange={onChange}
          keyboardType={keyboardType}
          placeholder={placeholder}
          accessibilityLabel={accessibilityLabel}
        />
      </View>
    );
  };
  return (
    <SpokenRow
      says={isTyped ? undefined : says}
      style={[table.row, styles.row, !last && table.divided]}
    >
      <View style={styles.first}>
        {Boolean(row.caption) && (
          <DataText style={[styles.caption, { color: theme.textSecondary }]}>
            {row.caption}
          </DataText>
        )}
        <DataText style={[styles.unit, { color: theme.textFaint }]}>{row.label}</DataText>
      </View>
      {cell(LOWEST, row.min, tone(theme.green), row.onChangeMin)}
      {cell(MEAN, row.avg, theme.textPrimary, row.onChangeAvg)}
      {cell(HIGHEST, row.max, tone(theme.pink), row.onChangeMax)}
    </SpokenRow>
  );
}

/**
 * The first column has the same flex in the head and in the rows, which keeps the other columns
 * under their names.
 */
const styles = StyleSheet.create({
  first: { flex: 0.85, minWidth: 0 },
  title: { fontFamily: xeltoFonts.bold, fontSize: 12, lineHeight: 19 },
  row: { minHeight: 42 },
  caption: { fontFamily: xeltoFonts.bold, fontSize: 11, lineHeight: 17 },
  unit: { fontSize: 9, lineHeight: 14, letterSpacing: 0.6 },
});
