/*
 * Feeds the peak-curve charts with curves computed from a formula, and places beside them cards
 * that get only an athlete's id. One function makes all the curves from a long-effort level and a
 * sprint share, so two rides differ in just these two numbers. The curve card's peak type, date
 * range and last pressed point are held here, as its parent would hold them.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { compareRangeForPreset } from '#/charts/dashboard/curve/compareRange';
import type { PeakType } from '#/charts/dashboard/curve/peakTypes';
import { WorkoutCurveCard } from '#/charts/dashboard/curve/WorkoutCurveCard';
import { PerformanceInsightWidgets } from '#/charts/dashboard/insights/PerformanceInsightWidgets';
import { ProfilePeakPreviewCard } from '#/charts/dashboard/preview/ProfilePeakPreviewCard';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { addDays, phoneDay } from '#/locale/serverDay';
import { ComparisonPdcChart } from '#/workout/comparison/pdc/ComparisonPdcChart';
import { Sample } from './Sample';

const ATHLETE = 101;

/**
 * The curve falls with the place in this list, not with the seconds, so adding a time shifts the
 * values after it. With 240 and 4.2 the first entry gives 240 × 5.12 = 1228.8 and the last about
 * 223. The 5th, 10th and 15th entries (30, 600 and 5400 seconds) get no workout id, so points
 * without a workout appear too.
 */
const SECONDS = [
  ...[0, 5, 10, 20, 30, 60, 120, 300],
  ...[360, 600, 720, 1200, 1800, 3600, 5400, 7200, 10_800],
];

/** A rider's best over each time, as a share of the best hour. */
const curve = (hour: number, sprint: number): PeakCurvePoint[] =>
  SECONDS.map((interval, at) => ({
    key: String(interval),
    label: String(interval),
    interval,
    value: hour * (0.92 + sprint * Math.exp(-at / 2.6)),
    workoutId: at % 5 === 4 ? undefined : at + 1,
  }));

/**
 * Keyed by the full PeakType, so a new type fails to compile until it has a pair here. A small
 * second number makes a nearly flat curve: 0.02 starts at 564 and ends near 552.
 */
const HOUR: Record<PeakType, [hour: number, sprint: number]> = {
  pw_peak: [240, 4.2],
  // Of a hiker.
  hr_peak: [88, 0.9],
  sd_peak: [33, 0.6],
  cd_peak: [85, 0.4],
  eg_peak: [600, 0.02],
};

function Curve({ layoutMode }: { layoutMode?: 'dashboard' }) {
  const today = phoneDay();
  const [type, setType] = useState<PeakType>('pw_peak');
  // Starts with the 28-day preset. Only the dates shown follow this state; both curves stay the
  // same whatever range is chosen.
  const [range, setRange] = useState<CurveDateRange>(compareRangeForPreset(today, 28));
  // Keeps the last pressed series and time as the wrapper's accessibility label, which makes a
  // press observable without another view.
  const [opened, setOpened] = useState('');
  const [hour, sprint] = HOUR[type];
  // For power the comparison has a higher level but a weaker sprint, so the lines cross: about
  // 1205 against 1229 at the start, about 232 against 223 at the end. When a preset is applied
  // with explicit dates, those win over the range worked out from it.
  return (
    <View accessibilityLabel={opened}>
      <WorkoutCurveCard
        layoutMode={layoutMode}
        currentCurve={curve(hour, sprint)}
        compareCurve={curve(hour * 1.04, sprint * 0.93)}
        peakType={type}
        onPeakTypeChange={setType}
        compareStart={range.start}
        compareEnd={range.end}
        rangeEndDate={today}
        onComparePresetApply={(preset, days) =>
          setRange(days ?? compareRangeForPreset(today, preset))
        }
        onPointPress={({ interval, series }) => setOpened(`${series} ${interval}`)}
      />
    </View>
  );
}

/**
 * The heart rate curve is tied to the same level, 0.68 × 250 = 170 for the climb, with only a
 * slight rise at short times.
 */
const ride = (hour: number, sprint: number) => ({
  details: { peaks: { pw_peak: curve(hour, sprint), hr_peak: curve(0.68 * hour, 0.1) } },
});
/**
 * Chosen to cross: the race starts higher, 1234 against 1030, and the climb ends higher, about 232
 * against 216.
 */
const [CLIMB, RACE] = [ride(250, 3.2), ride(232, 4.4)];

export const CurvesGallery = () => (
  <>
    <Sample title="ComparisonPdcChart">
      <ComparisonPdcChart
        detailA={CLIMB}
        detailB={RACE}
        workoutA={CLIMB}
        workoutB={RACE}
        legendLabelA="A long climb"
        legendLabelB="Criterium"
      />
    </Sample>
    <Sample title="WorkoutCurveCard">
      <Curve />
    </Sample>
    <Sample title="WorkoutCurveCard, on the dashboard">
      <Curve layoutMode="dashboard" />
    </Sample>
    <Sample title="Of the sandbox’s athlete, for who is signed in there">
      <ProfilePeakPreviewCard athleteId={ATHLETE} athleteSnapshot={{ primary_sport: 'cycling' }} />
      <PerformanceInsightWidgets
        userId={ATHLETE}
        startDate={addDays(phoneDay(), -30)}
        endDate={phoneDay()}
        enabledInsights={['estimated_ftp', 'durability', 'w_prime']}
      />
    </Sample>
  </>
);
