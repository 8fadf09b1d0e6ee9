import { ApiService } from '#/backend/api/apiService';
import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';
import type { ChartEntry, Id } from '#/backend/types';
import { useKept } from '#/shell/requests/useKept';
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
  keys: readonly string[];
  insights: readonly OptionalInsight[];
}

const nothing: Layout = { keys: [], insights: [] };

async function readLayout(ownerId: Id): Promise<Layout> {
  const [keys, types] = await Promise.all([
    readList(layoutKey(ownerId)),
    readList(insightsKey(ownerId)),
  ]);
  return { keys, insights: types.filter(isInsight) };
}

/** How a viewer has arranged the dashboard, and which insights stand among its charts. */
export function useDashboardLayout(ownerId: Id) {
  const [{ keys, insights }, choose, { ready }] = useKept({
    key: layoutKey(ownerId),
    read: () => readLayout(ownerId),
    usual: nothing,
  });
  return {
    enabledInsights: insights,
    itemsOf: (charts: readonly ChartEntry[]) => dashboardItems(charts, insights, keys),
    setInsightEnabled(type: string, enabled: boolean): void {
      // Before the stored ones are known they would be overwritten.
      if (!ready || !isInsight(type)) return;
      choose(
        (before) => {
          const others = before.insights.filter((each) => each !== type);
          return { ...before, insights: enabled ? [...others, type] : others };
        },
        (layout) => writeList(insightsKey(ownerId), layout.insights),
      );
    },
    /** Takes the keys of all items. Nothing is stored unless the server takes the charts' order. */
    async saveLayout(next: readonly string[]): Promise<void> {
      const charts = next.filter((key) => key.startsWith('chart:'));
      const priorities = charts.map((key, index) => ({ id: Number(key.slice(6)), index }));
      if (priorities.length > 0) await ApiService.updatePriority({ priorities });
      await writeList(layoutKey(ownerId), next);
      choose((before) => ({ ...before, keys: next }));
    },
  };
}
