/*
 * Shows one point of a trend in a bottom sheet: its value, its day and the workout it was set in.
 * The parent owns the index and the visibility, so the step buttons and the close button only
 * report to it. `PointWorkout` asks for the workout while the sheet is visible and passes it to
 * `WorkoutCard`, which can be pressed only for a workout with a recorded time. Pressing it closes
 * the sheet and then opens the workout.
 */
import { StyleSheet, View } from 'react-native';
import { read } from '#/backend/api/read';
import { workoutOf } from '#/backend/api/workoutReads';
import { chartDay } from '#/charts/render/kit/days';
import { DSButton } from '#/design/controls/DSButton';
import { Copy } from '#/design/feature/Copy';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { dayText } from '#/locale/serverDay';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import type { MaybeNavigator } from '#/shell/navigation/navigate';
import { useAnswer } from '#/shell/requests/useAnswer';
import { positiveNumber } from '#/workout-model/numbers';
import { openTrendWorkout } from './openTrendWorkout';
import type { PeakTrendPoint } from './points';

interface CoachPeakPointSheetProps {
  visible: boolean;
  /**
   * The steps follow the order of this list.
   */
  points: readonly PeakTrendPoint[];
  /**
   * Counted from 0, and shown to the user from 1.
   */
  index: number;
  unit: string;
  formatY: (value: number) => string;
  onClose: () => void;
  /**
   * Called only with the index of a point that exists, as a step without a neighbour is disabled.
   */
  onIndexChange: (index: number) => void;
  navigation: MaybeNavigator;
}

/** A record, the others of its day and the workout behind it. */
export function CoachPeakPointSheet({
  visible,
  points,
  index,
  unit,
  formatY,
  onClose,
  onIndexChange,
  navigation,
}: CoachPeakPointSheetProps) {
  const theme = useXeltoTheme();
  const point = points[index];
  // An empty list or an index past its end shows nothing at all, even when `visible` is true.
  if (!point) return null;
  const value = `${formatY(point.y)} ${unit}`;
  // Looking up the neighbour covers both ends: with three points, index 2 asks for `points[3]` and
  // index 0 for `points[-1]`. Both are undefined, which disables the button.
  const step = (key: TextKey, by: 1 | -1) => (
    <DSButton
      size="sm"
      variant="secondary"
      label={t(key)}
      disabled={!points[index + by]}
      onPress={() => onIndexChange(index + by)}
      style={styles.step}
    />
  );
  // A single point needs no "1 / 1", so the count and the steps both appear from two points on. A
  // point without a workout id gets a note instead of a request.
  return (
    <DSBottomSheet
      visible={visible}
      onClose={onClose}
      icon={<View style={[styles.dot, { backgroundColor: point.color }]} />}
      title={point.athleteName}
      subtitle={points.length > 1 && `${index + 1} / ${points.length}`}
      footer={<DSButton label={t('native.n313cbecb4dd3')} onPress={onClose} style={styles.step} />}
    >
      <View style={styles.body}>
        <DataText style={[styles.value, { color: theme.text, fontFamily: theme.fontBold }]}>
          {value}
        </DataText>
        <DataText calendar style={[styles.date, { color: theme.textMuted }]}>
          {dayText(chartDay(point.x))}
        </DataText>
        {point.workoutId === null ? (
          <Copy muted>{t('native.nf78378752185')}</Copy>
        ) : (
          <PointWorkout
            visible={visible}
            point={point}
            navigation={navigation}
            onClose={onClose}
            workoutId={point.workoutId}
          />
        )}
        {points.length > 1 && (
          <Row style={styles.steps}>
            {step('native.n28d94a2716a9', -1)}
            {step('native.na381bb5c90e2', 1)}
          </Row>
        )}
      </View>
    </DSBottomSheet>
  );
}

interface PointWorkoutProps extends Pick<CoachPeakPointSheetProps, 'visible' | 'onClose'> {
  point: PeakTrendPoint;
  /**
   * Passed beside the point, because there it may be null and only the caller has ruled that out.
   */
  workoutId: number;
  navigation: MaybeNavigator;
}

function PointWorkout({ visible, point, workoutId, navigation, onClose }: PointWorkoutProps) {
  // Both ids are in the key, so two records from the same workout are still told apart.
  const about = `${workoutId} ${point.recordId}`;
  // While the sheet is hidden there is no question to ask, but `about` still names the point it
  // belongs to.
  const { data, error, loading } = useAnswer({
    ask: visible ? about : undefined,
    about,
    // The signal goes along so that a request no longer wanted can be cancelled.
    read: (signal) => read(workoutOf(workoutId), { signal }),
  });
  const content = () => {
    // Comes before the data, so an error is shown even if an earlier answer is still at hand.
    if (error) return <Copy muted>{t('native.nf34e30c73719')}</Copy>;
    if (!data) return null;
    const untitled = t('native.n0ee1d7fc48f4', { p0: workoutId });
    // An empty title also falls through to the next: first the loaded one, then the one that came
    // with the point, and last a text with the workout's id.
    const title = data.title || point.workoutTitle || untitled;
    // The day of the loaded workout goes before that of the point, which may be the older
    // knowledge of the two.
    const day = data.workout_day || point.workoutDay;
    // The sheet is closed before navigating, so that it does not stay open over the workout. The
    // rest of the point goes along unchanged, with only the day replaced.
    const open = () => {
      onClose();
      openTrendWorkout(navigation, { ...point, workoutDay: day });
    };
    // Without a positive total time no handler is passed, and that absence is all the card needs
    // to know.
    return (
      <WorkoutCard title={title} onPress={positiveNumber(data.total_time) ? open : undefined} />
    );
  };
  return <LoadingContent loading={loading} renderContent={content} />;
}

/** Only what was done can be looked into. */
function WorkoutCard({ title, onPress }: { title: string; onPress?: () => void }) {
  // A missing `onPress` does everything at once: it disables the card, dims it slightly and takes
  // away the hint and the arrow.
  const theme = useXeltoTheme();
  // The direction of the row, the alignment and the arrow all come from the layout, so they turn
  // together with the language.
  const { row, textAlign, chevronForwardIcon } = useAppLayout();
  return (
    <PressTarget
      disabled={!onPress}
      onPress={onPress}
      style={[
        row,
        styles.workout,
        { backgroundColor: theme.surfaceSunken, opacity: onPress ? 1 : 0.85 },
      ]}
    >
      <Icon name="ion/barbell-outline" size={22} color={HOME_THEME[theme.name].pink} />
      <View style={styles.workoutTexts}>
        <DataText
          numberOfLines={1}
          style={[styles.title, { color: theme.text, fontFamily: theme.fontBold, textAlign }]}
        >
          {title}
        </DataText>
        {onPress && (
          <DataText style={[styles.hint, { color: theme.textMuted, textAlign }]}>
            {t('native.nf616c7962753')}
          </DataText>
        )}
      </View>
      {onPress && <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textSubtle} />}
    </PressTarget>
  );
}

/**
 * `workoutTexts` takes the room left between the icons and may shrink to nothing, so a long title
 * is cut to its one line instead of pushing the arrow out. `step` serves the footer button as well
 * as the two steps, which share their row equally.
 */
const styles = StyleSheet.create({
  dot: { width: 12, height: 12, marginTop: 5, borderRadius: 6 },
  body: { gap: 10, paddingVertical: 8 },
  value: { fontSize: 30, lineHeight: 42, textAlign: 'center' },
  date: { fontSize: 13, textAlign: 'center' },
  steps: { gap: 10 },
  step: { flex: 1 },
  workout: { alignSelf: 'stretch', gap: 12, padding: 14, borderRadius: 14 },
  workoutTexts: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontSize: 14 },
  hint: { fontSize: 12 },
});
