import { type ReactElement, type ReactNode, useRef, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import type { ChartEntry } from '#/backend/types';
import { KeptChoices } from '#/charts/render/card/cardChoices';
import type { PowerProfileBarPress } from '#/charts/render/power/ChartPowerProfileBars';
import { CardEntranceOrder, EnterOnce } from '#/design/motion/cardEntrance';
import { RefreshableScrollView } from '#/design/sheets/RefreshableScrollView';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { compactDayText } from '#/locale/serverDay';
import { localeValue } from '#/locale/translate';
import { pageContent } from '#/shell/page/pageContent';
import { ChartInstanceCard } from '../card/ChartInstanceCard';
import { chartKey, type DashboardItem } from '../layout/items';
import type { DisplayRange } from '../range/ranges';

/** What the cards have in common. */
interface CardHost {
  range: number;
  dateRange: DisplayRange;
  periodicData?: unknown;
  onDatePress: (start: string, end: string) => void;
  onPowerProfileChange: (effort: PowerProfileBarPress) => void;
  onSettings: (entry: ChartEntry) => void;
  onRecalculate: (entry: ChartEntry) => void;
  /** Only where charts may be taken away. */
  onRemove?: (entry: ChartEntry) => void;
}

interface ChartCardsProps extends CardHost {
  /** In the order in which they are shown. */
  items: readonly DashboardItem[];
  charts: readonly ChartEntry[];
  /** The cards of the insights, by type. */
  insights?: Readonly<Record<string, ReactNode>>;
  refreshing: boolean;
  onRefresh: () => void;
  /** Stands in place of the cards where there are none. */
  empty?: ReactElement;
}

/** The next card moves up to where a removed one was: the second press of a pair isn't meant for it. */
const REST_AFTER_REMOVAL_MS = 500;

/** The cards of charts and insights; only those near the screen are drawn. */
export function ChartCards({
  items,
  charts,
  insights,
  refreshing,
  onRefresh,
  empty,
  onRemove,
  ...host
}: ChartCardsProps) {
  const removedAt = useRef(Number.NEGATIVE_INFINITY);
  const remove = (entry: ChartEntry) => {
    const now = performance.now();
    if (now - removedAt.current < REST_AFTER_REMOVAL_MS) return;
    removedAt.current = now;
    onRemove?.(entry);
  };
  const [choices] = useState(() => new Map<string, Map<string, unknown>>());
  const choicesIn = (key: string) => {
    const kept = choices.get(key) ?? new Map<string, unknown>();
    choices.set(key, kept);
    return kept;
  };
  const byKey = new Map(charts.map((entry) => [chartKey(entry), entry]));
  const card = ({ key, type }: DashboardItem) => {
    const entry = byKey.get(key);
    if (!entry) return insights?.[type];
    return <UserChart {...host} entry={entry} onRemove={onRemove && remove} />;
  };
  return (
    <FlatList
      data={items}
      keyExtractor={({ key }) => key}
      renderItem={({ item, index }) => (
        <CardEntranceOrder value={index}>
          <EnterOnce id={item.key}>
            <KeptChoices value={choicesIn(item.key)}>
              <RecordBoundary>{card(item)}</RecordBoundary>
            </KeptChoices>
          </EnterOnce>
        </CardEntranceOrder>
      )}
      initialNumToRender={3}
      maxToRenderPerBatch={2}
      windowSize={5}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={styles.cards}
      ListEmptyComponent={empty}
      renderScrollComponent={(scroll) => (
        <RefreshableScrollView {...scroll} refreshing={refreshing} onRefresh={onRefresh} />
      )}
    />
  );
}

/** Without the mark the days would change places where reading begins at the right. */
const periodOf = ({ start, end }: DisplayRange): string =>
  [start, end].map(compactDayText).join(localeValue('\u200F – ', ' – '));

function UserChart({
  entry,
  dateRange,
  onSettings,
  onRecalculate,
  onRemove,
  ...body
}: CardHost & { entry: ChartEntry }) {
  return (
    <ChartInstanceCard
      entry={entry}
      dateRange={dateRange}
      {...body}
      periodCaption={periodOf(dateRange)}
      onSettingsPress={() => onSettings(entry)}
      onRecalculate={entry.chart_type === 'pmc_report' ? () => onRecalculate(entry) : undefined}
      onRemove={onRemove && (() => onRemove(entry))}
    />
  );
}

const styles = StyleSheet.create({ cards: { ...pageContent, paddingTop: 4 } });
