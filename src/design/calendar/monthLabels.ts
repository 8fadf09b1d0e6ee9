import { localeValue, t } from '#/locale/translate';

/** What the buttons around a month are called. */
export const monthLabels = () => ({
  previous: localeValue('ماه قبل', 'Previous month'),
  next: localeValue('ماه بعد', 'Next month'),
  today: t('native.n9a8e4bfdd18e'),
  choose: localeValue('انتخاب ماه و سال', 'Choose month and year'),
  upload: t('headerParity.upload'),
});
