import { useEffect, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';
import type { ChartEntry, Id } from '#/backend/types';
import { dashboardItems, OPTIONAL_PERFORMANCE_INSIGHTS, type OptionalInsight } from './items';

/** Each viewer has one order and one set of insights, whomever the dashboard is about. */
const layoutKey = (ownerId: Id) => `chart_layout_owner_v2_${ownerId}`;
const insightsKey = (ownerId: Id) => `performance_insights_owner_v2_${ownerId}`;

/** The texts of a stored list; it is kept as JSON in a text. */
async function readList(key: string): Promise<string[]> {
  try {
    const stored = await getFromStorage<unknown>({ key, defaultValue: '[]' });
    const list: unknown = Array.isArray(stored) ? stored : JSON.parse(String(stored));
    return Array.isArray(list) ? list.filter((each) => typeof each === 'string') : [];
  } catch {
    return [];
  }
}

const writeList = (key: string, list: readonly string[]) =>
  addToStorage({ key, value: JSON.stringify(list) });

const isInsight = (name: string): name is OptionalInsight =>
  (OPTIONAL_PERFORMANCE_INSIGHTS as readonly string[]).includes(name);

interface Layout {
  ownerId: Id;
  keys: readonly string[];
  insights: readonly OptionalInsight[];
}

/** How a viewer has arranged the dashboard, and which insights stand among its charts. */
export function useDashboardLayout(ownerId: Id) {
  const [held, setLayout] = useState<Layout>();
  const layout = held?.ownerId === ownerId ? held : undefined;
  const { keys = [], insights = [] } = layout ?? {};

  useEffect(() => {
    let wanted = true;
    void Promise.all([layoutKey, insightsKey].map((key) => readList(key(ownerId)))).then(
      ([stored = [], types = []]) => {
        if (wanted) setLayout({ ownerId, keys: stored, insights: types.filter(isInsight) });
      },
    );
    return () => {
      wanted = false;
    };
  }, [ownerId]);

  return {
    enabledInsights: insights,
    itemsOf: (charts: readonly ChartEntry[]) => dashboardItems(charts, insights, keys),
    setInsightEnabled(type: string, enabled: boolean): void {
      // Before the stored ones are known they would be overwritten.
      if (!layout || !isInsight(type)) return;
      const others = insights.filter((each) => each !== type);
      const next = enabled ? [...others, type] : others;
      setLayout({ ...layout, insights: next });
      void writeList(insightsKey(ownerId), next).catch(() => undefined);
    },
    /** Takes the keys of all items. Nothing is stored unless the server takes the charts' order. */
    async saveLayout(next: readonly string[]): Promise<void> {
      const charts = next.filter((key) => key.startsWith('chart:'));
      const priorities = charts.map((key, index) => ({ id: Number(key.slice(6)), index }));
      if (priorities.length > 0) await ApiService.updatePriority({ priorities });
      await writeList(layoutKey(ownerId), next);
      setLayout({ ownerId, keys: next, insights });
    },
  };
}
