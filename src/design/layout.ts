import { useMemo } from 'react';
import { useLocale } from '#/locale/useLocale';

const CONTENT_WIDTH = 712;

/**
 * Around whatever is read, chosen or filled in: on wide screens it stands in the middle, and only bars
 * and backgrounds go on to the edges.
 */
export const contentColumn = {
  width: '100%',
  maxWidth: CONTENT_WIDTH,
  alignSelf: 'center',
} as const;

/** Free at each side of the content in a window of this width. */
export const besideContent = (windowWidth: number): number =>
  Math.max(0, (windowWidth - CONTENT_WIDTH) / 2);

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
