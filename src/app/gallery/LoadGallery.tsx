/*
 * Shows the training load chart over reports of different length and completeness. A sample names
 * a report and its settings; LoadChart looks up the report and its number of days under that name,
 * and passes the report both converted and as it is. What is pressed on the chart is printed
 * beneath it, which makes the callbacks visible.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import type { ChartGrouping } from '#/charts/render/kit/days';
import { PmcWithPeaks } from '#/charts/render/load/PmcWithPeaks';
import { pmcReportToPeriodicData } from '#/charts/render/load/report';
import { trainingReport } from '#/charts/render/load/reports.fixture';
import type { PartialPmcSettings, SummaryMetric } from '#/charts/render/load/settings';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { Sample } from './Sample';

/**
 * Built once, when the module loads. The incomplete reports are made by destructuring: the named
 * fields are taken out and the rest of the day is kept, so they are absent and not zero or null.
 */
const reports = {
  quarter: trainingReport(90),
  'two years': trainingReport(730),
  week: trainingReport(7),
  'one day': trainingReport(1),
  // As of somebody who trains by feel.
  'no intensity': { pmc: trainingReport(60).pmc?.map(({ if_actual, ...day }) => day) },
  'only fitness': {
    pmc: trainingReport(60).pmc?.map(({ if_actual, tss_actual, tss, ...day }) => day),
  },
  nothing: {},
};
/**
 * The Record type demands a number for each report, so a new one cannot be added without it. For
 * 'one day' the period is 7, longer than its data, and the empty report still needs a period to
 * cover.
 */
const days: Record<keyof typeof reports, number> = {
  quarter: 90,
  'two years': 730,
  week: 7,
  'one day': 7,
  'no intensity': 60,
  'only fitness': 60,
  nothing: 30,
};

const all: PartialPmcSettings = {
  pmc: { show_IF: true, show_TSS: true, show_form_TSB_fill: true },
};
/**
 * Sets the summary part alone and leaves pmc out, unlike the two settings around it. Planned
 * values are requested beside the actual ones for any metric.
 */
const summary = (metric: SummaryMetric, group_by: ChartGrouping): PartialPmcSettings => ({
  workout_summery: {
    show_workout_summery: true,
    workout_summery_types: metric,
    group_by,
    show_planed_vs_actual_values: true,
  },
});
const stress: PartialPmcSettings = { pmc: { show_TSS: true } };

function LoadChart({
  name,
  settings,
}: {
  name: keyof typeof reports;
  settings?: PartialPmcSettings;
}) {
  // Holds the last thing pressed: the start that onDatePress reports, or 'Settings' from the
  // header button. Each LoadChart has its own.
  const [opened, setOpened] = useState('');
  const { text } = useXeltoTheme();
  const report = reports[name];
  return (
    <>
      <PmcWithPeaks
        data={pmcReportToPeriodicData(report, days[name])}
        reportData={report}
        initialDays={days[name]}
        settings={settings}
        onDatePress={(start) => setOpened(start)}
        headerActions={
          <ChartIconButton
            name="ion/settings-outline"
            label="Settings"
            onPress={() => setOpened('Settings')}
            outside
          />
        }
      />
      <ChartText style={{ color: text }}>{opened}</ChartText>
    </>
  );
}

/** The training load charts. */
export const LoadGallery = () => (
  <>
    <Sample title="PmcWithPeaks: a quarter, all series">
      <LoadChart name="quarter" settings={all} />
    </Sample>
    <Sample title="Two years">
      <LoadChart name="two years" settings={stress} />
    </Sample>
    <Sample title="Weekly distance, beside what was planned">
      <LoadChart name="quarter" settings={summary('distance', 'week')} />
    </Sample>
    <Sample title="A week, narrow, with calories" row>
      <View style={styles.narrow}>
        <LoadChart name="week" settings={summary('calories', 'day')} />
      </View>
    </Sample>
    <Sample title="One day, without stress">
      <LoadChart name="one day" settings={all} />
    </Sample>
    <Sample title="Without intensity; without stress either">
      <LoadChart name="no intensity" settings={all} />
      <LoadChart name="only fitness" settings={all} />
    </Sample>
    <Sample title="Nothing">
      <LoadChart name="nothing" settings={all} />
    </Sample>
  </>
);

/**
 * Keeps the chart to 270, so that its layout is also seen with little room.
 */
const styles = StyleSheet.create({ narrow: { width: 270 } });
