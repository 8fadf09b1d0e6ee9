import type { ChartEntry } from '#/backend/types';
import { normPowerProfile } from '#/charts/render/data/powerProfile';
import type { PowerInterval } from '#/charts/render/data/powerProfileRanges';
import { Copy } from '#/design/feature/Copy';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { periodicChoice } from '../definitions';
import { PowerProfileReference } from './PowerProfileReference';

const LOAD = ['native.n62d570c8e15d', 'native.n6849daa6ac4f'] as const;

const NOTES = new Map<unknown, readonly TextKey[]>([
  [
    'pmc_report',
    [
      ...['performance.sharedTime', 'performance.pmcHint', 'native.n217c844fabad'],
      ...['native.nacaa26f88c62', 'native.nbfc84c7fb44a', 'native.nfc0038a8821f'],
      'native.nebe525304c3f',
    ] as const,
  ],
  ['power_profile', ['native.n3ceaa7815d73', 'native.na8bbd5932663']],
  ['time_in_zone', ['native.n20b26f618340', 'native.nb661eb5f482c']],
]);

interface ChartNotesProps {
  entry: ChartEntry;
  selectedDuration?: PowerInterval;
}

/** What a chart's guide says of the chart itself. */
export function ChartNotes({ entry, selectedDuration }: ChartNotesProps) {
  const { chart_type: type, setting, data } = entry;
  const isLoad = type === 'periodic_chart' && periodicChoice(setting).metric === 'tss_actual';
  return (
    <>
      {type === 'power_profile' && (
        <PowerProfileReference
          groups={normPowerProfile(data)}
          selectedDuration={selectedDuration}
        />
      )}
      {(isLoad ? LOAD : NOTES.get(type))?.map((key) => (
        <Copy key={key}>{t(key)}</Copy>
      ))}
    </>
  );
}
