/*
 * Draws the home's short list of an athlete's recent bests, with a link to the screen that holds
 * them all. A request named after athlete, day and refresh count fetches the records, turns them
 * into rows and cuts the list before the card sees it. The card then shows a failure, a note that
 * there are none, or the rows, and a row whose workout is known opens it. Small helpers pick
 * colour, figure and unit by theme and metric.
 */
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import type { Athlete, Id } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoColors, xeltoFonts } from '#/design/theme/tokens';
import { wordTone } from '#/design/theme/wordTone';
import { clockText } from '#/locale/clockText';
import { formatMeasure } from '#/locale/formatMeasure';
import { addDays, shortDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { goOnWithAthlete } from '#/shell/chrome/athleteRecord';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { useScreen } from '#/shell/navigation/useScreen';
import { useAnswer } from '#/shell/requests/useAnswer';
import { routeDay } from '#/workout-model/days/dayInfo';
import { localSportName } from '#/workout-model/days/workoutItem';
import { positiveNumber } from '#/workout-model/numbers';
import { HomeOverviewSurface } from '../HomeOverviewSurface';
import { CardFailure } from './CardFailure';
import {
  fetchRecentRecords,
  type PeakKind,
  type PeakRow,
  RECORD_DAYS,
  recentPeakRows,
} from './recentRecords';

/**
 * The cut keeps the first rows in the order in which recentPeakRows returns them.
 */
const SHOWN = 5;

interface HomeRecentRecordsProps {
  /**
   * Without one nothing is asked and the card draws nothing.
   */
  athleteId?: Id | null;
  athleteSnapshot?: Athlete | null;
  /**
   * Above 0 it also changes how the records are fetched, see the read below.
   */
  refreshKey: number;
}

/** What an athlete has lately done best. */
export function HomeRecentRecords({
  athleteId,
  athleteSnapshot,
  refreshKey,
}: HomeRecentRecordsProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  const { open } = useScreen<'homeDashboard'>();
  const today = useToday();
  // The refresh count is part of ask but not of about: a refresh puts a new question on the same
  // subject, while another athlete or day changes both. Without an athlete ask is undefined.
  const { data, error, loading, retry } = useAnswer({
    ask: athleteId ? `${athleteId} ${today} ${refreshKey}` : undefined,
    about: `${athleteId} ${today}`,
    ofRevision: true,
    read: async () => {
      // Today counts as one of the days, hence the 1: were RECORD_DAYS 7, the first day would be
      // today minus 6.
      const first = addDays(today, 1 - RECORD_DAYS);
      // The last argument is false while the refresh count is 0 and true after any refresh.
      const records = await fetchRecentRecords(Number(athleteId), first, today, refreshKey > 0);
      return recentPeakRows(records, today).slice(0, SHOWN);
    },
  });
  // Has to stay below the hooks: React needs the same hooks in the same order on every render,
  // with or without an athlete.
  if (!athleteId) return null;

  // The records screen is opened from the callback, so goOnWithAthlete has the athlete and its
  // snapshot in hand before the move.
  const showAll = () => goOnWithAthlete(athleteId, athleteSnapshot, () => open('records'));
  const text = [styles.text, { color: theme.textMuted, textAlign }];
  return (
    <HomeOverviewSurface testID="home-recent-records">
      <Row style={styles.header}>
        <DataText
          accessibilityRole="header"
          style={[styles.title, { color: theme.text, fontFamily: theme.fontBold, textAlign }]}
        >
          {t('homeRecentRecords.title')}
        </DataText>
        <DataText style={text}>{t('fitnessProgress.recent')}</DataText>
      </Row>
      <LoadingContent
        loading={loading}
        style={loading && styles.waiting}
        renderContent={() => {
          // A failure takes the card only when there are no rows to show; rows already at hand
          // stay when a later request fails.
          if (error && !data) {
            return <CardFailure onRetry={retry} />;
          }
          // Holds for no answer as well as for an empty list. The link below the list is left out
          // in both cases too.
          if (!data?.length) {
            return <DataText style={text}>{t('fitnessProgress.noRecords')}</DataText>;
          }
          // The first row is told its place so that it can leave out the line that parts a row
          // from the one above.
          return data.map((row, at) => (
            <RecordBoundary key={row.record.id}>
              <Peak row={row} athleteId={athleteId} isFirst={at === 0} />
            </RecordBoundary>
          ));
        }}
      />
      {data && data.length > 0 && (
        <PressTarget accessibilityRole="link" onPress={showAll} style={styles.all}>
          <DataText
            style={[styles.text, { color: accentOf(theme.name), fontFamily: theme.fontBold }]}
          >
            {t('homeRecentRecords.viewAll')}
          </DataText>
        </PressTarget>
      )}
    </HomeOverviewSurface>
  );
}

/** On white the lime of the dark theme can't be read. */
const accentOf = (theme: 'light' | 'dark') =>
  wordTone({ name: theme }, theme === 'dark' ? '#98D93F' : xeltoColors.green[600]);

/** As they stand on every device, whatever the language. */
const UNITS: Record<PeakKind['metric'], string> = {
  power: 'W',
  heart_rate: 'bpm',
  pace: '/km',
  speed: 'km/h',
  cadence: 'rpm',
};

/**
 * A pace is rounded to whole seconds before it becomes a clock time, so 299.6 is written as 300
 * seconds. The other metrics go through formatMeasure with 1 as its second argument.
 */
const valueText = (metric: PeakKind['metric'], value: number): string =>
  metric === 'pace' ? clockText(Math.round(value)) : formatMeasure(value, 1);

interface PeakProps {
  row: PeakRow;
  athleteId: Id;
  isFirst: boolean;
}

/**
 * One row: what was measured and where on one side, the figure and its day on the other. The
 * second line takes the workout's title, else the name of its type, else the date, so it has
 * something to say even for a record without a workout.
 */
function Peak({ row: { record, kind, day, value }, athleteId, isFirst }: PeakProps) {
  const theme = useXeltoTheme();
  const { row, textAlign } = useAppLayout();
  const { openWorkout } = useScreen<'homeDashboard'>();
  const { metric, duration, unit } = kind;
  // The id of the workout that comes with the record goes before the bare workout_id. With null
  // the row is still drawn but can't be pressed.
  const id = positiveNumber(record.workout?.id ?? record.workout_id);
  const date = shortDayText(day);
  const name = `${t(`fitnessProgress.metrics.${metric}`)} ${duration} ${t(`fitnessProgress.${unit}`)}`;
  const figure = `${valueText(metric, value)} ${UNITS[metric]}`;
  const small = [styles.text, { color: theme.textMuted }];
  // The figures are set against the side where the words begin, so they line up along the outer
  // edge in both reading directions.
  const end = textAlign === 'left' ? 'right' : 'left';
  const show = () => {
    const about = { userId: Number(athleteId), ...routeDay(day) };
    // The check also narrows id to a number, which a disabled target alone would not tell the type
    // checker.
    if (id !== null) openWorkout({ id, ...about, from: 'athleteHome' });
  };
  return (
    <PressTarget
      disabled={id === null}
      onPress={show}
      style={({ pressed }) => [
        row,
        styles.peak,
        !isFirst && { borderTopWidth: StyleSheet.hairlineWidth, borderColor: theme.hairline },
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.words}>
        <DataText kind="large">{name}</DataText>
        <DataText numberOfLines={1} style={[small, { textAlign }]}>
          {localSportName(record.workout?.title || record.workout?.workout_type?.name) || date}
        </DataText>
      </View>
      <View>
        <DataText style={[styles.value, { color: accentOf(theme.name), textAlign: end }]}>
          {figure}
        </DataText>
        <DataText calendar style={[small, { textAlign: end }]}>
          {date}
        </DataText>
      </View>
    </PressTarget>
  );
}

/**
 * The height of waiting is applied only during loading, to keep the card from starting out flat
 * and jumping when the rows come.
 */
const styles = StyleSheet.create({
  header: { gap: 8 },
  title: { flex: 1, fontSize: 16, lineHeight: 26 },
  text: { fontSize: 12, lineHeight: 20 },
  waiting: { minHeight: 320 },
  peak: {
    justifyContent: 'space-between',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    borderRadius: 0,
  },
  pressed: { opacity: 0.7 },
  words: { flex: 1, minWidth: 0 },
  value: { fontFamily: xeltoFonts.numberBold, fontSize: 16, lineHeight: 22 },
  all: { alignItems: 'center', justifyContent: 'center' },
});
