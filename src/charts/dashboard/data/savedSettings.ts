import { registerSignOutStep } from '#/backend/session/signOutSteps';
import type { ChartEntry, ChartSetting } from '#/backend/types';

/**
 * A setting is saved whole. Until a list arrives that was asked for afterwards, what was saved last
 * stands here for every screen, or the next change would write the older values back.
 */
const saved = new Map<number, { setting: ChartSetting; at: number }>();

let steps = 0;

registerSignOutStep('store', () => saved.clear());

/** When a list is asked for, in the order of the saves. */
export const startOfRead = (): number => (steps += 1);

export function keepSetting(chartId: number, setting: ChartSetting): void {
  saved.set(chartId, { setting, at: (steps += 1) });
}

/** The chart with the setting that the server has by now. */
export function withNewestSetting(entry: ChartEntry, readAt: number): ChartEntry {
  const newest = saved.get(entry.chart_id);
  return newest && newest.at > readAt ? { ...entry, setting: newest.setting } : entry;
}
