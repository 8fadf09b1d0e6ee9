import { StyleSheet, View } from 'react-native';
import { ReorderList, type ReorderRow } from '#/design/controls/ReorderList';
import { Copy } from '#/design/feature/Copy';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import type { DashboardItem } from '../layout/items';

interface ChartArrangeListProps {
  items: readonly DashboardItem[];
  disabled?: boolean;
  onOrderChange: (keys: string[]) => void;
  onDraggingChange: (dragging: boolean) => void;
}

/** All that the dashboard shows, to be put into another order. */
export function ChartArrangeList({
  items,
  disabled = false,
  onOrderChange,
  onDraggingChange,
}: ChartArrangeListProps) {
  return (
    <View style={styles.list}>
      <Copy muted>{t(`charts.library.${items.length > 0 ? 'arrangeHint' : 'noneAdded'}`)}</Copy>
      <ReorderList
        items={items}
        keyOf={({ key }) => key}
        nameOf={({ title }) => title}
        onReorder={(moved) => onOrderChange(moved.map(({ key }) => key))}
        onDragChange={onDraggingChange}
        disabled={disabled}
        gap={8}
        renderRow={({ title }, row) => <ArrangeRow title={title} row={row} />}
      />
    </View>
  );
}

function ArrangeRow({ title, row }: { title: string; row: ReorderRow }) {
  const theme = useXeltoTheme();
  const layout = useAppLayout();
  const look = row.lifted
    ? [styles.lifted, { backgroundColor: theme.surfaceSunken, borderColor: theme.accentBorder }]
    : { backgroundColor: theme.surface, borderColor: theme.hairline };
  return (
    <Row style={[styles.row, look]}>
      <PressTarget
        {...row.handle}
        accessibilityLabel={t('charts.library.drag', { title })}
        accessibilityHint={t('charts.library.arrangeHint')}
        selected={row.lifted}
        style={[styles.handle, layout.row]}
      >
        <ChartText kind="mediumTight" tone="muted" style={styles.number}>
          {formatMeasure(row.index + 1)}
        </ChartText>
        <ChartText
          numberOfLines={2}
          style={[styles.title, { color: theme.text, textAlign: layout.textAlign }]}
        >
          {title}
        </ChartText>
        <Icon
          name="ion/reorder-three-outline"
          size={23}
          color={row.lifted ? theme.accentText : theme.textMuted}
        />
      </PressTarget>
      {(['moveUp', 'moveDown'] as const).map((move) => (
        <PressTarget
          key={move}
          accessibilityLabel={t(`charts.library.${move}`, { title })}
          disabled={!row[move]}
          onPress={row[move]}
          style={[styles.step, !row[move] && styles.off]}
        >
          <Icon
            name={move === 'moveUp' ? 'ion/chevron-up' : 'ion/chevron-down'}
            size={20}
            color={theme.text}
          />
        </PressTarget>
      ))}
    </Row>
  );
}

const styles = StyleSheet.create({
  list: { gap: 12 },
  row: { minHeight: 68, borderWidth: StyleSheet.hairlineWidth, borderRadius: 12 },
  lifted: { borderWidth: 1, boxShadow: '0 8px 14px rgba(0,0,0,0.22)' },
  handle: { flex: 1, justifyContent: 'flex-start', gap: 12, paddingHorizontal: 12 },
  number: { minWidth: 18 },
  title: { flex: 1, fontSize: 14, lineHeight: 22, fontWeight: '700' },
  step: { minWidth: 44, minHeight: 44 },
  off: { opacity: 0.25 },
});
