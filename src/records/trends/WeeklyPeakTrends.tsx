/*
 * Compares athletes by their best record of each week, as lines in one plot and as a card with the
 * latest and the best for each athlete who has points. useWeeklyPeaks supplies the window, the
 * points and the weekly winners; hiding an athlete filters that result here and changes neither
 * the arguments of the read nor the colours. A press in the plot or on a card ends in show, which
 * stores the point and opens the sheet, and from there openTrendWorkout leads to the workout.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { axisDateFormat, chartDate, chartDateRange, chartTime } from '#/charts/render/kit/days';
import { DataPlot } from '#/charts/render/plots/DataPlot';
import { Action } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { Sheet } from '#/design/feature/Sheet';
import { Row } from '#/design/Row';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { toggledSet } from '#/platform/toggledSet';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import type { MaybeNavigator } from '#/shell/navigation/navigate';
import { openTrendWorkout } from './openTrendWorkout';
import type { PeakTrendPoint } from './points';
import { trendColor } from './trendColors';
import type { PeakTrendFilters } from './trendFilters';
import type { TrendAthlete } from './useCoachPeakTrends';
import { useWeeklyPeaks, type WeeklyAthlete } from './useWeeklyPeaks';
import { formatPeakTrendValue, peakTrendUnit } from './values';
import { cohortQuartiles, WEEK_MS, weekStart } from './weekly';

interface WeeklyPeakTrendsProps {
  athletes: readonly TrendAthlete[];
  filters: PeakTrendFilters;
  refreshToken?: number;
  navigation: MaybeNavigator;
}

/** The best of every week, side by side with the middle of the group. */
export function WeeklyPeakTrends({
  athletes,
  filters,
  refreshToken = 0,
  navigation,
}: WeeklyPeakTrendsProps) {
  const theme = useXeltoTheme();
  const peaks = useWeeklyPeaks(athletes, filters, refreshToken);
  // Holds who is hidden, not who is shown, so an athlete who joins the list later starts out
  // visible.
  const [hidden, setHidden] = useState<ReadonlySet<number>>(new Set());
  // Closing the sheet changes open alone; the point stays here until another one is chosen.
  const [selected, select] = useState<PeakTrendPoint>();
  const [open, setOpen] = useState(false);
  const { category, metricType } = filters;
  const unit = peakTrendUnit(category, metricType);
  const formatY = (value: number) => formatPeakTrendValue(value, category, metricType);
  // The position is looked up in the full list, not among the shown, so the others keep their
  // colours when somebody is hidden.
  const colorOf = (id: number) =>
    trendColor(
      theme.name,
      athletes.findIndex((athlete) => athlete.id === id),
    );
  const [start, end] = peaks.window.map(chartTime) as [number, number];
  // An athlete without points still goes to the plot once somebody else has some, but gets no
  // card.
  const shown = peaks.athletes.filter(({ athleteId }) => !hidden.has(athleteId));
  const withPoints = shown.filter(({ points }) => points.length > 0);
  // All time has no beginning but the first record.
  const firsts = withPoints.map(({ points }) => points[0]?.x ?? end);
  // Reads points[0] as the earliest, so points must come in the order of their days. The check of
  // the length matters because Math.min of nothing is Infinity. With first records in March and
  // May, the plot for all time begins in March.
  const first = filters.rangeId === 'all' && firsts.length > 0 ? Math.min(...firsts) : start;
  const about = `${chartDateRange(first, end)} ·`;

  // A press on a week in which the athlete has no winner arrives as undefined and must not open
  // the sheet.
  const show = (point: PeakTrendPoint | undefined) => {
    if (!point) return;
    select(point);
    setOpen(true);
  };

  const content = () => (
    <View style={styles.content}>
      {withPoints.length > 0 ? (
        <WeeklyPlot
          shown={shown}
          end={end}
          formatY={formatY}
          colorOf={colorOf}
          start={first}
          onSelect={show}
        />
      ) : (
        !peaks.reading && !peaks.partial && <Copy muted>{t('parity.noPeaks')}</Copy>
      )}
      {withPoints.length > 1 && <Copy muted>{t('focusedPeaks.band')}</Copy>}
      {withPoints.map((athlete) => (
        <AthleteWeeks key={athlete.athleteId} athlete={athlete} formatY={formatY} onSelect={show} />
      ))}
    </View>
  );
  return (
    <Card>
      <Copy title>{t('parity.weeklyPeaks')}</Copy>
      {athletes.length > 1 && (
        <Row style={styles.chips}>
          {athletes.map(({ id, name }) => (
            <Action
              key={id}
              label={`${hidden.has(id) ? '○' : '●'} ${name}`}
              onPress={() => setHidden(toggledSet(hidden, id))}
            />
          ))}
        </Row>
      )}
      <Row style={styles.about}>
        <Copy muted>{about}</Copy>
        <Copy muted>{unit}</Copy>
      </Row>
      {peaks.partial && (
        <>
          <Copy muted>{t('parity.partialPeaks')}</Copy>
          <Action label={t('common.retry')} onPress={peaks.retry} />
        </>
      )}
      {peaks.reading && !peaks.loading && <Copy muted>{t('common.loading')}</Copy>}
      <LoadingContent loading={peaks.loading} renderContent={content} />
      <Sheet visible={open} title={selected?.athleteName} onClose={() => setOpen(false)}>
        {selected && (
          <View style={styles.content}>
            <Row style={styles.about}>
              {/* Each by itself: in Persian the digits of both would change places. */}
              {[`${formatY(selected.y)} ${unit}`, '·', chartDate(selected.x, true)].map((text) => (
                <Copy key={text}>{text}</Copy>
              ))}
            </Row>
            <Action
              label={t('assistant.openWorkout')}
              disabled={selected.workoutId === null}
              onPress={() => {
                // Without this, open would still be true on the way back if this screen stays
                // mounted.
                setOpen(false);
                openTrendWorkout(navigation, selected);
              }}
            />
          </View>
        )}
      </Sheet>
    </Card>
  );
}

interface WeeklyPlotProps {
  shown: readonly WeeklyAthlete[];
  start: number;
  end: number;
  formatY: (value: number) => string;
  colorOf: (athleteId: number) => string;
  onSelect: (point: PeakTrendPoint | undefined) => void;
}

function WeeklyPlot({ shown, start, end, formatY, colorOf, onSelect }: WeeklyPlotProps) {
  // Lines, median and band all run over this one list, so position n means the same week in each
  // of them.
  const weeks = weeksOf(start, end);
  // The quartiles are taken week by week from the shown athletes alone, so hiding somebody moves
  // the median and the band. Whoever has no winner in a week goes in as undefined. One athlete
  // makes no group, and both are left out.
  const group =
    shown.length > 1
      ? weeks.map((week) => cohortQuartiles(shown.map((each) => each.summary.winners.get(week)?.y)))
      : undefined;
  const lines = shown.map(({ athleteId, athleteName, summary }, position) => ({
    key: String(position),
    label: athleteName,
    color: colorOf(athleteId),
    values: weeks.map((week) => summary.winners.get(week)?.y),
  }));
  const [first = start] = weeks;
  return (
    <DataPlot
      labels={weeks.map(axisDateFormat(weeks))}
      xValues={weeks}
      domain={[first, weeks.at(-1) ?? first + WEEK_MS]}
      series={[
        ...lines,
        ...(group
          ? [
              {
                key: 'median',
                label: t('focusedPeaks.median'),
                color: '#93a2bb',
                values: group.map((each) => each?.median),
              },
            ]
          : []),
      ]}
      band={group && { low: group.map((each) => each?.low), high: group.map((each) => each?.high) }}
      formatY={formatY}
      onPoint={(at, line) => onSelect(shown[line]?.summary.winners.get(weeks[at] ?? 0))}
    />
  );
}

/**
 * Lists the week starts from the week of start to the week of end, both included: starts two weeks
 * apart give 2 + 1 = 3 entries. Rounding absorbs a small unevenness, so 1.99 weeks count as 2. An
 * end before the start still gives one week. The numbers serve as keys into summary.winners, so
 * they must match its week starts to the millisecond.
 */
function weeksOf(start: number, end: number): number[] {
  const first = weekStart(start);
  const count = Math.max(1, Math.round((weekStart(end) - first) / WEEK_MS) + 1);
  return Array.from({ length: count }, (_, at) => first + at * WEEK_MS);
}

interface AthleteWeeksProps {
  athlete: WeeklyAthlete;
  formatY: (value: number) => string;
  onSelect: (point: PeakTrendPoint | undefined) => void;
}

function AthleteWeeks({ athlete, formatY, onSelect }: AthleteWeeksProps) {
  const { latest, change, best } = athlete.summary;
  const text = (point: PeakTrendPoint | undefined) => (point ? formatY(point.y) : MISSING);
  // Compared with undefined, since a change of 0 is a real answer and reads 0.0%. A drop brings
  // its own minus, while a rise gets no plus.
  const percent = change === undefined ? MISSING : `${change.toFixed(1)}%`;
  return (
    <Card>
      <Copy title>{athlete.athleteName}</Copy>
      <Action
        label={`${t('focusedPeaks.last')}: ${text(latest)} · ${percent}`}
        disabled={!latest}
        onPress={() => onSelect(latest)}
      />
      <Action
        label={`${t('focusedPeaks.best')}: ${text(best)}`}
        disabled={!best}
        onPress={() => onSelect(best)}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  about: { gap: 4 },
  chips: { flexWrap: 'wrap', gap: 8 },
  content: { gap: 10 },
});
