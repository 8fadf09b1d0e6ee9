/*
 * Connects the workout picker with the export button. Pressing the label opens the modal, choose
 * closes it and keeps a suitable workout, and that workout's title, day and export button then
 * appear below. The button is keyed by the workout's id, so another choice mounts a new one and
 * the state of the previous export isn't carried over.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { sameId } from '#/backend/store/ids';
import { Card } from '#/design/feature/Card';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatDay, serverDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { WorkoutPickerModal } from '#/workout/comparison/picker/WorkoutPickerModal';
import type { ComparisonWorkoutSummary } from '#/workout/comparison/session';
import { STRAVA_ORANGE, StravaExportButton } from './StravaExportButton';

const NAME = 'Strava';

/** Lets the user choose one of the own workouts and send it to Strava. */
export function StravaConnectionExports({ userId }: { userId: number }) {
  useLocale();
  const theme = useXeltoTheme();
  const [picking, setPicking] = useState(false);
  // Undefined until a first suitable choice, and the export part of the card isn't rendered before
  // then.
  const [workout, setWorkout] = useState<ComparisonWorkoutSummary>();

  const choose = (picked: ComparisonWorkoutSummary) => {
    setPicking(false);
    // Accepts just this user's workouts with a positive total time. A missing or unreadable time
    // fails too, since NaN > 0 is false. The picker closes either way, and a rejected choice
    // leaves the earlier one standing.
    if (sameId(picked.userId, userId) && Number(picked.total_time) > 0) setWorkout(picked);
  };
  return (
    <Card>
      <Heading style={styles.title}>{NAME}</Heading>
      <PressTarget
        testID="strava-choose-activity"
        onPress={() => setPicking(true)}
        style={({ pressed }) => [styles.choose, pressed && styles.pressed]}
      >
        <DataText style={[styles.label, { fontFamily: theme.fontBold }]}>
          {t('stravaExport.choose')}
        </DataText>
      </PressTarget>
      {workout && (
        <>
          <DataText kind="title" bold>
            {workout.title || t('native.n811715533106')}
          </DataText>
          <DataText calendar kind="mediumTight" tone="muted">
            {formatDay(serverDay(workout.workout_day))}
          </DataText>
          <StravaExportButton key={workout.id} workoutId={workout.id} />
        </>
      )}
      <WorkoutPickerModal
        visible={picking}
        athleteUserId={userId}
        slotLabel={NAME}
        onClose={() => setPicking(false)}
        onSelect={choose}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 16, lineHeight: 26 },
  choose: { alignSelf: 'stretch', alignItems: 'stretch' },
  label: { fontSize: 14, lineHeight: 22, color: STRAVA_ORANGE },
  pressed: { opacity: 0.6 },
});
