import { t } from '#/locale/translate';
import type { ToastMessage } from '#/shell/chrome/Toaster';
import { manualEntryError } from '../entry/manualEntry';
import { wrongFigure } from './figures';
import { keepsEntry } from './formBody';
import { type FormState, isFuture, isQuickEntry, knownSport } from './formState';
import { figureLabel } from './summaryRows';

/** Why the form can't be saved as it stands. A workout needs an athlete whose it is. */
export function whatIsWrong(
  state: FormState,
  hasOwner: boolean,
): Pick<ToastMessage, 'text1' | 'text2'> | undefined {
  const { workoutType, entry, title, figures } = state;
  const quick = isQuickEntry(state);
  const code =
    quick &&
    !keepsEntry(state) &&
    manualEntryError(workoutType?.id, entry.minutes, entry.kilometers, entry, isFuture(state));
  if (code) return { text1: t(`manualEntry.${code}Error`) };
  // A new quick entry is called by its sport.
  if (!title.trim() && !(quick && state.inlineEditing && knownSport(workoutType)?.name)) {
    return { text1: t('native.nb876b8c46e17'), text2: t('native.n4037282a49b2') };
  }
  const wrong = wrongFigure(figures);
  if (wrong) {
    return { text1: figureLabel(wrong), text2: t('workoutBuilder.intensityInputs.numberRequired') };
  }
  if (hasOwner) return undefined;
  return { text1: t('native.n28954419dfe6'), text2: t('native.n773563281486') };
}
