import { t } from '#/locale/translate';

/** What a failure says of itself; a full phone has no words for people. */
export function failureText(failure: unknown): string {
  if ((failure as { code?: unknown } | null)?.code === 'ENOSPC') {
    return t('nearby.error.storageFull');
  }
  return (failure instanceof Error && failure.message) || String(failure);
}
