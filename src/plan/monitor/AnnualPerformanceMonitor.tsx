/*
 * Joins the plan's weeks with the days that were really trained and draws both as one chart with
 * its figures, phases, races and a box for one week. The chosen range and cursor drive everything:
 * the range sets the visible span, which the plot, phase band and races share, while the cursor
 * picks the week that the figures and the box describe. The weeks are worked out anew on each
 * render from the plan, the loaded days and today, so the parts can't drift apart.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import type { Id } from '#/backend/types';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import { useCardChoice } from '#/charts/render/card/cardChoices';
import { chartDate, chartDateRange, chartTime, DAY_MS } from '#/charts/render/kit/days';
import { PerformancePanel } from '#/charts/render/panel/PerformancePanel';
import { PerformanceRange } from '#/charts/render/panel/PerformanceRange';
import { PerformanceLegend } from '#/charts/render/performance/PerformanceLegend';
import { PerformancePlot } from '#/charts/render/performance/PerformancePlot';
import { PERFORMANCE, type PerformanceSeries } from '#/charts/render/performance/series';
import { Action } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { Sheet } from '#/design/feature/Sheet';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { eventDateISO, type SeasonEvent } from '../model/events';
import { ATP_PRIORITY_A } from '../model/phases';
import type { PlanWeek } from '../model/plan';
import { addDaysISO } from '../model/planDays';
import { sideBySide } from '../program/loadTexts';
import { useSeasonDays } from '../season/useSeasonDays';
import { NO_DAYS } from '../season/weekLoad';
import {
  type AnnualPerformanceWeek,
  annualPerformanceWeeks,
  ctlDifference,
  phaseSegments,
  selectedWeek,
  spanOf,
} from './annualPerformanceWeeks';
import { PhaseBand } from './PhaseBand';

interface AnnualPerformanceMonitorProps {
  userId: Id;
  /** In order of their days, at least one. */
  weeks: readonly PlanWeek[];
  events: readonly SeasonEvent[];
  /**
   * Where the projected fitness starts. With null the planned line stays empty up to the first
   * week for which the server gives a fitness of its own.
   */
  ctlStart: number | null;
}

/** The planned and the real training of a season in one chart. */
export function AnnualPerformanceMonitor({
  userId,
  weeks: planned,
  events,
  ctlStart,
}: AnnualPerformanceMonitorProps) {
  const today = useToday();
  // Today on the chart's time scale, the same one on which the weeks, the span and the races are
  // compared.
  const now = chartTime(today);
  // The user's id is part of both names, which keeps one user's choice from showing up for
  // another. A range of 0 means the whole season.
  const [range, setRange] = useCardChoice(`range ${userId}`, 0);
  // Null means that no day was picked; `selectedWeek` then decides by itself.
  const [cursor, setCursor] = useCardChoice<number | null>(`day ${userId}`, null);
  const [guideOpen, setGuideOpen] = useState(false);
  // Asks for the days from the first week's start to the last week's seventh day, as the actual
  // values need each elapsed day of a week.
  const { days, failed, reload } = useSeasonDays({
    userId,
    today,
    start: planned[0]?.start_day ?? '',
    end: addDaysISO(planned.at(-1)?.start_day ?? '', 6),
  });
  // While `days` is missing, NO_DAYS takes its place, so the planned bars and line can be drawn
  // without waiting for the real training or when reading it failed.
  const weeks = annualPerformanceWeeks(planned, days ?? NO_DAYS, now, ctlStart);
  // Both ends are days that are shown: 30D begins 29 days before its end, though not before the
  // season. Where start and end are the same day, the plot's domain below is stretched to one day
  // so that it has a width.
  const [start, end] = spanOf(weeks, range, now);
  const selected = selectedWeek(weeks, cursor);
  // Built from all weeks and not just the visible ones; the plot's `domain` sets what is seen. The
  // selected week, too, comes from the whole season.
  const series = seriesOf(weeks, now);
  const ranges = [
    { value: 0, label: t('performance.season') },
    { value: 90, label: '90D' },
    { value: 30, label: '30D' },
  ];
  return (
    <Card>
      <PerformancePanel
        title={t('performance.annualTitle')}
        actions={
          <ChartIconButton
            outside
            name="ion/information-circle-outline"
            label={t('annualPlan.guide.button')}
            onPress={() => setGuideOpen(true)}
          />
        }
      >
        <PerformanceRange items={ranges} value={range} onChange={setRange} />
        <Copy muted>{chartDateRange(start, end)}</Copy>
        <Fitness week={selected} />
        {failed && <Action label={t('common.retry')} onPress={reload} />}
        <PerformancePlot
          rightTssAxis
          height={260}
          unit="CTL"
          rightUnit={t('performance.weeklyTss')}
          series={series}
          domain={[start, Math.max(start + DAY_MS, end)]}
          today={now}
          cursor={cursor}
          described={selected?.x}
          onCursor={setCursor}
        />
        <PhaseBand segments={phaseSegments(weeks, [start, end])} />
        <Races events={events} from={start} to={end + DAY_MS} />
        {selected && <WeekBox week={selected} />}
        <PerformanceLegend series={series} />
      </PerformancePanel>
      <Sheet
        visible={guideOpen}
        title={t('annualPlan.guide.button')}
        onClose={() => setGuideOpen(false)}
      >
        <Copy title>{t('performance.annualTitle')}</Copy>
        <Copy>{t('performance.annualSubtitle')}</Copy>
        <Copy>{t('performance.annualHint')}</Copy>
        {weeks.some(({ plannedCtlProjected }) => plannedCtlProjected) && (
          <Copy>{t('performance.projectionHint')}</Copy>
        )}
      </Sheet>
    </Card>
  );
}

/**
 * Loads are bars on the right axis and fitness values are lines on the other, because weekly sums
 * and CTL differ in scale. The legend gets the same list, so a series added here appears in both.
 */
function seriesOf(weeks: readonly AnnualPerformanceWeek[], now: number): PerformanceSeries[] {
  // Unknown values stay null and don't become 0, which would read as a week without training.
  const points = (read: (week: AnnualPerformanceWeek) => number | null) =>
    weeks.map((week) => ({ x: week.x, y: read(week), source: week }));
  // A week is drawn at its fourth day. On its second day the point moves back to today, so that it
  // doesn't lie in the future; on its sixth day the fourth is already past and the point stays
  // there.
  const ctlPoint = (week: AnnualPerformanceWeek) => ({
    // Of a week that isn't over, the fitness is that of today.
    x: week.incomplete ? Math.min(now, week.x) : week.x,
    y: week.actualCtl,
  });
  return [
    {
      key: 'planTss',
      label: t('performance.plannedTss'),
      color: '#829BCC',
      right: true,
      bars: true,
      outline: true,
      points: weeks.map(({ x, plannedTss }) => ({ x, y: plannedTss })),
    },
    {
      key: 'actualTss',
      label: t('performance.actualTss'),
      color: PERFORMANCE.short,
      right: true,
      bars: true,
      points: points(({ actualTss }) => actualTss),
    },
    {
      key: 'plannedCtl',
      label: t('performance.plannedCtl'),
      color: PERFORMANCE.planned,
      dashed: true,
      points: points(({ plannedCtl }) => plannedCtl),
    },
    {
      key: 'actualCtl',
      label: t('performance.actualCtl'),
      color: PERFORMANCE.ctl,
      points: weeks.map(ctlPoint),
    },
  ];
}

function Fitness({ week }: { week: AnnualPerformanceWeek | undefined }) {
  const { muted } = useFeatureColors();
  // The defaults serve the case without a week; then all three figures are null.
  const { actualCtl = null, plannedCtl = null } = week ?? {};
  // The first entry is both the React key and the end of the text key, so it has to match a text
  // under `performance`. The difference is taken between rounded values: 62.4 against 64.6 gives
  // 62 - 65 = -3, and not -2.
  const figures = [
    ['actualCtl', actualCtl, PERFORMANCE.short],
    ['plannedCtl', plannedCtl, PERFORMANCE.long],
    ['difference', ctlDifference(week), PERFORMANCE.atl],
  ] as const;
  return (
    <Row style={styles.figures}>
      {figures.map(([name, value, color]) => (
        <View key={name} style={styles.figure}>
          <ChartText style={[styles.label, { color: muted }]}>{t(`performance.${name}`)}</ChartText>
          <ChartText style={[styles.value, { color }]}>{formatMeasure(value)}</ChartText>
        </View>
      ))}
    </Row>
  );
}

interface RacesProps {
  events: readonly SeasonEvent[];
  from: number;
  /**
   * Included, like `from`. The caller passes a day more than the span's last day.
   */
  to: number;
}

function Races({ events, from, to }: RacesProps) {
  // Only events of priority A are listed. The day is turned into chart time once, for the filter
  // as well as for the text.
  const races = events
    .filter(({ atp_priority }) => atp_priority === ATP_PRIORITY_A)
    .map((race) => ({ ...race, time: chartTime(eventDateISO(race)) }))
    .filter(({ time }) => time >= from && time <= to);
  return races.map(({ id, name, time }) => (
    <Row key={id} style={styles.race}>
      <Icon name="ion/flag-outline" size={15} color={PERFORMANCE.atl} />
      <Copy muted>{sideBySide(name, 'A', chartDate(time, true))}</Copy>
    </Row>
  ));
}

function WeekBox({ week }: { week: AnnualPerformanceWeek }) {
  const { border } = useFeatureColors();
  // The two flags exclude each other: no elapsed day makes a week future, one to six make it
  // partial, and seven make it full.
  const kind = week.future ? 'futureWeek' : week.incomplete ? 'partialWeek' : 'fullWeek';
  const loads = [
    `${t('performance.actualTss')}: ${formatMeasure(week.actualTss)}`,
    `${t('performance.plannedTss')}: ${formatMeasure(week.plannedTss)}`,
  ];
  return (
    <View style={[styles.week, { borderColor: border }]}>
      <Copy title>{t(`performance.${kind}`)}</Copy>
      <Copy muted>{chartDateRange(week.start, week.end)}</Copy>
      <Copy>{loads.join(' · ')}</Copy>
      {week.actualCtlDate && (
        <Copy muted>
          {[t('performance.actualAsOf'), chartDate(chartTime(week.actualCtlDate), true)].join(' ')}
        </Copy>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  figures: { alignItems: 'flex-end', gap: 10, marginVertical: 6 },
  figure: { flex: 1 },
  label: { fontSize: 11, lineHeight: 18 },
  value: { fontFamily: xeltoFonts.bold, fontSize: 24, lineHeight: 32 },
  race: { gap: 6, marginTop: 6 },
  week: { marginTop: 10, padding: 12, borderWidth: 1, borderRadius: 12 },
});
