import { lazy, Suspense } from 'react';
import type { RingConnectionState } from '#/shell/chrome/deviceConnections';
import type { RingMetric } from './ringMetrics';

const RingAnalytics = lazy(async () => ({
  default: (await import('./RingAnalytics')).RingAnalytics,
}));

interface RingAnalyticsSheetProps {
  ring: RingConnectionState;
  /** The one that it opens with. */
  metric?: RingMetric;
  onClose: () => void;
}

/** The charts of the account's ring, which are loaded when they are first opened. */
export function RingAnalyticsSheet({ ring, metric = 'pulse', onClose }: RingAnalyticsSheetProps) {
  const { history, stepGoal, saveStepGoal } = ring;
  if (!history) return null;
  return (
    <Suspense>
      <RingAnalytics {...{ history, stepGoal, saveStepGoal, onClose }} initialMetric={metric} />
    </Suspense>
  );
}
