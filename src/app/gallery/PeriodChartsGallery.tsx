/*
 * Draws the charts of training periods from fixed samples, with long, short and empty data for
 * several of them. The samples are built once when the module loads, so the charts get the same
 * objects on every render. Most samples are plain elements in PeriodChartsGallery; RunningSamples
 * is a component of its own because it holds the chosen view, and a press there renders only that
 * part again.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChartMetricsTrend } from '#/charts/render/metrics/ChartMetricsTrend';
import { ChartPeriodic } from '#/charts/render/periodic/ChartPeriodic';
import { ChartDonut } from '#/charts/render/plots/ChartDonut';
import { DataPlot } from '#/charts/render/plots/DataPlot';
import { SportDurationDonut } from '#/charts/render/plots/SportDurationDonut';
import { ChartPowerProfileBars } from '#/charts/render/power/ChartPowerProfileBars';
import { ChartRunningProfile } from '#/charts/render/running/ChartRunningProfile';
import { RUNNING_PROFILE_VIEWS } from '#/charts/render/running/profile';
import { RunningRecord } from '#/charts/render/running/RunningRecord';
import { Action } from '#/design/feature/Action';
import {
  bodyMetrics,
  dailyLoad,
  dailyWeights,
  powerProfile,
  runningProfile,
  sportShares,
  sportTimes,
  weeklySeries,
} from './periodSamples';
import { Sample } from './Sample';

const halfYear = weeklySeries(26);
const twoYears = weeklySeries(104);
const oneWeek = weeklySeries(1);
const load = dailyLoad(365);
/**
 * Goes with load alone: the other ChartPeriodic samples pass series and no settings.
 */
const loadSettings = {
  pmc: { show_TSS: true, show_form_TSB_fill: true },
  workout_summery: { show_workout_summery: false },
};
/**
 * Twelve weeks, a single period and two years of weeks, for few, one and many bars.
 */
const power = { week: powerProfile(12), all: powerProfile(1), years: powerProfile(104) };
const months = ['1', '2', '3', '4', '5', '6', '7', '8'];
/**
 * Values line up with months by index, so each list needs eight entries. The null keeps the third
 * month's place where best has no value.
 */
const peaks = [
  { key: 'best', label: 'Best', values: [310, 322, null, 318, 331, 340, 336, 345] },
  { key: 'mean', label: 'Mean', values: [280, 285, 290, 284, 300, 305, 301, 312] },
];
/**
 * Built from the mean series by its position, so the order of peaks matters. The first mean of 280
 * gives a low of 240; the best series would turn its null into -40.
 */
const band = {
  low: peaks[1]?.values.map((value) => (value ?? 0) - 40) ?? [],
  high: [] as number[],
};
// Filled in a second step because an object literal can't read its own low. The first month gets
// 270, so the band ends 10 below the mean line.
band.high = band.low.map((value) => value + 30);

export function PeriodChartsGallery() {
  return (
    <>
      <Sample title="ChartPeriodic: half a year of weeks">
        <ChartPeriodic series={halfYear} />
      </Sample>
      <Sample title="Two years">
        <ChartPeriodic series={twoYears} />
      </Sample>
      <Sample title="A load chart's own series, with form">
        <ChartPeriodic data={load} settings={loadSettings} />
      </Sample>
      <Sample title="One week, narrow; nothing">
        <View style={styles.narrow}>
          <ChartPeriodic series={oneWeek} />
        </View>
        <ChartPeriodic series={[]} height={80} />
      </Sample>
      <Sample title="ChartMetricsTrend">
        <ChartMetricsTrend series={bodyMetrics} />
      </Sample>
      <Sample title="Daily weights of two years; nothing">
        <ChartMetricsTrend series={dailyWeights} />
        <ChartMetricsTrend series={[]} />
      </Sample>
      <Sample title="DataPlot">
        <DataPlot labels={months} series={peaks} band={band} />
        <DataPlot labels={months} series={peaks} bars />
      </Sample>
      <Sample title="ChartDonut, SportDurationDonut">
        <ChartDonut data={sportShares} />
        <ChartDonut data={[]} />
        <SportDurationDonut data={sportTimes} />
        <SportDurationDonut data={[]} />
      </Sample>
      <PowerSamples />
      <RunningSamples />
    </>
  );
}

function PowerSamples() {
  // Some charts get a press handler that does nothing, the others none, so both forms of the props
  // are shown.
  return (
    <Sample title="ChartPowerProfileBars: twelve weeks, one period, two years, nothing">
      <ChartPowerProfileBars data={power.week} onBarPress={() => undefined} />
      <ChartPowerProfileBars data={power.all} />
      <ChartPowerProfileBars data={power.years} />
      <ChartPowerProfileBars data={[]} onSettingsPress={() => undefined} />
    </Sample>
  );
}

function RunningSamples() {
  // An index into RUNNING_PROFILE_VIEWS, not a name. The modulo brings it from the last view back
  // to the first, and the fallbacks below cover an index that the type can't rule out.
  const [view, setView] = useState(0);
  return (
    <Sample title="ChartRunningProfile: nobody's, and a record">
      <ChartRunningProfile dateRange={{ start: '2026-01-01', end: '2026-03-31' }} />
      <Action
        label={RUNNING_PROFILE_VIEWS[view] ?? ''}
        onPress={() => setView((view + 1) % RUNNING_PROFILE_VIEWS.length)}
      />
      <RunningRecord record={runningProfile} view={RUNNING_PROFILE_VIEWS[view] ?? 'world'} />
    </Sample>
  );
}

const styles = StyleSheet.create({ narrow: { width: 200 } });
