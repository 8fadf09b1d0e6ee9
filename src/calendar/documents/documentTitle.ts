import type { HealthDocument } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';

const titles = new Map<string, TextKey>([
  ['body_composition', 'display.s6914e120fb11'],
  ['blood_test', 'display.sf828b94913b3'],
  ['unknown', 'display.s39402c4d8636'],
]);

/** What kind of report it is; a kind that the app doesn't know is named as the server does. */
export function healthDocumentTitle({
  test_type: type,
}: Pick<HealthDocument, 'test_type'>): string {
  const kind = type || 'unknown';
  const key = titles.get(kind);
  return key ? t(key) : kind;
}
