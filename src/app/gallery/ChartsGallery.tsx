/*
 * Shows the design kit's chart cards, bare charts, rings and tiles with fixed numbers, many of
 * them picked as edge cases. The same few arrays feed most samples, so one series can be compared
 * across components. Only the focused point and the selected bar group are state; the rest is
 * constant or depends on the locale.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  XeltoAnnotatedLineCard,
  XeltoBarCard,
  XeltoFillLineCard,
  XeltoGroupedBarCard,
  XeltoHighlightedBarCard,
  XeltoKpiSparklineCard,
  XeltoLineCard,
} from '#/design/kit/chartCards';
import { XeltoProgressRing, XeltoRadialMetric } from '#/design/kit/ring';
import { XeltoKpi, XeltoMetricTile } from '#/design/kit/tiles';
import { XeltoBarChart } from '#/design/kit/XeltoBarChart';
import { XeltoTrendChip } from '#/design/kit/XeltoChartCard';
import { XeltoAreaChart, XeltoLineChart } from '#/design/kit/XeltoLineChart';
import { XeltoSparkline } from '#/design/kit/XeltoSparkline';
import { XeltoWorkoutZonesRtl } from '#/design/kit/XeltoWorkoutZones';
import { localeValue } from '#/locale/translate';
import { Sample } from './Sample';

/**
 * Eight values with the highest, 92, at index 7; the annotated card's peakIndex and peak label are
 * written out by hand and must follow if this changes.
 */
const load = [42, 55, 48, 70, 66, 81, 74, 92];
/**
 * Crosses zero and ends at its lowest, -12, so the line card has to draw below zero. Its axis
 * labels 92, 40 and -12 are the joint maximum, the middle and the minimum of both series.
 */
const form = [12, 8, 10, -4, 2, -9, 4, -12];
/**
 * Wraps bare numbers in the point objects a series takes. Without a second colour, `color2` is
 * present but undefined.
 */
const line = (values: number[], color: string, color2?: string) => ({
  data: values.map((value) => ({ value })),
  color,
  color2,
});
/**
 * Four labels for eight values: they mark a position along the axis, not single points.
 */
const days = ['1', '8', '15', '22'];

/**
 * The bounds follow from the index, giving 0 to 29, 30 to 59, 60 to 89 and 90 to 119 without gap
 * or overlap. The percentages add up to 100 but are not computed from the seconds. The last time,
 * 3725 seconds, is 1:02:05, so a duration above an hour is covered too.
 */
const zones = [
  { percent: 12, seconds: 435, label: 'Zone 90-120' },
  { percent: 41, seconds: 1490, label: 'Zone 120-140' },
  { percent: 30, seconds: 1090, label: 'Tempo' },
  { percent: 17, seconds: 3725, label: 'Zone 160-190' },
].map(({ percent, seconds, label }, at) => ({
  label,
  percent_in_zone: percent,
  time_in_seconds: seconds,
  minimum: at * 30,
  maximum: at * 30 + 29,
}));

export function ChartsGallery() {
  // Starts on a point that has a marker but no label: markers fall on indexes 0, 3 and 6, labels
  // on the even ones.
  const [focused, setFocused] = useState<number | undefined>(3);
  // Undefined means no group is selected. Pressing the selected group again goes back to that, and
  // pressing another one moves the selection.
  const [group, setGroup] = useState<number | undefined>(1);
  // localeValue takes the Persian text first and the English second; the same call also picks the
  // direction of the fill line card.
  const title = localeValue('بار تمرین ۴ هفته', 'Training load, 4 weeks');
  const eyebrow = localeValue('عملکرد', 'Performance');
  // The colours repeat those of the series in the line card and the bars in the grouped card, so a
  // change has to be made in each place.
  const legend = [
    { label: localeValue('بار', 'Load'), color: '#29D4C6' },
    { label: localeValue('فرم', 'Form'), color: '#DF2063', round: true },
  ];
  // Only the first five loads are used by the bar samples. The `?? 0` satisfies the type of an
  // indexed read and takes effect only if there are more labels than loads.
  const weekdays = ['1', '2', '3', '4', '5'];
  // Several inputs are deliberately awkward: a series of zeros, a series of one point, a NaN among
  // the sparkline's points, a metric of 0, a trend without direction, and rings at 0 and 130. The
  // reference line at 110 lies above the highest load of 92, so it has to fit in the scale as
  // well. In the grouped bars `12.34 * at` gives 0 for the first group and then fractions such as
  // 24.68.
  return (
    <>
      <Sample title="XeltoLineCard, XeltoLineChart: linear, flat, one point, trace">
        <XeltoLineCard
          eyebrow={eyebrow}
          title={title}
          legend={legend}
          subtitle={localeValue('هر روز تا 12 آبان', 'Every day')}
          series={[
            { ...line(load, '#29D4C6', '#2C7BD4'), filled: true },
            { ...line(form, '#DF2063'), dashed: true },
          ]}
          xAxisLabels={days}
          yAxisLabels={['92', '40', '-12']}
          tracePoint={{ x: 0.6, value: 50 }}
        />
        <XeltoLineChart
          height={90}
          interpolation="linear"
          series={[line([0, 0, 0], '#1FAE63', '#2C7BD4'), line([1], '#DF2063')]}
        />
        <XeltoAreaChart data={load} color="#8E7BF0" color2="#DF2063" />
      </Sample>
      <Sample title="XeltoAnnotatedLineCard">
        <XeltoAnnotatedLineCard
          title={title}
          legend={legend}
          metric={92}
          unit="TSS"
          trend={{ value: '12%', direction: 'up' }}
          series={[{ ...line(load, '#2C7BD4', '#29D4C6'), peakIndex: 7, peakLabel: '92 TSS' }]}
          referenceLines={[{ y: 110, label: 'FTP', color: '#FF6B3D' }]}
          xAxisLabels={days}
          yAxisLabels={['110', '55', '0']}
        />
      </Sample>
      <Sample title="XeltoFillLineCard">
        <XeltoFillLineCard
          title={title}
          eyebrow={eyebrow}
          dir={localeValue('rtl', 'ltr')}
          focusedIndex={focused}
          onIndexPress={setFocused}
          data={load.map((value, at) => ({
            value,
            marker: at % 3 === 0,
            label: at % 2 ? undefined : String(at + 1),
          }))}
        />
      </Sample>
      <Sample title="XeltoKpiSparklineCard, XeltoSparkline">
        <XeltoKpiSparklineCard
          eyebrow={eyebrow}
          metric={0}
          unit="km"
          trend={{ value: '3%' }}
          data={load}
        />
        <XeltoSparkline points={[5, Number.NaN, 9, 4]} accent="green" showGrid endDot />
      </Sample>
      <Sample title="XeltoBarCard, XeltoGroupedBarCard, XeltoBarChart, XeltoHighlightedBarCard">
        <XeltoBarCard
          title={title}
          height={120}
          data={weekdays.map((label, at) => ({ label, value: load[at] ?? 0 }))}
        />
        <XeltoGroupedBarCard
          title={title}
          legend={legend}
          chartHeight={140}
          selectedGroupIndex={group}
          onGroupPress={(at) => setGroup(at === group ? undefined : at)}
          data={weekdays.map((label, at) => ({
            label,
            bars: [
              { value: load[at] ?? 0, color: '#29D4C6' },
              { value: 12.34 * at, color: '#DF2063', color2: '#8E7BF0' },
            ],
          }))}
        />
        <XeltoBarChart
          chartHeight={120}
          yAxisWidth={44}
          zones={[
            { min: 0, max: 60, label: localeValue('سبک', 'Easy') },
            { min: 60, max: 100, label: localeValue('سنگین', 'Hard') },
          ]}
          groups={weekdays.map((label, at) => ({ label, bars: [{ value: load[at] ?? 0 }] }))}
        />
        <XeltoHighlightedBarCard
          title={title}
          metric="92"
          data={weekdays.map((label, at) => ({ label, value: load[at] ?? 0 }))}
        />
      </Sample>
      <Sample title="XeltoWorkoutZonesRtl">
        <XeltoWorkoutZonesRtl
          hrZones={zones}
          pwZones={zones}
          threshold={{ lt_hr: 168, ftp: 250 }}
        />
      </Sample>
      <Sample title="XeltoRadialMetric, XeltoProgressRing" row>
        <XeltoRadialMetric value={72} label={localeValue('آمادگی', 'Ready')} />
        <XeltoProgressRing value={0} accent="blue" />
        <XeltoProgressRing value={130} accent="green" label="Form" />
      </Sample>
      <Sample title="XeltoKpi, XeltoMetricTile, XeltoTrendChip" row>
        <XeltoKpi
          label={eyebrow}
          value="12.5"
          accent="cyan"
          foot={<XeltoTrendChip value="4%" direction="up" />}
        />
        <View style={styles.tile}>
          <XeltoMetricTile label="FTP" value={250} unit="W" accent="ember" />
        </View>
      </Sample>
    </>
  );
}

const styles = StyleSheet.create({ tile: { width: 150 } });
