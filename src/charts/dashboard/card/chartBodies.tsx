import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ChartEntry } from '#/backend/types';
import { chartAppearance } from '#/charts/render/bars/appearance';
import { ChartBars } from '#/charts/render/bars/ChartBars';
import { buildPeriodicInsight } from '#/charts/render/bars/insight';
import { normBars } from '#/charts/render/data/bars';
import { normDonut } from '#/charts/render/data/donut';
import { normMetricsChart } from '#/charts/render/data/metrics';
import { normPowerProfile } from '#/charts/render/data/powerProfile';
import type { PowerInterval } from '#/charts/render/data/powerProfileRanges';
import { normZonesByWeek } from '#/charts/render/data/zones';
import { isCut } from '#/charts/render/kit/days';
import type { ChartUnit } from '#/charts/render/kit/formats';
import { PmcWithPeaks } from '#/charts/render/load/PmcWithPeaks';
import {
  mergePeakData,
  type PmcReport,
  pmcReportToPeriodicData,
} from '#/charts/render/load/report';
import { mergePmcSettings } from '#/charts/render/load/settings';
import { buildPmcSummary } from '#/charts/render/load/summary';
import { ChartMetricsTrend } from '#/charts/render/metrics/ChartMetricsTrend';
import { ChartDonut } from '#/charts/render/plots/ChartDonut';
import { SportDurationDonut } from '#/charts/render/plots/SportDurationDonut';
import {
  ChartPowerProfileBars,
  type PowerProfileBarPress,
} from '#/charts/render/power/ChartPowerProfileBars';
import { ChartRunningProfile } from '#/charts/render/running/ChartRunningProfile';
import { ChartHrZones } from '#/charts/render/zones/ChartHrZones';
import { ChartStackedZones } from '#/charts/render/zones/ChartStackedZones';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { periodicChoice } from '../definitions';
import { CUSTOM_RANGE, type DisplayRange } from '../range/ranges';

export interface ChartBodyProps {
  entry: ChartEntry;
  /** The days that were asked for; -1 for dates of the user's own. */
  range: number;
  dateRange: DisplayRange;
  /** What a load chart borrows for its summary. */
  periodicData?: unknown;
  /** Stand in the load chart's own header. */
  headerActions?: ReactNode;
  onDatePress?: (start: string, end: string) => void;
  onPowerProfileChange?: (effort: PowerProfileBarPress) => void;
  onPowerProfileDurationSelect?: (interval: PowerInterval) => void;
  onSettingsPress?: () => void;
}

const LONGEST_WINDOW = 730;

/** The drawing of a chart, by its type. */
export function renderChartBody(props: ChartBodyProps): ReactNode {
  const { entry, dateRange } = props;
  switch (entry.chart_type) {
    case 'pmc_report':
      return <LoadBody {...props} />;
    case 'periodic_chart':
      return <PeriodicBody entry={entry} dateRange={dateRange} />;
    case 'power_profile':
      return <PowerBody {...props} />;
    case 'running_profile':
      return <ChartRunningProfile initialData={entry.data} dateRange={dateRange} />;
    case 'fitness_summery_report':
      return <SportsBody entry={entry} />;
    case 'time_in_zone':
      return <ZonesBody entry={entry} dateRange={dateRange} />;
    case 'metrics_chart':
      return <MetricsBody entry={entry} />;
    default:
      return <UnknownBody type={String(entry.chart_type)} />;
  }
}

function LoadBody({
  entry,
  range,
  dateRange,
  periodicData,
  headerActions,
  onDatePress,
}: ChartBodyProps) {
  const initialDays = range === CUSTOM_RANGE ? LONGEST_WINDOW : range;
  const settings = mergePmcSettings(entry.setting);
  const report = entry.data as PmcReport | undefined;
  const data = mergePeakData(
    pmcReportToPeriodicData(report, initialDays),
    periodicData as PmcReport | undefined,
    settings,
  );
  return (
    <PmcWithPeaks
      data={data}
      initialDays={initialDays}
      dateRange={dateRange}
      settings={settings}
      headerActions={headerActions}
      onDatePress={onDatePress}
      reportData={report}
    />
  );
}

const UNITS = new Map<string, ChartUnit>([
  ['total_time', 'time'],
  ['distance', 'km'],
  ['calories', 'kcal'],
  ['if_actual', 'intensity'],
]);

const SECONDS_IN_HOUR = 3600;

type DatedBodyProps = Pick<ChartBodyProps, 'entry' | 'dateRange'>;

/** A metric of the workouts by day, week or month. */
function PeriodicBody({ entry: { data, setting }, dateRange }: DatedBodyProps) {
  const { metric, group } = periodicChoice(setting);
  const appearance = chartAppearance(setting?.chart_appearance);
  const { actual } = buildPmcSummary(data as PmcReport, metric, group);
  const scale = metric === 'total_time' ? SECONDS_IN_HOUR : 1;
  const bars = actual.map((period) => ({
    label: period.startDate,
    value: period.y * scale,
    cut: isCut(period, dateRange),
  }));
  return (
    <ChartBars
      data={bars}
      color={appearance.color}
      height={appearance.height}
      appearance={appearance}
      unit={UNITS.get(metric) ?? 'number'}
      tssAxis={metric === 'tss_actual'}
      insight={appearance.insight ? buildPeriodicInsight(bars, metric, group) : undefined}
    />
  );
}

/** From metres to kilometres and from joules to kilojoules. */
const THOUSANDTHS = ['distance', 'distance_planned', 'work'];

/** How training divides among the sports. */
function SportsBody({ entry: { data, setting } }: { entry: ChartEntry }) {
  const metric = String(setting?.fitness_type ?? 'total_time');
  if (metric === 'total_time') return <SportDurationDonut data={normBars(data, 'duration')} />;
  const divisor = THOUSANDTHS.includes(metric) ? 1000 : 1;
  const rows = normBars(data, metric === 'tss_actual' ? 'tss' : metric).map(({ label, value }) => ({
    label,
    fitness_value: value / divisor,
  }));
  return <ChartDonut data={normDonut(rows, metric)} />;
}

function PowerBody({
  entry,
  onPowerProfileChange,
  onPowerProfileDurationSelect,
  onSettingsPress,
}: ChartBodyProps) {
  return (
    <ChartPowerProfileBars
      embedded
      data={normPowerProfile(entry.data)}
      onBarPress={onPowerProfileChange}
      onDurationSelect={(interval) => onPowerProfileDurationSelect?.(interval as PowerInterval)}
      onSettingsPress={onSettingsPress}
    />
  );
}

function ZonesBody({ entry, dateRange }: DatedBodyProps) {
  const weeks = normZonesByWeek(entry.data);
  return weeks.length > 0 ? (
    <ChartStackedZones data={weeks} height={280} read={dateRange} />
  ) : (
    <ChartHrZones />
  );
}

const MetricsBody = ({ entry }: { entry: ChartEntry }) => (
  <ChartMetricsTrend series={normMetricsChart(entry.data)} height={220} />
);

function UnknownBody({ type }: { type: string }) {
  const { textMuted: color } = useXeltoTheme();
  return (
    <View style={styles.unknown}>
      <ChartText style={[styles.unknownText, { color }]}>
        {[t('native.na689d9fbcb13'), type].join(' ')}
      </ChartText>
    </View>
  );
}

const styles = StyleSheet.create({
  unknown: { alignItems: 'center', paddingVertical: 24 },
  unknownText: { fontSize: 12 },
});
