import { createContext, useContext } from 'react';
import { t } from '#/locale/translate';

/** What a chart is called, for those who can't see the title beside it. */
export const ChartName = createContext<string | undefined>(undefined);

/** Its name, and how it is used. */
export const useChartLabel = (): string =>
  [useContext(ChartName), t('performance.touchChart')].filter(Boolean).join('. ');
