import { t } from '#/locale/translate';
import { ofEach } from '#/platform/ofEach';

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
export const homeWelcomeCopy = () => ofEach(keys, (key) => t(`homeWelcome.${key}`));
