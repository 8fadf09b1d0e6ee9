import { t } from '#/locale/translate';
import { Toaster } from './Toaster';
import { uiErrorKind } from './uiErrorKind';

/** Tells of a failed read while what was known before stays on the screen. */
export function tellFailure(failure: unknown): void {
  const kind = uiErrorKind(failure);
  const [text1, text2] = [t(`uiStates.${kind}Title`), t(`uiStates.${kind}Body`)];
  Toaster({ type: 'error', text1, text2 }, failure);
}
