/*
 * Decides whose charts the tab shows and hands that id to ChartsScreen: an athlete sees their own,
 * anyone else those of the athlete selected in the store. For the latter it also loads the list of
 * athletes if the header has none.
 */
import { useEffect } from 'react';
import { getAthletes } from '#/backend/store/loaders';
import { dispatch, useAppSelector } from '#/backend/store/store';
import { colors } from '#/design/theme/legacy';
import { useXeltoTheme } from '#/design/theme/provider';
import { graphite } from '#/design/theme/tokens';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { positiveNumber } from '#/workout-model/numbers';
import { isAthleteUser } from '#/workout-model/role';
import { type ChartInserts, ChartsScreen } from './ChartsScreen';

/** The charts tab: the user's own dashboard, or that of the athlete selected in the header. */
export function Chart({ inserts }: { inserts: ChartInserts }) {
  const dark = useXeltoTheme().name === 'dark';
  const user = useAppSelector(({ Me }) => Me?.user);
  const selected = useAppSelector(({ athlete }) => athlete?.id);
  const hasRoster = useAppSelector(({ header }) => Array.isArray(header?.athletes));
  const own = isAthleteUser(user);
  // Stays false until the user is known, since the role can't be told before.
  const needsRoster = user !== undefined && !own && !hasRoster;
  // The header offers whom to select.
  useEffect(() => {
    // Once the header holds a list, needsRoster turns false and the effect doesn't ask again.
    if (needsRoster) getAthletes(dispatch, true).catch((failure) => leaveEndedSession(failure));
  }, [needsRoster]);
  return (
    <ChartsScreen
      inserts={inserts}
      chartUserId={positiveNumber(own ? user?.id : selected)}
      background={dark ? graphite.sunken : colors.PrimaryScreenBackgroundColor}
    />
  );
}
