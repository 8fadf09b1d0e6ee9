/*
 * Passes a ring's history and step goal on to RingAnalytics, and renders nothing for a ring
 * without a history.
 */
import type { RingConnectionState } from '#/shell/chrome/deviceConnections';
import { lateSheet } from '#/shell/late/lateSheet';
import type { RingMetric } from './ringMetrics';

/**
 * The import stands inside the function, so the module is requested when lateSheet calls it, not
 * when this one loads.
 */
const RingAnalytics = lateSheet(async () => (await import('./RingAnalytics')).RingAnalytics);

interface RingAnalyticsSheetProps {
  ring: RingConnectionState;
  /** The one that it opens with. */
  metric?: RingMetric;
  onClose: () => void;
}

/** The charts of the account's ring. */
export function RingAnalyticsSheet({ ring, metric = 'pulse', onClose }: RingAnalyticsSheetProps) {
  const { history, stepGoal, saveStepGoal } = ring;
  if (!history) return null;
  return (
    <RingAnalytics
      history={history}
      stepGoal={stepGoal}
      saveStepGoal={saveStepGoal}
      onClose={onClose}
      initialMetric={metric}
    />
  );
}
