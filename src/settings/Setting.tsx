import { useEffect } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { getMe } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { applyThemePreference } from '#/design/theme/preference';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { type LocaleCode, t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Header } from '#/shell/chrome/Header';
import type { Navigator } from '#/shell/navigation/navigate';
import { ZonePageHeader } from '#/zones/ZonePageHeader';
import { ChoiceList } from './ChoiceList';
import { localeLabels } from './localeLabels';
import { SettingsHub } from './SettingsHub';

interface SettingProps {
  navigation: Navigator;
  route: { name: string };
}

/** The settings tab; the route's name chooses what of it shows. */
export function Setting({ navigation, route }: SettingProps) {
  const theme = useXeltoTheme();
  const { locale, setLocale } = useLocale();
  const language = route.name === 'language';
  const appearance = route.name === 'appearance';

  useEffect(() => {
    getMe(dispatch).catch(() => undefined);
  }, []);

  return (
    <SafeArea style={{ backgroundColor: theme.surface }}>
      <Header navigation={navigation} />
      {(language || appearance) && (
        <ZonePageHeader
          title={t(language ? 'settings.language' : 'settings.appearance')}
          icon={language ? 'ion/language-outline' : 'ion/moon-outline'}
          onBack={() => navigation.goBack()}
        />
      )}
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.page}>
        {language ? (
          <ChoiceList<LocaleCode>
            hint={t('settings.languageHint')}
            choices={(Object.keys(localeLabels) as LocaleCode[]).map((value) => ({
              value,
              label: t(localeLabels[value]),
            }))}
            selected={locale}
            onChoose={(value) => void setLocale(value).catch(() => undefined)}
          />
        ) : appearance ? (
          <ChoiceList<ThemeName>
            hint={t('settings.appearanceHint')}
            choices={[
              { value: 'light', label: t('settings.themeLight') },
              { value: 'dark', label: t('settings.themeGraphite') },
            ]}
            selected={theme.name}
            onChoose={(value) => void applyThemePreference(value).catch(() => undefined)}
          />
        ) : (
          <SettingsHub navigation={navigation} />
        )}
      </ScrollView>
    </SafeArea>
  );
}

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: 712, alignSelf: 'center', padding: 16 },
});
