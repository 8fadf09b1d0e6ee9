import { type LocaleCode, t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Toaster } from '#/shell/chrome/Toaster';
import { uiErrorKind } from '#/shell/chrome/uiErrorKind';
import { ChoiceList } from './ChoiceList';
import { localeLabels } from './localeLabels';

/** Browsers fetch the texts of a language when it is first chosen. */
function sayWhy(failure: unknown): void {
  const kind = uiErrorKind(failure);
  const [text1, text2] = [t(`uiStates.${kind}Title`), t(`uiStates.${kind}Body`)];
  Toaster({ type: 'error', text1, text2 });
}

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
      onChoose={(value) => void setLocale(value).catch(sayWhy)}
    />
  );
}
