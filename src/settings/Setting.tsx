import { useEffect } from 'react';
import { getMe } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import { applyThemePreference } from '#/design/theme/preference';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { ChoiceList } from './ChoiceList';
import { LanguagePickerSection } from './LanguagePickerSection';
import { SettingsHub } from './SettingsHub';
import { useIntegrationCallbacks } from './useIntegrationCallbacks';

/** The settings tab; the route's name chooses what of it shows. */
export function Setting() {
  const { name } = useScreen<'setting' | 'appearance' | 'language'>();
  useEffect(() => {
    getMe(dispatch).catch(leaveEndedSession);
  }, []);
  // After that read, so that its own is the newer one.
  useIntegrationCallbacks();
  if (name === 'language') return <Language />;
  return name === 'appearance' ? <Appearance /> : <Menu />;
}

function Menu() {
  return (
    <Page
      recordable
      onRefresh={() => getMe(dispatch, false, { force: true }).catch(leaveEndedSession)}
    >
      <SettingsHub />
    </Page>
  );
}

function Language() {
  useLocale();
  return (
    <Page recordable title={t('settings.language')} icon="ion/language-outline">
      <LanguagePickerSection />
    </Page>
  );
}

function Appearance() {
  const theme = useXeltoTheme();
  return (
    <Page recordable title={t('settings.appearance')} icon="ion/moon-outline">
      <ChoiceList<ThemeName>
        hint={t('settings.appearanceHint')}
        choices={[
          { value: 'light', label: t('settings.themeLight') },
          { value: 'dark', label: t('settings.themeGraphite') },
        ]}
        selected={theme.name}
        onChoose={(value) => void applyThemePreference(value).catch(() => undefined)}
      />
    </Page>
  );
}
