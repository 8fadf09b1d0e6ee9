import { StyleSheet, View } from 'react-native';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { Copy } from '#/design/feature/Copy';
import { useAppLayout } from '#/design/layout';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { DashboardItem } from '../layout/items';
import { ChartLibraryPreview } from './ChartLibraryPreview';
import { isFound } from './libraryTypes';

interface AddedChartsProps {
  items: readonly DashboardItem[];
  search: string;
  onConfigure: (key: string) => void;
}

/** What the dashboard shows already. */
export function AddedCharts({ items, search, onConfigure }: AddedChartsProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  const found = items.filter(({ title }) => isFound(search, title));
  if (found.length === 0) {
    return <Copy muted>{t(`charts.library.${items.length > 0 ? 'noMatch' : 'noneAdded'}`)}</Copy>;
  }
  return (
    <View style={styles.list}>
      {found.map(({ key, type, title, setting, configurable }) => (
        <Row
          key={key}
          style={[styles.row, { backgroundColor: theme.surface, borderColor: theme.hairline }]}
        >
          <ChartLibraryPreview type={type} setting={setting} />
          <ChartText style={[styles.title, { color: theme.text, textAlign }]}>{title}</ChartText>
          {configurable && (
            <DSIconButton
              variant="ghost"
              accessibilityLabel={`${t('charts.library.details')} · ${title}`}
              icon={<Icon name="ion/settings-outline" size={20} color={theme.text} />}
              onPress={() => onConfigure(key)}
            />
          )}
        </Row>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 8 },
  row: {
    minHeight: 64,
    gap: 12,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 14,
  },
  title: { flex: 1, fontSize: 14, lineHeight: 22, fontWeight: '700' },
});
