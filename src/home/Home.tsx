import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { knownAuthToken } from '#/backend/session/authSession';
import { validUserId } from '#/backend/store/ids';
import { getAthletes, getMe, getNotification } from '#/backend/store/loaders';
import { dispatch, getState, useAppSelector } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { contentColumn } from '#/design/layout';
import { EnterOnce } from '#/design/motion/cardEntrance';
import { NmLoadingOverlay } from '#/design/sheets/NmLoadingOverlay';
import { RefreshableScrollView } from '#/design/sheets/RefreshableScrollView';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { useXeltoTheme } from '#/design/theme/provider';
import { useLocale } from '#/locale/useLocale';
import { DSRequestError } from '#/shell/chrome/DSRequestError';
import { Header } from '#/shell/chrome/Header';
import { useScreen } from '#/shell/navigation/useScreen';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useHomeCard } from '#/wellness/checkin/checkinContext';
import { isCoachUser } from '#/workout-model/role';
import { AthleteHomeGlass } from './AthleteHomeGlass';
import { createAthleteFeed } from './athleteFeed';
import { CoachHomeGlass } from './coach/CoachHomeGlass';
import { createHomeFeed } from './homeFeed';
import { Reach, useReach } from './nearby';
import { shouldShowHomeWelcome } from './snapshot';
import { useHomeFeed } from './useHomeFeed';

/** A coach hears of every athlete's changes, which often come together. */
const COACH_GATHER_MS = 250;

/** The app's first screen: an athlete's day, or a coach's athletes. */
export function Home() {
  const userId = useAppSelector(({ Me }) => Me?.user?.id);
  const isCoach = useAppSelector(({ Me }) => isCoachUser(Me?.user));
  const { locale } = useLocale();
  if (!validUserId(userId)) return <UnknownUser />;
  // What one user was shown, in one language, is nothing for the next.
  const scope = `${userId}:${isCoach}:${locale}`;
  const Own = isCoach ? CoachHome : OwnHome;
  return <Own key={scope} userId={Number(userId)} />;
}

interface HomePageProps {
  hideDevicePrompt?: boolean;
  children: ReactNode;
}

function HomePage({ hideDevicePrompt, children }: HomePageProps) {
  const theme = useXeltoTheme();
  const { navigation } = useScreen<'homeDashboard'>();
  return (
    <SafeArea style={{ backgroundColor: theme.surface }}>
      <Header navigation={navigation} hideDevicePrompt={hideDevicePrompt} />
      {children}
    </SafeArea>
  );
}

/** What stands in place of a home of which nothing is known yet. */
const Waiting = ({ error, tryAgain }: { error: unknown; tryAgain: () => void }) =>
  error ? <DSRequestError error={error} tryAgain={tryAgain} /> : <NmLoadingOverlay />;

function OwnHome({ userId }: { userId: Id }) {
  const [feed] = useState(() => createAthleteFeed(userId, true));
  const home = useHomeFeed(feed, { athleteId: userId });
  const { value, loaded, refreshing, error, revision } = home;
  // A home offers the check-in itself, which mustn't come up before that.
  useHomeCard(home.active && !loaded && !error);
  const [isKept] = useState(loaded);
  const { reach, scroll } = useReach();
  return (
    <HomePage hideDevicePrompt={!loaded || shouldShowHomeWelcome(value)}>
      {loaded ? (
        <RefreshableScrollView
          {...scroll}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={styles.page}
          refreshing={refreshing}
          onRefresh={() => void feed.load({ pull: true })}
        >
          <Reach value={reach}>
            <EnterOnce id="home" kept={isKept}>
              <AthleteHomeGlass data={value} refreshKey={revision} athleteUserId={userId} />
            </EnterOnce>
          </Reach>
        </RefreshableScrollView>
      ) : (
        <Waiting error={error} tryAgain={() => void feed.load({ invalidate: true })} />
      )}
    </HomePage>
  );
}

function CoachHome() {
  const roster = useAppSelector(({ header }) => header?.athletes);
  const [feed] = useState(() => {
    // The coach's home reads the state of the athletes itself: with the first load, and anew with each
    // later one, whether or not the list changed.
    let loads = 0;
    return createHomeFeed<number>({
      kept: Array.isArray(getState().header?.athletes) ? 1 : undefined,
      async read(force) {
        void getNotification(dispatch, true, 1, true);
        await Promise.all([
          getAthletes(dispatch, true, { force, standIn: false }),
          getMe(dispatch, false, { force }),
        ]);
        loads += 1;
        return loads;
      },
    });
  });
  const { loaded, refreshing, error, revision } = useHomeFeed(feed, { gatherMs: COACH_GATHER_MS });
  const [isKept] = useState(loaded);
  return (
    <HomePage>
      {Array.isArray(roster) ? (
        <EnterOnce id="home" kept={isKept}>
          <CoachHomeGlass
            refreshToken={revision}
            refreshing={refreshing}
            onRefresh={() => void feed.load({ pull: true })}
          />
        </EnterOnce>
      ) : (
        <Waiting error={error} tryAgain={() => void feed.load({ invalidate: true })} />
      )}
    </HomePage>
  );
}

/** Whose home this is isn't known after a start on a bad line. */
function UnknownUser() {
  const { error, retry } = useAnswer({
    ask: 'me',
    read: async () => {
      // During a sign-out there is nobody to ask for.
      if (knownAuthToken()) await getMe(dispatch, true, { force: true });
    },
  });
  return (
    <HomePage hideDevicePrompt>
      <Waiting error={error} tryAgain={retry} />
    </HomePage>
  );
}

const styles = StyleSheet.create({
  page: { ...contentColumn, flexGrow: 1, paddingBottom: 48 },
});
