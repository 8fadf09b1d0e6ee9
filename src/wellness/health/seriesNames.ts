import type { HealthCopy } from './healthCopy';
import type { HealthSeries } from './healthTrends';

/** The name of a word of the server's, or the word itself where it has none. */
const named = (names: Record<string, string>, word: string): string =>
  Object.hasOwn(names, word) ? (names[word] ?? word) : word;

const joined = (parts: string[]): string => parts.filter(Boolean).join(' · ');

export const unitLabel = ({ unit }: HealthSeries, copy: HealthCopy): string =>
  named(copy.units, unit);

/** All that tells a series from others of its metric. */
export function sourceName(series: HealthSeries, copy: HealthCopy): string {
  const { provider, context, aggregation, metric } = series;
  return joined([
    named(copy.providers, provider),
    named(copy.contexts, context),
    named(copy.aggregations, aggregation),
    Object.hasOwn(copy.kinds, metric) ? named(copy.kinds, metric) : '',
  ]);
}

export interface SourceOption {
  value: string;
  label: string;
  accessibilityLabel: string;
}

/** The sources to choose from; a chosen one that has no data in the window stands first. */
export function sourceOptions(
  sources: readonly HealthSeries[],
  chosen: string | undefined,
  copy: HealthCopy,
): SourceOption[] {
  const options = sources.map((series): SourceOption => {
    const { id, provider } = series;
    const alone = sources.filter((each) => each.provider === provider).length === 1;
    const fullName = sourceName(series, copy);
    return {
      value: id,
      label: alone ? named(copy.providers, provider) : fullName,
      accessibilityLabel: fullName,
    };
  });
  if (!chosen || sources.some(({ id }) => id === chosen)) return options;
  const { unavailable } = copy;
  return [{ value: chosen, label: unavailable, accessibilityLabel: unavailable }, ...options];
}
