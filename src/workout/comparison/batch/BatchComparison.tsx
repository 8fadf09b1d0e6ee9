/*
 * Chooses whose workouts can be compared: a coach gets the roster from the store, anyone else only
 * their own user record. The same store values tell whether the page is still loading, and
 * useShownAthlete gives the error and the retry for when they don't arrive.
 */
import { useMemo } from 'react';
import { useAppSelector } from '#/backend/store/store';
import type { Athlete } from '#/backend/types';
import { useShownAthlete } from '#/calendar/data/useShownAthlete';
import { t } from '#/locale/translate';
import { CoachPeakTrendsPanel } from '#/records/trends/CoachPeakTrendsPanel';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { isCoachUser } from '#/workout-model/role';
import { BatchCompareScreen } from './BatchCompareScreen';

/** Compares workouts of the signed-in athlete, or of a coach's athletes. */
export function BatchComparison() {
  const { navigation } = useScreen<'batchComparison'>();
  const { error, retry } = useShownAthlete();
  const user = useAppSelector(({ Me }) => Me?.user);
  const roster = useAppSelector(({ header }) => header?.athletes);
  const isCoach = isCoachUser(user);
  // Stays the same array until its inputs change, since hooks such as useCandidates memoise by the
  // identity of this list.
  const athletes = useMemo((): readonly Athlete[] => {
    if (isCoach) return Array.isArray(roster) ? roster : [];
    return user ? [user] : [];
  }, [isCoach, roster, user]);
  // A coach with an empty roster counts as known; only a roster that is no array keeps the page
  // waiting. Once known, an error no longer hides the content.
  const known = user && (!isCoach || Array.isArray(roster));
  return (
    <Page
      title={t('native.ne4fdcb6234a9')}
      loading={!known && !error}
      error={known ? undefined : error}
      tryAgain={retry}
    >
      <BatchCompareScreen isCoach={isCoach} athletes={athletes}>
        {isCoach && athletes.length > 0 && (
          <CoachPeakTrendsPanel athletes={athletes} navigation={navigation} />
        )}
      </BatchCompareScreen>
    </Page>
  );
}
