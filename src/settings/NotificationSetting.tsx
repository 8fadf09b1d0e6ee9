import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Page } from '#/shell/page/Page';
import { MenuCard } from './MenuCard';

/** Says that this device gets the app's messages; the system decides whether they are shown. */
export function NotificationSetting() {
  const theme = useXeltoTheme();
  useLocale();
  return (
    <Page recordable title={t('native.n5c6b47ef7acb')} icon="ion/notifications-outline">
      <MenuCard>
        <Row
          accessible
          accessibilityRole="checkbox"
          accessibilityLabel={t('native.nb09cad0168df')}
          aria-checked
          aria-disabled
          style={styles.row}
        >
          <View style={styles.texts}>
            <DataText style={[styles.title, { color: theme.text, fontFamily: theme.fontBold }]}>
              {t('native.nb09cad0168df')}
            </DataText>
            <DataText kind="medium" tone="subtle">
              {t('native.n1e34c616f787')}
            </DataText>
          </View>
          <Icon name="ion/checkbox" size={28} color={theme.accentText} />
        </Row>
      </MenuCard>
    </Page>
  );
}

const styles = StyleSheet.create({
  row: { gap: 12, padding: 16 },
  texts: { flex: 1, gap: 4 },
  title: { fontSize: 16, lineHeight: 26 },
});
