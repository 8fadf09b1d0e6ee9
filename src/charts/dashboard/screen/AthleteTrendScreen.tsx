import { useAppSelector } from '#/backend/store/store';
import { useScreen } from '#/shell/navigation/useScreen';
import { positiveNumber } from '#/workout-model/numbers';
import { isDedicatedMetric, metricOfRoute } from '../dedicated/athleteCharts';
import { type ChartInserts, ChartsScreen } from './ChartsScreen';

/** One trend of an athlete, whom the route names: load and form, stress, distance, time or metrics. */
export function AthleteTrendScreen({ inserts }: { inserts: ChartInserts }) {
  const { name, params } = useScreen<'readinessChart'>();
  const known = useAppSelector(({ athlete, Me }) => athlete?.id ?? Me?.user?.id);
  const { athleteId = known, metric } = params ?? {};
  return (
    <ChartsScreen
      inserts={inserts}
      chartUserId={positiveNumber(athleteId)}
      dedicatedMetric={isDedicatedMetric(metric) ? metric : metricOfRoute(name)}
    />
  );
}
