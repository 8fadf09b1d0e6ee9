/*
 * Presents one trend as a frosted card whose header leads to that trend's own screen. For
 * readiness the body is the fitness ramp; for the other kinds homeTrendWeek turns the daily
 * figures into bars, which Week sets out in a row and Day draws one by one. The same bars supply
 * the spoken value, so what is read aloud matches what is drawn. The kind also chooses the label,
 * the tone of the card and the route.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import type { Id, TrendDay } from '#/backend/types';
import { ATHLETE_TREND_ROUTES } from '#/charts/dashboard/dedicated/athleteCharts';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { HomeFrostCard } from '#/design/surfaces/frosted';
import { DataText } from '#/design/text/DataText';
import { workoutMetricLabel } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { formatDay, type ServerDay } from '#/locale/serverDay';
import { t, usesJalali } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { HomeFitnessRamp } from './HomeFitnessRamp';
import { type HomeTrend, homeTrendWeek, type WeekBar } from './homeTrend';

interface HomeMetricCardProps {
  kind: HomeTrend;
  athleteId?: Id | null;
  /**
   * Matters for readiness only, where it goes on to the fitness ramp; the bars depend on the two
   * lists of days.
   */
  refreshKey: number;
  /**
   * This list and weeklyDaily are dependencies of the memo below, compared by identity: a parent
   * that builds new arrays on each render makes the week be computed each time.
   */
  daily: readonly TrendDay[];
  weeklyDaily: readonly TrendDay[];
}

/**
 * Functions rather than strings, so the text is looked up during the render; strings would be
 * fixed once, when the module loads, whatever language is chosen later. The Record type makes the
 * compiler ask for a label when a new kind is added.
 */
const labels: Record<HomeTrend, () => string> = {
  readiness: () => t('athleteTrends.readiness'),
  tss: () => workoutMetricLabel('TSS'),
  distance: () => t('athleteTrends.distance'),
  time: () => t('athleteTrends.time'),
};

/** How one figure has gone lately; it leads to its trend. */
export function HomeMetricCard({
  kind,
  athleteId,
  refreshKey,
  daily,
  weeklyDaily,
}: HomeMetricCardProps) {
  const theme = useXeltoTheme();
  const { row, textAlign, chevronForwardIcon } = useAppLayout();
  const { open } = useScreen<'homeDashboard'>();
  const today = useToday();
  // The hook has to run for every kind, so readiness is sorted out inside it and gets an empty
  // week, which its branch below doesn't read. Today is among the dependencies, so that the week
  // moves on when the day changes.
  const week = useMemo(
    () => (kind === 'readiness' ? [] : homeTrendWeek(kind, daily, weeklyDaily, today)),
    [kind, daily, weeklyDaily, today],
  );
  const label = labels[kind]();
  // Goes into the spoken value only, with its leading space: a distance bar is read as, say,
  // "Monday: 42 km", while the text above the bar stays 42.
  const unit = kind === 'distance' ? ' km' : '';
  // Shared by the header, the bars and the tiles of the ramp, so they all lead to the same place.
  // A null athlete becomes undefined, which is how the route is told that none was given.
  const showTrend = () =>
    open(ATHLETE_TREND_ROUTES[kind], { athleteId: athleteId ?? undefined, metric: kind });
  // The ramp isn't wrapped in a PressTarget as the week is, because it has pressable tiles and an
  // info button of its own, which would end up nested in another button.
  return (
    <HomeFrostCard tone={kind} isDark={theme.name === 'dark'} style={styles.card}>
      <PressTarget
        accessibilityLabel={label}
        onPress={showTrend}
        style={({ pressed }) => [row, styles.header, pressed && styles.pressed]}
      >
        <DataText
          style={[styles.title, { color: theme.text, fontFamily: theme.fontBold, textAlign }]}
        >
          {label}
        </DataText>
        <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textMuted} />
      </PressTarget>
      {kind === 'readiness' ? (
        <HomeFitnessRamp athleteId={athleteId} refreshKey={refreshKey} onOpen={showTrend} />
      ) : (
        <PressTarget
          accessibilityLabel={label}
          value={
            week.length === 0 ? t('native.neceacf79f7d1') : week.map((bar) => barText(bar) + unit)
          }
          onPress={showTrend}
          style={({ pressed }) => [styles.chart, pressed && styles.pressed]}
        >
          <Week week={week} today={today} />
        </PressTarget>
      )}
    </HomeFrostCard>
  );
}

/**
 * The long weekday is for listening, where the short one under the bar would be hard to follow.
 */
const barText = ({ date, text }: WeekBar): string =>
  `${formatDay(date, { weekday: 'long' })}: ${text}`;

/**
 * Gets the same today that the week was built with, so the highlighted bar is found by comparing
 * equal kinds of day.
 */
function Week({ week, today }: { week: readonly WeekBar[]; today: ServerDay }) {
  const palette = HOME_THEME[useXeltoTheme().name];
  // The same sentence is the spoken value of the surrounding press target when there are no bars.
  if (week.length === 0) {
    return (
      <DataText style={[styles.nothing, { color: palette.t4 }]}>
        {t('native.neceacf79f7d1')}
      </DataText>
    );
  }
  return (
    <View style={styles.chart}>
      {/* Jalali days run from right to left, Gregorian ones from left to right. */}
      <Row rtl={usesJalali()} style={styles.week}>
        {week.map((bar) => (
          <Day key={bar.date} bar={bar} isToday={bar.date === today} />
        ))}
      </Row>
    </View>
  );
}

/**
 * The bar is sized by share, a fraction of the track, while the number above it is the ready-made
 * text; the raw value only decides whether that text is faint.
 */
function Day({ bar, isToday }: { bar: WeekBar; isToday: boolean }) {
  const theme = useXeltoTheme();
  const palette = HOME_THEME[theme.name];
  // Seven columns or so share a narrow card, so long numbers and weekday names shrink to one line
  // instead of wrapping, and the enlargement by system font size stops at 1.2.
  const fitted = { numberOfLines: 1, adjustsFontSizeToFit: true, maxFontSizeMultiplier: 1.2 };
  // A share of 0.25 makes a bar a quarter as high as its track. A share of 0 gets a stub of 2, so
  // the day keeps its mark on the base line.
  return (
    <View style={styles.day}>
      <DataText
        {...fitted}
        minimumFontScale={0.7}
        style={[styles.value, { color: palette.t1 }, bar.value <= 0 && styles.faint]}
      >
        {bar.text}
      </DataText>
      <View style={styles.track}>
        <View
          style={[
            styles.bar,
            { backgroundColor: isToday ? brandAction.background : palette.t4 },
            bar.share > 0 ? { height: `${100 * bar.share}%` } : styles.stub,
          ]}
        />
      </View>
      <DataText
        {...fitted}
        minimumFontScale={0.6}
        style={[
          styles.name,
          isToday
            ? { color: palette.t1, fontFamily: theme.fontBold }
            : { color: palette.t4, fontFamily: theme.fontRegular },
        ]}
      >
        {formatDay(bar.date, { weekday: 'short' })}
      </DataText>
    </View>
  );
}

/**
 * The track grows with flex and its content sits at the foot, so the bars rise from a common base;
 * percentage heights need this track as their measure. The minHeight of 2 keeps a tiny share
 * visible.
 */
const styles = StyleSheet.create({
  card: { flex: 1, gap: 4, padding: 16, paddingTop: 8, borderRadius: 20 },
  header: { alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  title: { flex: 1, fontSize: 16, lineHeight: 26 },
  pressed: { opacity: 0.7 },
  chart: { flex: 1, minHeight: 160, alignItems: 'stretch' },
  week: { flex: 1, alignItems: 'stretch', gap: 4 },
  day: { flex: 1, minWidth: 0, alignItems: 'center', gap: 4 },
  value: {
    width: '100%',
    fontFamily: xeltoFonts.numberBold,
    fontSize: 13,
    lineHeight: 20,
    textAlign: 'center',
  },
  faint: { opacity: 0.55 },
  track: {
    flex: 1,
    width: '100%',
    minHeight: 76,
    alignItems: 'center',
    justifyContent: 'flex-end',
  },
  bar: {
    width: '80%',
    maxWidth: 28,
    minHeight: 2,
    borderTopLeftRadius: 6,
    borderTopRightRadius: 6,
  },
  stub: { height: 2 },
  name: { width: '100%', fontSize: 11, lineHeight: 18, textAlign: 'center' },
  nothing: { flex: 1, paddingVertical: 48, fontSize: 13, lineHeight: 22, textAlign: 'center' },
});
