import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { ScrollingStrip } from '#/design/controls/ScrollingStrip';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { rowText, SpokenRow } from '#/design/SpokenRow';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { BatchCompareLandscapeModal } from '../pdc/BatchCompareLandscapeModal';
import {
  type ColumnKey,
  getBatchCellDisplay,
  MATRIX_COLUMNS,
  type MatrixColumn,
  type MatrixSort,
} from './columns';
import type { BatchRow } from './rows';

interface MatrixProps {
  /** In the order to show them. */
  rows: readonly BatchRow[];
  sort: MatrixSort;
  onSort: (key: ColumnKey) => void;
  onRemove: (workoutId: number) => void;
  /** Narrow, to be seen whole in landscape. */
  compact?: boolean;
}

const shown = (row: BatchRow, key: ColumnKey) => getBatchCellDisplay(row, key, compactDayText);

/** The best efforts of the selected workouts, one workout a row. */
export function BatchCompareMatrixTable({
  rows,
  sort,
  onSort,
  onRemove,
  compact = false,
}: MatrixProps) {
  const { fontScale } = useWindowDimensions();
  // Names and dates need all of their room.
  const widthOf = ({ key, width }: MatrixColumn) =>
    (compact && key !== 'athlete' && key !== 'date' ? 0.78 : 1) *
    Math.max(1, fontScale || 1) *
    width;
  const theme = useXeltoTheme();
  const line = { borderBottomColor: theme.hairline };
  return (
    <View>
      <Row style={[styles.row, line]}>
        <View style={styles.remove} />
        {MATRIX_COLUMNS.map((column) => {
          const { key, label } = column;
          const sorted = sort.key === key;
          const arrow = sort.dir === 'asc' ? '▲' : '▼';
          return (
            <PressTarget
              key={key}
              accessibilityLabel={label}
              selected={sorted}
              onPress={() => onSort(key)}
              style={{ width: widthOf(column), minWidth: 0 }}
            >
              <ChartText
                numberOfLines={2}
                style={[styles.heading, { color: sorted ? theme.accentText : theme.textMuted }]}
              >
                {sorted ? `${label} ${arrow}` : label}
              </ChartText>
            </PressTarget>
          );
        })}
      </Row>
      {rows.map((row) => {
        const date = compactDayText(row.workoutDay);
        return (
          <Row key={row.workoutId} style={[styles.row, line]}>
            <PressTarget
              accessibilityLabel={`${t('native.n59ca629220a6')} ${row.athleteName} ${date}`}
              hitSlop={6}
              onPress={() => onRemove(row.workoutId)}
              style={styles.remove}
            >
              <Icon name="ion/close" size={16} color={theme.textMuted} />
            </PressTarget>
            <SpokenRow
              says={rowText(
                row.athleteName,
                MATRIX_COLUMNS.slice(1).map(({ key, label }) => [label, shown(row, key)]),
              )}
            >
              {MATRIX_COLUMNS.map((column) => (
                <ChartText
                  key={column.key}
                  numberOfLines={1}
                  style={[styles.cell, { width: widthOf(column), color: theme.text }]}
                >
                  {shown(row, column.key)}
                </ChartText>
              ))}
            </SpokenRow>
          </Row>
        );
      })}
    </View>
  );
}

/** The table is wider than a phone: it opens where its rows begin. */
export function BatchCompareMatrixHScroll(matrix: MatrixProps) {
  const { isRtl } = useLocale();
  const { textMuted } = useXeltoTheme();
  return (
    <>
      <ScrollingStrip fromEnd={isRtl}>
        <BatchCompareMatrixTable {...matrix} />
      </ScrollingStrip>
      {matrix.rows.length === 0 && (
        <ChartText style={[styles.empty, { color: textMuted }]}>
          {t('native.n9c7db6899172')}
        </ChartText>
      )}
    </>
  );
}

interface FullscreenProps extends MatrixProps {
  visible: boolean;
  onClose: () => void;
}

export const BatchCompareMatrixFullscreen = ({ visible, onClose, ...matrix }: FullscreenProps) => (
  <BatchCompareLandscapeModal visible={visible} onClose={onClose} title={t('native.nb2e06ebf2795')}>
    <BatchCompareMatrixHScroll {...matrix} compact />
  </BatchCompareLandscapeModal>
);

const styles = StyleSheet.create({
  row: { borderBottomWidth: StyleSheet.hairlineWidth },
  remove: { width: 28, minWidth: 28, alignItems: 'center', justifyContent: 'center' },
  heading: { fontSize: 10, lineHeight: 16, fontWeight: '700', textAlign: 'center' },
  cell: { fontSize: 11, lineHeight: 36, textAlign: 'center' },
  empty: { fontSize: 12, lineHeight: 20, textAlign: 'center' },
});
