import type { ChartSetting } from '#/backend/types';
import type { TextKey } from '#/locale/texts';

export type PowerProfilePeriod = 'all' | 'week' | 'month' | 'year';

interface PeriodOption {
  value: PowerProfilePeriod;
  /** The weeks that are compared with those before. */
  groupCount: number;
  label: TextKey;
  description: TextKey;
}

export const POWER_PROFILE_PERIOD_OPTIONS: readonly PeriodOption[] = [
  {
    value: 'all',
    groupCount: 5200,
    label: 'parity.allRange',
    description: 'parity.allRangeHelp',
  },
  {
    value: 'week',
    groupCount: 1,
    label: 'display.sf95cdce37682',
    description: 'display.scf20fade2219',
  },
  {
    value: 'month',
    groupCount: 4,
    label: 'display.s3eae222b1a7c',
    description: 'display.s5400d127cff6',
  },
  {
    value: 'year',
    groupCount: 52,
    label: 'display.sce742d42a4be',
    description: 'display.sa4b3a79c0531',
  },
];

/** The period that a stored setting stands for; older ones hold only the number of weeks. */
export function resolvePowerProfilePeriod(
  setting: ChartSetting | null | undefined,
): PowerProfilePeriod {
  const { comparison_period: period, group_count = 1 } = setting ?? {};
  const weeks = Number(group_count);
  if (period === 'all' || weeks === 5200) return 'all';
  const stored = POWER_PROFILE_PERIOD_OPTIONS.find(({ value }) => value === period);
  if (stored) return stored.value;
  if (weeks >= 40) return 'year';
  return weeks >= 4 ? 'month' : 'week';
}

/** The whole setting with another period; everything else in it stays. */
export function withPowerProfilePeriod(
  setting: ChartSetting | null | undefined,
  period: PowerProfilePeriod,
): ChartSetting {
  const option = POWER_PROFILE_PERIOD_OPTIONS.find(({ value }) => value === period);
  return {
    ...setting,
    comparison_period: period,
    group_count: option?.groupCount,
    date_range: setting?.date_range ?? {},
  };
}
