import { t } from '#/locale/translate';
import { lapTitle } from '../rows/laps';
import { formatPeakSelectionTitle } from '../rows/peaks';
import type { AnalysisSelection } from '../selection';

/** What a selected stretch is called in the language of the moment. */
export function selectionTitle({ sourceItem, splitNumber }: AnalysisSelection): string {
  if (splitNumber !== undefined) return `${t('runningSplits.kilometre')} ${splitNumber}`;
  if (!sourceItem) return t('native.nc83c9020a828');
  return 'lap' in sourceItem ? lapTitle(sourceItem) : formatPeakSelectionTitle(sourceItem);
}
