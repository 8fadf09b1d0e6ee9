/*
 * Lets a coach compare athletes' peaks, and holds the choices that decide what is read and drawn.
 * Panel keeps the chosen athletes, the filters, the custom days and the open folds as state, and
 * works out the rest on each render. The selected athletes and the filters go to
 * useCoachPeakTrends; its series come back, get their colours and feed both the chart and the list
 * of bests. A record pressed in either goes through openPoint into one shared sheet, which stands
 * beside the card.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Athlete } from '#/backend/types';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { Action } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { athleteName } from '#/shell/chrome/athleteName';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import type { MaybeNavigator } from '#/shell/navigation/navigate';
import { isRange } from '../CustomDays';
import { peakLengthName } from '../query/peakOptions';
import { defaultCustomDateRange } from '../query/ranges';
import { CoachPeakPointSheet } from './CoachPeakPointSheet';
import { CoachPeakTrendsChart } from './CoachPeakTrendsChart';
import {
  collectSameDayPointsForAthlete,
  indexOfPeakPoint,
  isLowerBetter,
  type PeakTrendPoint,
} from './points';
import { TrendAthletes } from './TrendAthletes';
import { TrendBests } from './TrendBests';
import { TrendFilterBar } from './TrendFilterBar';
import { trendColor } from './trendColors';
import { chosenAthletes, firstTrendFilters, isRangePending, withTrendRange } from './trendFilters';
import { type TrendAthlete, useCoachPeakTrends } from './useCoachPeakTrends';
import { formatPeakTrendValue, peakTrendUnit } from './values';
import { WeeklyPeakTrends } from './WeeklyPeakTrends';

export interface CoachPeakTrendsPanelProps {
  /** The coach's roster; without anybody the panel draws nothing. */
  athletes: readonly Athlete[];
  /** A new number reads everything anew from the server. */
  refreshToken?: number;
  /** Of the screen around, which opens the workouts. */
  navigation: MaybeNavigator;
}

/** How the best efforts of up to three athletes develop. */
export function CoachPeakTrendsPanel({ athletes, ...panel }: CoachPeakTrendsPanelProps) {
  // Labels, dates and values are in the language.
  useLocale();
  // Ids become numbers here because the sets and comparisons below are strict: a set holding 7
  // doesn't find '7'.
  const roster = athletes.map((athlete) => ({
    id: Number(athlete.id),
    name: athleteName(athlete),
  }));
  // The state lives in Panel, so a roster that becomes empty unmounts it, and the choices start
  // afresh when athletes return.
  return roster.length > 0 ? <Panel roster={roster} {...panel} /> : null;
}

interface PanelProps extends Omit<CoachPeakTrendsPanelProps, 'athletes'> {
  roster: readonly TrendAthlete[];
}

const NOBODY: ReadonlySet<number> = new Set();

function Panel({ roster, refreshToken = 0, navigation }: PanelProps) {
  const theme = useXeltoTheme();
  const [chosen, setChosen] = useState(NOBODY);
  const [filters, setFilters] = useState(firstTrendFilters);
  // The arrow lets the default range be worked out for the first render and not again. These days
  // serve the filter bar and the pending check; the hook below reads filters.
  const [days, setDays] = useState(() => defaultCustomDateRange());
  const [filtering, setFiltering] = useState(false);
  const [weekly, setWeekly] = useState(false);
  // Closing changes open and leaves points and index as they were, so the sheet's contents don't
  // vanish at the moment it closes. The points are those of the tap: series loaded later don't
  // change them.
  const [sheet, setSheet] = useState<{ points: PeakTrendPoint[]; index: number; open: boolean }>({
    points: [],
    index: 0,
    open: false,
  });

  const { category, metricType, peakType, rangeId } = filters;
  // The state holds what was asked for; selected is who is really shown. Everything below, the
  // sheet's checkmarks included, goes by selected, so the two can't drift apart.
  const selected = chosenAthletes(roster, chosen);
  const visibleIds = new Set(selected.map(({ id }) => id));
  const trends = useCoachPeakTrends({ athletes: selected, filters, refreshKey: refreshToken });
  const series = trends.series.map((each) => {
    // The colour follows the place in selected, not in the returned series, which may lack
    // somebody or come in another order. TrendAthletes colours its dots by the same place, so dot
    // and line match.
    const position = selected.findIndex(({ id }) => id === each.athleteId);
    const color = trendColor(theme.name, position);
    // The points carry the colour too, since the sheet is given points without their series. They
    // are new objects on each run, so a point is best found again by athlete and record id, as
    // openPoint does.
    return { ...each, color, points: each.points.map((point) => ({ ...point, color })) };
  });
  const unit = peakTrendUnit(category, metricType);
  const formatY = (value: number) => formatPeakTrendValue(value, category, metricType);
  // The dot belongs to this text, which leaves the unit alone in the next one.
  const summary = `${peakLengthName(peakType)} ·`;
  // Two reasons to wait: the filters themselves lack a range, or custom is chosen and the days
  // don't form one. With 'd90' the second check is passed over, whatever the days hold. While
  // pending, the prompt stands where the chart would, and the bests are hidden.
  const pending = isRangePending(filters) || (rangeId === 'custom' && !isRange(days));

  // Gathers the points of that day among the visible athletes, so the sheet can move between them,
  // and opens it at the one pressed. If that one isn't found, the index of -1 is raised to 0 and
  // the sheet starts at the first.
  const openPoint = (point: PeakTrendPoint) => {
    const points = collectSameDayPointsForAthlete(series, visibleIds, point);
    const index = Math.max(0, indexOfPeakPoint(points, point.athleteId, point.recordId));
    setSheet({ points, index, open: true });
  };

  // The order of the cases matters: an error outranks a missing range, and both outrank an empty
  // result, so "nothing found" isn't said of a question that wasn't answered. The range buttons
  // stand outside these cases and remain usable after a failure. The chart's key is the scope: a
  // new one mounts a new chart, without the old cursor and zoom.
  const content = () => (
    <View style={styles.content}>
      {trends.error ? (
        <Action label={t('peakTrends.failed')} onPress={trends.retry} />
      ) : pending ? (
        <Copy muted>{t('native.n78a4aa81e3b9')}</Copy>
      ) : trends.hasAnyPoints ? (
        <CoachPeakTrendsChart
          key={trends.scope}
          series={series}
          visibleIds={visibleIds}
          unit={unit}
          formatY={formatY}
          onPointSelect={openPoint}
        />
      ) : (
        <Copy muted>{t('native.n724b2e75b6ba')}</Copy>
      )}
      {trends.partial && (
        <>
          <Copy muted>{t('parity.partialPeaks')}</Copy>
          <Action label={t('common.retry')} onPress={trends.retry} />
        </>
      )}
      <DSSegmented
        size="sm"
        value={rangeId}
        onChange={(next) => setFilters(withTrendRange(filters, next))}
        options={[
          { value: 'd30', label: t('native.n2383650f4533') },
          { value: 'd90', label: t('native.na8879ca1b534') },
          { value: '12m', label: t('peakTrends.year') },
        ]}
      />
      {!trends.error && !pending && (
        <TrendBests
          series={series}
          unit={unit}
          formatY={formatY}
          lowerIsBetter={isLowerBetter(category)}
          onPointSelect={openPoint}
        />
      )}
    </View>
  );
  // The filter bar and the weekly part are mounted while unfolded, so state of their own is lost
  // on folding. Filters and days are kept in Panel and outlast that.
  return (
    <>
      <Card>
        <View>
          <Copy title>{t('peakTrends.athletes')}</Copy>
          <Copy muted>{t('peakTrends.overTime')}</Copy>
        </View>
        <Row style={styles.summary}>
          {/* On its own the unit keeps its order: "/km" would end with the stroke in Persian. */}
          <Row style={styles.summaryTexts}>
            {[summary, unit].map((text) => (
              <DataText key={text} style={[styles.summaryText, { color: theme.text }]}>
                {text}
              </DataText>
            ))}
          </Row>
          <Toggle
            icon="mci/tune-variant"
            label={t('peakTrends.filters')}
            open={filtering}
            onChange={setFiltering}
          />
        </Row>
        {filtering && (
          <TrendFilterBar
            filters={filters}
            days={days}
            onChange={setFilters}
            onDaysChange={setDays}
          />
        )}
        <TrendAthletes roster={roster} selected={selected} onChange={setChosen} />
        {/* The request to choose days doesn't stay beneath what these bring. */}
        <LoadingContent key={String(pending)} loading={trends.loading} renderContent={content} />
        <Toggle
          wide
          icon={weekly ? 'ion/chevron-up' : 'ion/chevron-down'}
          label={t('peakTrends.weekly')}
          open={weekly}
          onChange={setWeekly}
        />
        {weekly && (
          <WeeklyPeakTrends
            athletes={selected}
            filters={filters}
            refreshToken={refreshToken}
            navigation={navigation}
          />
        )}
      </Card>
      <CoachPeakPointSheet
        unit={unit}
        formatY={formatY}
        navigation={navigation}
        visible={sheet.open}
        points={sheet.points}
        index={sheet.index}
        onClose={() => setSheet({ ...sheet, open: false })}
        onIndexChange={(index) => setSheet({ ...sheet, index })}
      />
    </>
  );
}

interface ToggleProps {
  /**
   * The caller picks the icon, so one that shows the state, like the chevron, has to be changed
   * along with open.
   */
  icon: 'mci/tune-variant' | 'ion/chevron-up' | 'ion/chevron-down';
  label: string;
  open: boolean;
  onChange: (open: boolean) => void;
  /** Over the whole card, with the icon at its end. */
  wide?: boolean;
}

/**
 * Keeps no state: a press reports the opposite of open, and nothing changes until the caller
 * passes the new value back.
 */
function Toggle({ icon, label, open, onChange, wide = false }: ToggleProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // Made once and placed on one side of the label: before it normally, after it when wide, where
  // the row's free space pushes the two apart.
  const mark = <Icon name={icon} size={18} color={theme.accentText} />;
  return (
    <PressTarget
      expanded={open}
      onPress={() => onChange(!open)}
      style={[row, styles.toggle, wide && styles.wide]}
    >
      {!wide && mark}
      <DataText style={[styles.toggleText, { color: theme.text, fontFamily: theme.fontBold }]}>
        {label}
      </DataText>
      {wide && mark}
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  summary: { justifyContent: 'space-between', gap: 8 },
  summaryTexts: { flexShrink: 1, gap: 4 },
  summaryText: { flexShrink: 1, fontSize: 13 },
  content: { gap: 12 },
  toggle: { gap: 8, paddingHorizontal: 8 },
  wide: { alignSelf: 'stretch', justifyContent: 'space-between' },
  toggleText: { fontSize: 13 },
});
