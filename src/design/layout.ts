import { useMemo } from 'react';
import { useLocale } from '#/locale/useLocale';

export interface AppLayout {
  row: { direction: 'ltr'; flexDirection: 'row' | 'row-reverse' };
  textAlign: 'left' | 'right';
  /** Points back in the reading direction. */
  chevronBackIcon: 'chevron-back' | 'chevron-forward';
  /** Points on, as at the end of a row that opens something. */
  chevronForwardIcon: 'chevron-back' | 'chevron-forward';
}

/** The native layout runs left to right in every language: a screen mirrors itself with these. */
export const buildAppLayout = (isRtl: boolean): AppLayout => ({
  row: { direction: 'ltr', flexDirection: isRtl ? 'row-reverse' : 'row' },
  textAlign: isRtl ? 'right' : 'left',
  chevronBackIcon: isRtl ? 'chevron-forward' : 'chevron-back',
  chevronForwardIcon: isRtl ? 'chevron-back' : 'chevron-forward',
});

export function useAppLayout(): AppLayout {
  const { isRtl } = useLocale();
  return useMemo(() => buildAppLayout(isRtl), [isRtl]);
}
