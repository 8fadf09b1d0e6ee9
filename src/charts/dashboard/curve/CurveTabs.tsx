/*
 * Offers the kinds of curve as a row of tabs, with pace as an extra one where the parent handles
 * it. Pace isn't a peak type: it is the 'sd_peak' curve read in another way, so one choice is
 * reported through two callbacks. Names, icons and layout depend on the width and on whether the
 * tabs stand on the dashboard.
 */
import { DSSegmented } from '#/design/controls/DSSegmented';
import { Icon, type IconName } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import { type CurveKind, curveMetric } from './curveTexts';
import { PEAK_TYPES, type PeakType } from './peakTypes';

type Tab = PeakType | 'pace';

/**
 * The Record type demands an icon for each tab, so a new peak type doesn't compile without one.
 */
const ICONS: Record<Tab, IconName> = {
  pace: 'mci/run-fast',
  pw_peak: 'mci/lightning-bolt',
  hr_peak: 'ion/heart-outline',
  sd_peak: 'mci/speedometer',
  cd_peak: 'ion/sync-outline',
  eg_peak: 'ion/trending-up-outline',
};

/** Names longer than this don't fit a phone side by side: the row scrolls. */
const LONG_NAME = 7;

interface CurveTabsProps {
  kind: CurveKind;
  dashboard: boolean;
  width: number;
  label: string;
  availablePeakTypes?: readonly PeakType[];
  onPeakTypeChange: (type: PeakType) => void;
  onPaceSelectedChange?: (selected: boolean) => void;
}

export function CurveTabs({
  kind,
  dashboard,
  width,
  label,
  availablePeakTypes = PEAK_TYPES,
  onPeakTypeChange,
  onPaceSelectedChange,
}: CurveTabsProps) {
  // Filters the full list rather than using the given one, so the tabs keep their order however
  // the available types are sorted.
  const tabs: Tab[] = PEAK_TYPES.filter((type) => availablePeakTypes.includes(type));
  if (onPaceSelectedChange) tabs.push('pace');
  const nameOf = (tab: Tab): string => {
    // `pace: false` below asks for the plain name of each type, even while the pace is being
    // shown.
    if (tab === 'pace') return t('profileCurves.pace');
    if (!dashboard && kind.running && tab === 'sd_peak') return t('runningMetrics.paceLabel');
    return curveMetric({ ...kind, peakType: tab, pace: false });
  };
  return (
    <DSSegmented
      size="sm"
      scrollable={width < 600 && tabs.some((tab) => nameOf(tab).length > LONG_NAME)}
      accessibilityLabel={label}
      layout={dashboard && width < 600 ? 'stacked' : 'row'}
      options={tabs.map((tab) => ({
        value: tab,
        label: tab === 'cd_peak' && width < 300 ? t('metricTabs.cadenceShort') : nameOf(tab),
        accessibilityLabel: nameOf(tab),
        icon: dashboard
          ? (color: string) => <Icon name={ICONS[tab]} size={18} color={color} />
          : undefined,
      }))}
      value={kind.pace && onPaceSelectedChange ? 'pace' : kind.peakType}
      onChange={(tab) => {
        // Pace reports true and then 'sd_peak', as the card shows paces for that type only.
        // Another tab reports false first, so the pace doesn't stay chosen behind it.
        onPaceSelectedChange?.(tab === 'pace');
        onPeakTypeChange(tab === 'pace' ? 'sd_peak' : tab);
      }}
    />
  );
}
