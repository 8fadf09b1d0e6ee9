import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useLocale } from '#/locale/useLocale';
import { ScrollingStrip } from '../controls/ScrollingStrip';
import { Row } from '../Row';
import { rowText, SpokenRow } from '../SpokenRow';
import { Copy } from './Copy';
import { useFeatureColors } from './useFeatureColors';

interface DataTableProps<Item> {
  columns: readonly { key: string; label: string }[];
  rows: readonly Item[];
  /** What stands in the column of that key. */
  cell: (row: Item, key: string) => string;
  /** False for a single line out of a table. */
  header?: boolean;
}

/**
 * More rows than these scroll by themselves, and only those in sight are drawn. They are samples
 * with short values; the words of shorter tables are never cut off.
 */
const LOW_TABLE = 50;
const ROWS_IN_SIGHT = 8.5;
/** Room for two lines. */
const ROW_HEIGHT = 50;

/** Any number of rows, whose columns scroll sideways. */
export function DataTable<Item>({ columns, rows, cell, header = true }: DataTableProps<Item>) {
  const { isRtl } = useLocale();
  const { border } = useFeatureColors();
  const rowHeight = ROW_HEIGHT * Math.max(1, useWindowDimensions().fontScale || 1);
  const high = rows.length > LOW_TABLE;
  const [first, ...others] = columns;
  const says = (row: Item) =>
    rowText(
      first ? cell(row, first.key) : '',
      others.map(({ key, label }) => [label, cell(row, key)]),
    );
  const line = (row: Item, key?: number) => (
    <SpokenRow
      key={key}
      says={says(row)}
      style={[styles.line, { borderColor: border }, high && { height: rowHeight }]}
    >
      {columns.map((column) => (
        <View key={column.key} style={styles.cell}>
          <Copy lines={high ? 2 : undefined}>{cell(row, column.key)}</Copy>
        </View>
      ))}
    </SpokenRow>
  );
  return (
    <ScrollingStrip fromEnd={isRtl}>
      <View>
        {header && (
          <Row>
            {columns.map(({ key, label }) => (
              <View key={key} style={styles.cell}>
                <Copy columnTitle>{label}</Copy>
              </View>
            ))}
          </Row>
        )}
        {high ? (
          <FlatList
            data={rows}
            keyExtractor={(_, at) => String(at)}
            renderItem={({ item }) => line(item)}
            getItemLayout={(_, index) => ({ index, length: rowHeight, offset: rowHeight * index })}
            initialNumToRender={Math.ceil(ROWS_IN_SIGHT)}
            windowSize={3}
            nestedScrollEnabled
            style={{ height: rowHeight * ROWS_IN_SIGHT }}
          />
        ) : (
          rows.map((row, at) => line(row, at))
        )}
      </View>
    </ScrollingStrip>
  );
}

const styles = StyleSheet.create({
  line: { borderTopWidth: StyleSheet.hairlineWidth },
  cell: { width: 110, paddingHorizontal: 4, paddingVertical: 3 },
});
