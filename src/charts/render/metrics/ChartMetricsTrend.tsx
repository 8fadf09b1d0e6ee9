import { View } from 'react-native';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import type { MetricSeries } from '../data/metrics';
import { NoValues } from '../kit/NoValues';
import { paletteColor } from '../palette';
import { hasReadings } from './geometry';
import { MetricPlot } from './MetricPlot';

interface ChartMetricsTrendProps {
  series: readonly MetricSeries[];
  /** Of each metric's drawing. */
  height?: number;
}

/** Weight, resting heart rate and other body metrics, one below the other. */
export function ChartMetricsTrend({ series, height = 220 }: ChartMetricsTrendProps) {
  const { locale } = useLocale();
  const shown = series.filter(({ points }) => hasReadings(points));
  return (
    // Names and dates are in the language.
    <View key={locale}>
      {shown.length === 0 && <NoValues>{t('native.n736460cb718e')}</NoValues>}
      {shown.map((each, at) => (
        <MetricPlot
          // Metrics of the athlete's own may lack an id.
          key={`${each.metric_type_id} ${each.name}`}
          series={each}
          color={paletteColor(at)}
          height={height}
        />
      ))}
    </View>
  );
}
