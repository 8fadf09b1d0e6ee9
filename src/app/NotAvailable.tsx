/*
 * Draws a centred title and explanation and, unless the screen is the root of a tab, a button that
 * leads back. Both the screen's name, which decides about the button, and the way back come from
 * useScreen.
 */
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { stackRoots } from '#/shell/navigation/navigate';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';

/**
 * Screens named here get no back button. A name that is listed twice does no harm, as a set keeps
 * it once. The type is string so that "has" takes whatever name useScreen gives.
 */
const tabRoots = new Set<string>([...Object.values(stackRoots), 'records', 'atp']);

/** Stands for every screen that this version of the app doesn't have yet. */
export function NotAvailable() {
  const theme = useXeltoTheme();
  const { name, back } = useScreen();

  return (
    <Page scroll={false}>
      <View style={styles.body}>
        <DataText
          accessibilityRole="header"
          style={{
            color: theme.text,
            fontFamily: theme.fontBold,
            fontSize: 18,
            textAlign: 'center',
          }}
        >
          {t('uiStates.notAvailableTitle')}
        </DataText>
        <DataText
          style={{
            color: theme.textMuted,
            fontFamily: theme.fontRegular,
            fontSize: 14,
            textAlign: 'center',
          }}
        >
          {t('uiStates.notAvailableBody')}
        </DataText>
        {tabRoots.has(name) ? null : (
          <DSButton variant="secondary" label={t('uiStates.notAvailableBack')} onPress={back} />
        )}
      </View>
    </Page>
  );
}

const styles = StyleSheet.create({
  body: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
});
