/*
 * Puts a workout notice into the calendar's workout card, under a line with the date and, for
 * coaches, the athlete. The preview hook first finds the recorded line, then, if it is needed, an
 * FTP to scale the plan by, and returns the chart or undefined. Below the card's own content come
 * the annual records and then either the news of a broken record or the FTP offer. Both hooks ask
 * for data by themselves, so a card can be drawn several times as answers arrive.
 */
import { useIsFocused } from '@react-navigation/native';
import { Image, StyleSheet, View } from 'react-native';
import type { AnnualRecordEntry, WorkoutRecord } from '#/backend/types';
import { CalendarWorkoutCard } from '#/calendar/agenda/CalendarWorkoutCard';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useAnswer } from '#/shell/requests/useAnswer';
import { AnnualRecords } from '#/workout/detail/summary/records/AnnualRecords';
import { localSportName } from '#/workout-model/days/workoutItem';
import { positiveNumber } from '#/workout-model/numbers';
import { sportIcons } from '#/workout-model/sports/sportIconName';
import { CHART, isPowerPlan, notificationStructure } from '../chart/geometry';
import { MiniMetricChart, MiniWorkoutStructure } from '../chart/MiniCharts';
import { chartSeries } from '../chart/workoutLine';
import { notificationDescription, type WorkoutNotificationKind } from '../kinds';
import { athletePowerReference, keptLine, loadLine, recordingOf } from './cardData';
import { FtpBlock } from './FtpBlock';
import { useFtpOffer } from './useFtpOffer';
import { sportIcon, workoutMetrics } from './workoutTexts';

interface NotificationWorkoutCardProps {
  workout: WorkoutRecord;
  /**
   * Without it the preview falls back to the user of the workout. If that is missing too, no
   * reference FTP is asked for.
   */
  athleteId: number | undefined;
  /** For coaches only. */
  athleteName: string | undefined;
  athleteImage: string | undefined;
  dateLabel: string;
  unread: boolean;
  description: string | null | undefined;
  annualRecords: readonly AnnualRecordEntry[] | undefined;
  notificationKind: WorkoutNotificationKind | undefined;
  onPress: () => void;
}

/** The calendar's card of a workout, with what was recorded and what came of it. */
export function NotificationWorkoutCard({
  workout,
  athleteId,
  athleteName,
  athleteImage,
  dateLabel,
  unread,
  description,
  annualRecords,
  notificationKind,
  onPress,
}: NotificationWorkoutCardProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  // Called for each kind of notice, even where a broken record takes the place of its block,
  // because hooks must run in the same order at every render.
  const ftp = useFtpOffer(workout, athleteId, notificationKind);
  const preview = useWorkoutPreview(workout, athleteId);
  const { name, color } = sportIcon(workout);
  const broken = notificationKind === 'record_broken';
  // The unread bar is placed absolutely, and left and right don't turn with the language by
  // themselves. So the side where reading starts is chosen here.
  const start = isRtl ? { right: 0 } : { left: 0 };
  return (
    <View style={styles.notice}>
      <Row style={styles.line}>
        <DataText
          calendar
          style={{
            color: theme.name === 'dark' ? theme.accentText : theme.textSubtle,
            fontFamily: theme.fontBold,
          }}
        >
          {dateLabel}
        </DataText>
        {athleteName !== undefined && (
          <Row style={styles.athlete}>
            {athleteImage && <Image source={{ uri: athleteImage }} style={styles.photo} />}
            <DataText numberOfLines={1} kind="smallLoose" tone="muted" style={styles.name}>
              {athleteName}
            </DataText>
          </Row>
        )}
      </Row>
      <CalendarWorkoutCard
        themeMode={theme.name}
        item={{
          id: String(workout.id),
          sport: '',
          workoutType: '',
          title: localSportName(workout.title) ?? 'Workout',
          metrics: workoutMetrics(workout),
          done: false,
          icon: <Icon name={sportIcons[name].glyph} size={22} color={color} />,
          statusIconColor: color,
          structurePreview: null,
          onPress,
        }}
        chart={preview}
        decoration={
          unread && (
            <View
              testID="unread-notice"
              style={[styles.unread, start, { backgroundColor: theme.accent }]}
            />
          )
        }
      >
        <View style={styles.below}>
          {annualRecords && <AnnualRecords records={annualRecords} workout={workout} />}
          {broken ? (
            <RecordAlert text={notificationDescription(description, t('native.n99de0bb9e494'))} />
          ) : (
            <FtpBlock {...ftp} />
          )}
        </View>
      </CalendarWorkoutCard>
    </View>
  );
}

/** The recording over the plan, or either of them alone. */
function useWorkoutPreview(workout: WorkoutRecord, athleteId: number | undefined) {
  const theme = useXeltoTheme();
  // A workout that was opened needs the line for itself.
  const inFront = useIsFocused();
  // A line that is already kept saves the request. Only undefined leads to one; any other value
  // counts as an answer.
  const kept = keptLine(workout);
  // The question is named after the recording, so a workout whose recording has changed asks anew
  // under another name.
  const about = `line ${recordingOf(workout)}`;
  const owner = athleteId ?? positiveNumber(workout.user_id) ?? undefined;
  const { data: read, loading } = useAnswer({
    ask: inFront && kept === undefined ? about : undefined,
    about,
    // The signal is passed on so that loading can be called off.
    read: (signal) => loadLine(workout, signal, owner),
  });
  const line = kept ?? read;
  // The FTP at the time of the workout goes before the general one: with 240 and 250 the plan is
  // scaled by 240. Null means that the workout brings neither.
  const own = positiveNumber(workout.ftp_at_workout) ?? positiveNumber(workout.ftp);
  // This first structure is built without an FTP, just to learn whether there is a plan. It can't
  // be the one that is drawn, since the FTP depends on its outcome.
  const planned = notificationStructure(workout).length > 0;
  // The athlete's reference is worth a request only if the workout has no FTP of its own, there is
  // a plan, the line shows power and the owner is known. Should one of these fail, nothing is
  // asked.
  const asks = own === null && planned && line?.metric === 'power' && owner !== undefined;
  const { data: reference } = useAnswer({
    ask: asks ? `power ${owner}` : undefined,
    athleteId: owner,
    // The check for an owner is for the type: asks is already false without one, so there is no
    // question to answer.
    read: async () => (owner === undefined ? null : athletePowerReference(owner)),
  });
  // The reference counts only while asks holds. One that was read earlier is ignored as soon as
  // the workout has its own FTP.
  const ftp = own ?? (asks ? reference : null);

  const segments = notificationStructure(workout, { ftp });
  // The recorded duration goes before the planned one. With neither, the chart is given 0.
  const total = positiveNumber(workout.total_time) ?? positiveNumber(workout.total_time_planned);
  // The plan's segments take part in the chart's series only for a power plan. Other plans pass an
  // empty list here but may still be drawn by themselves below.
  const series =
    line &&
    chartSeries(line, theme.name === 'dark', total ?? 0, isPowerPlan(workout) ? segments : [], ftp);
  // Undefined tells the card that there is no chart at all. While the line is loading the hook
  // goes on, so that the spinner can show.
  if (!series && !loading && segments.length === 0) return undefined;
  // A series with a domain takes the segments into its own chart. Without a domain, or without a
  // series, the plan is drawn separately underneath, so it never appears twice. A plan can
  // therefore already be seen below the spinner while the line is loading.
  return (
    <>
      {series && (
        <MiniMetricChart
          {...series}
          label={t(series.label)}
          segments={series.domain ? segments : []}
        />
      )}
      {!series && loading && <NmActivityIndicator style={styles.loading} />}
      {segments.length > 0 && !series?.domain && <MiniWorkoutStructure segments={segments} />}
    </>
  );
}

/**
 * The text is cut after three lines, so a long description can't stretch the card.
 */
function RecordAlert({ text }: { text: string }) {
  const dark = useXeltoTheme().name === 'dark';
  return (
    <Row style={[styles.record, { backgroundColor: dark ? '#3A3020' : '#FFF3D6' }]}>
      <Icon name="ion/trophy-outline" size={18} color="#F5B740" />
      <DataText
        prose
        numberOfLines={3}
        style={[styles.recordText, { color: dark ? '#F8E3B0' : '#765411' }]}
      >
        {text}
      </DataText>
    </Row>
  );
}

/**
 * The spinner takes its height from the chart's geometry, so that the card needn't jump when the
 * chart replaces it.
 */
const styles = StyleSheet.create({
  notice: { gap: 6 },
  line: { justifyContent: 'space-between', gap: 10, paddingHorizontal: 4 },
  athlete: { flexShrink: 1, gap: 6 },
  photo: { width: 22, height: 22, borderRadius: 11 },
  name: { flexShrink: 1 },
  unread: { position: 'absolute', top: 0, bottom: 0, width: 3 },
  below: { gap: 8, paddingHorizontal: 10 },
  loading: { height: CHART.height },
  record: { minHeight: 48, gap: 8, marginBottom: 10, padding: 10, borderRadius: 14 },
  recordText: { flex: 1, fontFamily: 'IRANSansX-Bold', fontSize: 12, lineHeight: 20 },
});
