import { t } from '#/locale/translate';

const icons = {
  account: 'ion/person-outline',
  zones: 'ion/pulse-outline',
  metrics: 'ion/bar-chart-outline',
  connections: 'ion/link-outline',
} as const;

/** What the row of an athlete's setting shows. */
export const menuRow = (name: keyof typeof icons) => ({
  label: t(`athleteSettings.menu.${name}`),
  description: t(`athleteSettings.menu.${name}Desc`),
  icon: icons[name],
});
