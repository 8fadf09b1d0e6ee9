import { Fragment, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { answerRecord } from '#/backend/api/readers';
import type { AdvancedPerformance, Id } from '#/backend/types';
import { useLocale } from '#/locale/useLocale';
import { useAnswer } from '#/shell/requests/useAnswer';
import type { OptionalInsight } from '../layout/items';
import { PowerDurationCard, type PowerDurationCardProps } from './PowerDurationCard';
import { AnaerobicReserve, Durability, EstimatedFtp } from './PowerInsights';
import { PERFORMANCE_INSIGHTS, type PerformanceInsight } from './types';

type InsightCards = Partial<Record<PerformanceInsight, ReactNode>>;

interface PerformanceInsightWidgetsProps
  extends Pick<
    PowerDurationCardProps,
    'userId' | 'initialCurveComparison' | 'currentCurveLabel' | 'initialCurveMetric'
  > {
  /** The first and the last day that the cards are about. */
  startDate: string;
  endDate: string;
  enabledInsights?: readonly OptionalInsight[];
  powerDurationEnabled?: boolean;
  onRemoveInsight?: (type: PerformanceInsight) => void;
  /** The card of the annual plan, for where it can be enabled. */
  annualPlan?: ReactNode;
  /** Puts the cards where they belong; else they stand one below the other. */
  renderCards?: (cards: InsightCards) => ReactNode;
}

/** The analysis cards of an athlete's training over some days. */
export function PerformanceInsightWidgets({
  userId,
  startDate,
  endDate,
  enabledInsights = [],
  powerDurationEnabled = true,
  onRemoveInsight,
  annualPlan,
  renderCards = inOrder,
  ...curve
}: PerformanceInsightWidgetsProps) {
  useLocale();
  const [shortest, setShortest] = useState(300);
  const shown = (type: OptionalInsight) => enabledInsights.includes(type);
  const analysed = (['estimated_ftp', 'durability', 'w_prime'] as const).some(shown);
  const performance = useAnswer({
    ask: analysed ? [userId, startDate, endDate, shortest].join(' ') : undefined,
    about: String(userId),
    athleteId: userId,
    read: (signal) => readPerformance(userId, startDate, endDate, shortest, signal),
  });
  return renderCards({
    annual_monitoring: shown('annual_monitoring') && annualPlan,
    power_duration: powerDurationEnabled && (
      <PowerDurationCard
        {...curve}
        userId={userId}
        range={{ start: startDate, end: endDate }}
        onRemove={onRemoveInsight && (() => onRemoveInsight('power_duration'))}
      />
    ),
    estimated_ftp: shown('estimated_ftp') && (
      <EstimatedFtp performance={performance} shortest={shortest} onShortest={setShortest} />
    ),
    durability: shown('durability') && <Durability performance={performance} />,
    w_prime: shown('w_prime') && <AnaerobicReserve performance={performance} />,
  });
}

async function readPerformance(
  userId: Id,
  start_date: string,
  end_date: string,
  eftp_min_duration: number,
  signal: AbortSignal,
): Promise<AdvancedPerformance> {
  const query = { start_date, end_date, eftp_min_duration };
  return answerRecord(await ApiService.getAdvancedPerformance(userId, query, { signal })) ?? {};
}

const inOrder = (cards: InsightCards): ReactNode => (
  <View testID="insights" style={styles.cards}>
    {PERFORMANCE_INSIGHTS.map((type) => (
      <Fragment key={type}>{cards[type]}</Fragment>
    ))}
  </View>
);

const styles = StyleSheet.create({ cards: { gap: 10 } });
