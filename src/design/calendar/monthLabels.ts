import { t } from '#/locale/translate';

/** What the buttons around a month are called. */
export const monthLabels = () => ({
  previous: t('dsControls.previousMonth'),
  next: t('dsControls.nextMonth'),
  today: t('native.n9a8e4bfdd18e'),
  choose: t('dsControls.chooseMonth'),
  upload: t('headerParity.upload'),
});
