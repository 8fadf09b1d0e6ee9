import { t } from '#/locale/translate';

const keys = [
  'title',
  'subtitle',
  'invitation',
  'checkin',
  'record',
  'connect',
  'devices',
  'import',
  'coach',
  'addCoach',
  'findCoach',
] as const;

/** What the home says before the first workout, in the language in use. */
export const homeWelcomeCopy = () =>
  Object.fromEntries(keys.map((key) => [key, t(`homeWelcome.${key}`)])) as Record<
    (typeof keys)[number],
    string
  >;
