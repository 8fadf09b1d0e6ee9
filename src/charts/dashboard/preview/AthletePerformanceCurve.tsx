/*
 * Shows an athlete's performance curves for a range of days that the user can change. The screen's
 * parameters give the opening range and the range to compare with, and the current week and the
 * year before it fill in what they leave out. The user's choice lives in state in the date wheel's
 * form, is checked for faults, and only then becomes the range handed to the widgets.
 */
import { useState } from 'react';
import { useToday } from '#/backend/services/appReturn';
import { isoToJalaliPicker } from '#/charts/render/kit/pickerDates';
import { Copy } from '#/design/feature/Copy';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { PerformanceInsightWidgets } from '../insights/PerformanceInsightWidgets';
import { ChartDateRangeControls } from '../range/ChartDateRangeControls';
import {
  type ChosenRange,
  CUSTOM_RANGE,
  chartRangeQuery,
  displayRange,
  rangeFault,
} from '../range/ranges';
import { profilePeakComparison } from './profilePeaks';

/** The best efforts of one athlete, over any days and beside any others. */
export function AthletePerformanceCurve() {
  const { params } = useScreen<'athletePerformanceCurve'>();
  // Opened for somebody else or something else, it begins anew.
  return <PerformanceCurve key={JSON.stringify(params)} />;
}

function PerformanceCurve() {
  const { params } = useScreen<'athletePerformanceCurve'>();
  const { athleteId, metric, startDate, endDate, comparisonRange } = params;
  const { locale } = useLocale();
  const usual = profilePeakComparison(useToday(), locale);
  // Kept in state without a setter, so the opening range stays the same even when today moves on.
  // An empty date falls back like a missing one, and start and end do so separately.
  const [first] = useState({
    start: startDate || usual.current.start,
    end: endDate || usual.current.end,
  });
  // The comparison stays as it was at the opening, whatever range is picked later.
  const [compared] = useState(comparisonRange ?? usual.previous);
  const [chosen, setChosen] = useState<ChosenRange>({
    range: CUSTOM_RANGE,
    customStart: isoToJalaliPicker(first.start),
    customEnd: isoToJalaliPicker(first.end),
  });
  // With a fault, range below is the shown one itself, so the widgets keep their days while the
  // message appears.
  const fault = rangeFault(chosen);
  // The last range that makes sense stays while another one is picked.
  const [shown, setShown] = useState(first);
  const range = fault ? shown : displayRange(chartRangeQuery(chosen));
  // State is set while rendering, so the comparison by dates is essential: setting it every time
  // would render without end.
  if (range.start !== shown.start || range.end !== shown.end) setShown(range);

  const controls = {
    ...chosen,
    onRangeChange: (days: number) => setChosen({ ...chosen, range: days }),
    onCustomStartChange: (customStart: string) => setChosen({ ...chosen, customStart }),
    onCustomEndChange: (customEnd: string) => setChosen({ ...chosen, customEnd }),
  };
  // The label for this week belongs to the opening range only; picking other days drops it, and
  // coming back to the same days restores it.
  const isFirst = range.start === first.start && range.end === first.end;
  return (
    <Page
      header={false}
      title={t('profileCurves.cardTitle')}
      whose={athleteId}
      top={<ChartDateRangeControls {...controls} />}
    >
      <ChartDateRangeControls part="custom" {...controls} />
      {fault && <Copy>{fault}</Copy>}
      <PerformanceInsightWidgets
        userId={athleteId}
        startDate={range.start}
        endDate={range.end}
        initialCurveMetric={metric}
        initialCurveComparison={compared}
        currentCurveLabel={isFirst ? t('profileCurves.thisWeek') : undefined}
      />
    </Page>
  );
}
