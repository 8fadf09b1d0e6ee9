/*
 * A card that previews an athlete's best efforts of this week beside those of the year before. The
 * sport found in the record or the home data picks the metric, the dates come from today and the
 * locale, and together they make up the request. The answer decides between the curve, a notice
 * and a retry, and it may carry another metric than the one asked for. From the card the user
 * reaches the full curve screen, or the workout behind a point.
 */
import { NavigationContext } from '@react-navigation/native';
import { useContext, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { validUserId } from '#/backend/store/ids';
import type { AthleteHomeSnapshot, Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { HomeFrostCard } from '#/design/surfaces/frosted';
import { ChartText } from '#/design/text/ChartText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { type MaybeNavigator, navigate } from '#/shell/navigation/navigate';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useAppReturn } from '#/shell/requests/useSignals';
import { pointAt } from '../curve/curveTexts';
import { type CurveMetric, METRIC_PEAKS } from '../curve/peakTypes';
import { WorkoutCurveCard } from '../curve/WorkoutCurveCard';
import { PeakSourceWorkoutSheet } from '../workouts/PeakSourceWorkoutSheet';
import {
  loadProfilePeakPreview,
  type PeakComparison,
  type ProfilePeakPreview,
  profilePeakComparison,
  profilePeakSport,
  sportMetric,
} from './profilePeaks';

const ICONS: Record<CurveMetric, IconName> = {
  power: 'ion/flash-outline',
  heart: 'ion/heart-outline',
  pace: 'ion/footsteps-outline',
};

interface ProfilePeakPreviewCardProps {
  /**
   * Without a valid id nothing is requested and the button to the full screen is left out.
   */
  athleteId?: Id | null;
  /** The athlete's record, which names the sport. */
  athleteSnapshot?: object | null;
  /**
   * Helps to find the sport where the record names none, or several.
   */
  homeData?: AthleteHomeSnapshot | null;
  /** The two above are still on their way. */
  contextLoading?: boolean;
}

/** This week's best efforts beside those of the year before, in the athlete's own sport. */
export function ProfilePeakPreviewCard({
  athleteId,
  athleteSnapshot,
  homeData,
  contextLoading = false,
}: ProfilePeakPreviewCardProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  const { locale } = useLocale();
  // Read from the context because useNavigation throws outside a navigator, while this gives
  // undefined there.
  const navigation = useContext(NavigationContext) as unknown as MaybeNavigator;
  const ranges = profilePeakComparison(useToday(), locale);
  // Only a wish: a cyclist without any power data gets heart rate instead, so what is drawn goes
  // by the answer's metric.
  const wanted = sportMetric(profilePeakSport(athleteSnapshot, homeData));
  const known = validUserId(athleteId) ? athleteId : undefined;
  // The text names what the answer depends on, such as "7 power 2024-05-13 2024-05-15". The
  // earlier range needs no place in it, as it follows from the start of the week. While the
  // context is loading it stays undefined, since the sport, and with it the metric, could still
  // change.
  const { data, error, loading, retry } = useAnswer({
    ask:
      known && !contextLoading
        ? [known, wanted, ranges.current.start, ranges.current.end].join(' ')
        : undefined,
    athleteId: known,
    async read(signal) {
      const found = await loadProfilePeakPreview(Number(known), wanted, ranges, signal);
      // A half doesn't take the place of the whole that is there.
      if (found.partialError && data?.partialError === false) throw new Error('Half a comparison');
      // A half is still taken when nothing is there yet, or when what is there is a half too.
      return found;
    },
  });
  // The loaded metric goes first so that icon, title and the link to the full screen match the
  // curve on show.
  const metric = data?.metric ?? wanted;
  // Once there is data, only its own gap counts as a failure. A reload that fails over a whole
  // comparison therefore leaves the card as it was, without a retry line.
  const failed = data ? data.partialError : error !== undefined;
  // A watch may have brought a ride meanwhile.
  useAppReturn(retry);
  // One curve with points is enough to draw the chart; a missing week then gets a line of its own
  // below. Without points the text tells a failure from a true lack of data, and the retry line
  // shows beside either content when something failed.
  return (
    <HomeFrostCard
      tone="distance"
      isDark={theme.name === 'dark'}
      testID="profile-peaks-card"
      style={styles.card}
    >
      <Row style={styles.header}>
        <ChartText
          accessibilityRole="header"
          style={[styles.title, { color: theme.text, textAlign }]}
        >
          {t('profileCurves.cardTitle')}
        </ChartText>
        <Icon name={ICONS[metric]} size={16} color={theme.accentText} />
        <ChartText style={[styles.metric, { color: theme.accentText }]}>
          {t(`profileCurves.${metric}`)}
        </ChartText>
      </Row>
      <ChartText kind="smallLoose" tone="muted">
        {t('profileCurves.previewSubtitle')}
      </ChartText>
      <LoadingContent
        loading={loading || contextLoading}
        message={t('profileCurves.loading')}
        style={loading && styles.waiting}
        renderContent={() =>
          data && data.currentCurve.length + data.compareCurve.length > 0 ? (
            <PreviewCurve key={String(known)} preview={data} ranges={ranges} />
          ) : (
            <ChartText kind="mediumLoose" tone="muted" style={styles.nothing}>
              {t(failed ? 'profileCurves.unavailable' : 'profileCurves.empty')}
            </ChartText>
          )
        }
      />
      {failed && (
        <PressTarget onPress={retry}>
          <ChartText kind="smallLoose" tone="accent">
            {t('charts.dashboardCurve.retry')}
          </ChartText>
        </PressTarget>
      )}
      {data && data.currentCurve.length === 0 && data.compareCurve.length > 0 && (
        <ChartText kind="smallLoose" tone="muted">
          {t('profileCurves.noWeekData')}
        </ChartText>
      )}
      {known && (
        <DSButton
          variant="secondary"
          size="sm"
          label={t('profileCurves.moreData')}
          onPress={() =>
            navigate(navigation, 'athletePerformanceCurve', {
              athleteId: known,
              metric,
              startDate: ranges.current.start,
              endDate: ranges.current.end,
              comparisonRange: ranges.previous,
            })
          }
        />
      )}
    </HomeFrostCard>
  );
}

/**
 * What the chart needs once an answer with at least one point is there.
 */
interface PreviewCurveProps {
  preview: ProfilePeakPreview;
  /**
   * Only the earlier range is read here, for the comparison's dates.
   */
  ranges: PeakComparison;
}

/**
 * Draws the answer and keeps track of which workout is open. The card gives it the athlete as its
 * key, so a sheet opened for one athlete doesn't stay open for the next.
 */
function PreviewCurve({ preview, ranges }: PreviewCurveProps) {
  const { metric, currentCurve, compareCurve } = preview;
  // Undefined means that no workout is chosen. A press looks up the point by its interval in the
  // curve it belongs to, and a point that names no workout sets undefined again.
  const [workoutId, setWorkoutId] = useState<number>();
  return (
    <View>
      <WorkoutCurveCard
        currentCurve={currentCurve}
        compareCurve={compareCurve}
        layoutMode="dashboard"
        hideHeader
        hideMetricTabs
        chartHeight={250}
        peakType={METRIC_PEAKS[metric]}
        paceSelected={metric === 'pace'}
        running={metric === 'pace'}
        onPeakTypeChange={() => undefined}
        compareStart={ranges.previous.start}
        compareEnd={ranges.previous.end}
        currentLegendLabel={t('profileCurves.thisWeek')}
        compareLegendLabel={t('profileCurves.previousYear')}
        onPointPress={({ interval, series }) =>
          setWorkoutId(
            pointAt(series === 'current' ? currentCurve : compareCurve, interval)?.workoutId,
          )
        }
      />
      <PeakSourceWorkoutSheet workoutId={workoutId} onClose={() => setWorkoutId(undefined)} />
    </View>
  );
}

/**
 * The minimum height applies only while loading, and is close to the chart's 250 so that the card
 * changes little in size when the curve arrives.
 */
const styles = StyleSheet.create({
  card: { gap: 8, padding: 16, borderRadius: 22 },
  header: { gap: 6 },
  title: { flex: 1, fontSize: 16, lineHeight: 26, fontWeight: '700' },
  metric: { fontSize: 12, lineHeight: 20, fontWeight: '700' },
  waiting: { minHeight: 260 },
  nothing: { paddingVertical: 48, textAlign: 'center' },
});
