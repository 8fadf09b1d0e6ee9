import { type LocaleCode, t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { ChoiceList } from './ChoiceList';
import { localeLabels } from './localeLabels';

/** The app's languages; the chosen one is there at once. */
export function LanguagePickerSection() {
  const { locale, setLocale } = useLocale();
  return (
    <ChoiceList<LocaleCode>
      hint={t('settings.languageHint')}
      choices={(Object.keys(localeLabels) as LocaleCode[]).map((value) => ({
        value,
        label: t(localeLabels[value]),
      }))}
      selected={locale}
      onChoose={(value) => void setLocale(value).catch(() => undefined)}
    />
  );
}
