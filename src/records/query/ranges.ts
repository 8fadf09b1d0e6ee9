import { phoneDay, type ServerDay } from '#/locale/serverDay';
import type { TextKey } from '#/locale/texts';

export interface RecordRangeOption {
  id: string;
  /** A year stands as it is. */
  label: TextKey | `${number}`;
  /** The key of the heading that this option begins a section with. */
  group?: TextKey;
}

/** The periods that records are asked for; the years are those of `recordRangeOptions`. */
export const RECORD_RANGE_OPTIONS: readonly RecordRangeOption[] = [
  { id: 'd7', label: 'native.n92a2806bdee4', group: 'native.n9ec36e0934cf' },
  { id: 'd14', label: 'native.n6be85c056a40' },
  { id: 'd30', label: 'native.n2383650f4533' },
  { id: 'd90', label: 'native.na8879ca1b534' },
  { id: 'd180', label: 'native.nca6447f56124' },
  { id: '12m', label: 'native.n080c3a8e753d', group: 'native.nd2756c803185' },
  { id: 'all', label: 'native.n1675908667c3' },
  { id: 'custom', label: 'native.nba9227f6c947' },
];

const YEARS = 5;

/** All of them with the last years, as they are today. */
export function recordRangeOptions(today: ServerDay = phoneDay()): RecordRangeOption[] {
  const year = Number(today.slice(0, 4));
  const years = Array.from({ length: YEARS }, (_, before) => {
    const label = `${year - before}` as const;
    return {
      id: `y${label}`,
      label,
      ...(before === 0 && { group: 'native.naf43051448e5' as const }),
    };
  });
  return [...RECORD_RANGE_OPTIONS, ...years];
}

export interface CustomRange {
  start: ServerDay;
  end: ServerDay;
}

/** Twelve months back; the day after where the year before has no 29 February. */
function yearBefore(day: ServerDay): ServerDay {
  const [year = 0, month = 1, date = 1] = day.split('-').map(Number);
  return phoneDay(new Date(year - 1, month - 1, date, 12));
}

export function defaultCustomDateRange(today: ServerDay = phoneDay()): CustomRange {
  return { start: yearBefore(today), end: today };
}
