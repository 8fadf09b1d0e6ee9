import { t } from '#/locale/translate';

/** What the row of an athlete's setting says. */
export const menuText = (name: 'account' | 'zones' | 'metrics' | 'connections') => ({
  label: t(`athleteSettings.menu.${name}`),
  description: t(`athleteSettings.menu.${name}Desc`),
});
