import { textIn } from '#/locale/texts';
import { getLocale, t } from '#/locale/translate';
import type { HealthSeries } from './healthTrends';

/** The name of a word of the server's; where it has none, mostly the word itself. */
const named = (kind: string, word: string, otherwise = word): string =>
  textIn(`health.${kind}.${word}`, getLocale()) ?? otherwise;

const joined = (parts: string[]): string => parts.filter(Boolean).join(' · ');

export const unitLabel = ({ unit }: HealthSeries): string => named('units', unit);

/** All that tells a series from others of its metric. */
export function sourceName(series: HealthSeries): string {
  const { provider, context, aggregation, metric } = series;
  return joined([
    named('providers', provider),
    named('contexts', context),
    named('aggregations', aggregation),
    named('kinds', metric, ''),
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
): SourceOption[] {
  const options = sources.map((series): SourceOption => {
    const { id, provider } = series;
    const alone = sources.filter((each) => each.provider === provider).length === 1;
    const fullName = sourceName(series);
    return {
      value: id,
      label: alone ? named('providers', provider) : fullName,
      accessibilityLabel: fullName,
    };
  });
  if (!chosen || sources.some(({ id }) => id === chosen)) return options;
  const unavailable = t('health.unavailable');
  return [{ value: chosen, label: unavailable, accessibilityLabel: unavailable }, ...options];
}
