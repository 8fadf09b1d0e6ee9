import { StyleSheet } from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import { useShownAthlete } from '#/calendar/data/useShownAthlete';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { isCoachUser } from '#/workout-model/role';
import { ComparisonScreen } from './ComparisonScreen';

/** Compares two workouts of the user, or of a coach's athletes. */
export function Comparison() {
  const { params } = useScreen<'comparison'>();
  const theme = useXeltoTheme();
  const isCoach = useAppSelector(({ Me }) => isCoachUser(Me?.user));
  const roster = useAppSelector(({ header }) => header?.athletes);
  const { athleteId, isAlone, error, retry } = useShownAthlete();
  const athletes = Array.isArray(roster) ? roster : [];
  const chartUser = athleteId ?? params?.workoutAUserId ?? params?.workoutBUserId;

  if (chartUser && !isAlone) {
    const { workoutAId, workoutBId } = params ?? {};
    return (
      <ComparisonScreen
        // Opened with other workouts, it begins anew.
        key={`${workoutAId} ${workoutBId}`}
        isCoach={isCoach}
        athletes={athletes}
        chartUserId={chartUser}
        prefill={params}
      />
    );
  }
  return (
    <Page
      header={false}
      title={t('native.n218c541f6067')}
      loading={!isAlone && !error}
      error={error}
      tryAgain={retry}
    >
      <DataText style={[styles.nobody, { color: theme.textMuted }]}>
        {t('native.n7e22abeb3d8c')}
      </DataText>
    </Page>
  );
}

const styles = StyleSheet.create({ nobody: { paddingVertical: 48, textAlign: 'center' } });
