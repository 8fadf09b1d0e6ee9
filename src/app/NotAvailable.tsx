import { useNavigation, useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { Header } from '#/shell/chrome/Header';
import { Back, type Navigator, resetStack, stackRoots } from '#/shell/navigation/navigate';

const tabRoots = new Set<string>([...Object.values(stackRoots), 'records', 'atp']);

/** Stands for every screen that this version of the app doesn't have yet. */
export function NotAvailable() {
  const theme = useXeltoTheme();
  const navigation = useNavigation() as unknown as Navigator;
  const route = useRoute();
  const signedOut = route.name === 'Register';
  const leave = () =>
    signedOut ? resetStack(navigation, 'loginRegister') : Back(navigation, route.params ?? {});

  return (
    <SafeArea style={{ backgroundColor: theme.surface }}>
      {signedOut ? null : <Header navigation={navigation} />}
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
        {tabRoots.has(route.name) ? null : (
          <DSButton variant="secondary" label={t('uiStates.notAvailableBack')} onPress={leave} />
        )}
      </View>
    </SafeArea>
  );
}

const styles = StyleSheet.create({
  body: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
});
