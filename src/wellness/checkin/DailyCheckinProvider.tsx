/*
 * Holds one check-in state for the owner and hands it down through a context, so that the tabs and
 * the form work on the same one; without an owner the context gives null. Timers and navigation
 * call maybeOpen, which gets the state only on the home or the calendar and while no home card is
 * active. The form lies after the children and sends its actions back into that state. A signed-in
 * user without an owner id here goes to useUnsentCheckins instead.
 */
import {
  type ReactNode,
  useCallback,
  useEffect,
  useEffectEvent,
  useMemo,
  useRef,
  useState,
} from 'react';
import { Platform } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { addToStorage, getFromStorage, getStorageCopies } from '#/backend/storage/durableStore';
import { validUserId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import { insideTab, type Navigator } from '#/shell/navigation/navigate';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { leaveForTab } from '#/shell/navigation/unsavedForms';
import { type CheckinSport, resolveCheckinSport } from '#/workout-model/sports/checkinSport';
import { dailyCheckinApi } from './checkinApi';
import { CheckinContext, HomeCardContext } from './checkinContext';
import type { CheckinStorage } from './DailyCheckinSession';
import { LateCheckinForm } from './form/LateCheckinForm';
import { maybeOpen } from './maybeOpen';
import { OWNER_KEY } from './storedCheckins';
import type { DailyCheckinState } from './types';
import { useDailyCheckin } from './useDailyCheckin';
import { useUnsentCheckins } from './useUnsentCheckins';

/**
 * One object for all renders. On phones it has no reread, so a session finds nothing to take over
 * from other tabs before it writes.
 */
const checkinStorage: CheckinStorage = {
  get: (key) => getFromStorage({ key }),
  set: (key, value) => addToStorage({ key, value }),
  // The last copy is the one that all tabs share.
  ...(Platform.OS === 'web' && {
    reread: async (key) => (await getStorageCopies({ key })).at(-1)?.value,
  }),
};

const FIRST_LOOK_MS = 3500;
const LOOK_MS = 15_000;
/**
 * Typed as unknown so that includes also accepts undefined, which is the route before the
 * navigation is ready.
 */
const promptRoutes: readonly unknown[] = ['calendar', 'homeDashboard'];

interface DailyCheckinProviderProps {
  children: ReactNode;
  navigation: Navigator;
  /** The signed-in user who checks in, if he does. */
  ownerId?: number;
  /** The check-in must not come up by itself now. */
  blocked?: boolean;
}

/** Keeps the athlete's daily check-in for all tabs, and shows its form over them. */
export function DailyCheckinProvider({
  children,
  navigation,
  ownerId,
  blocked = false,
}: DailyCheckinProviderProps) {
  // Hooks can't be skipped, so without an owner the api is made for 0.
  const api = useMemo(() => dailyCheckinApi(ownerId ?? 0), [ownerId]);
  const checkin = useDailyCheckin(ownerId, api, checkinStorage);
  const userId = useAppSelector(({ Me }) => Me?.user?.id);
  const isElsewhere = ownerId === undefined && validUserId(userId);
  useEffect(() => {
    if (!validUserId(userId)) return;
    // Signing out doesn't clear this note, because an invalid id returns before the write.
    addToStorage({ key: OWNER_KEY, value: Number(userId) }).catch(() => undefined);
  }, [userId]);
  useUnsentCheckins(isElsewhere ? Number(userId) : undefined, checkinStorage);
  // A count and not a flag: if a new card reports before the old one leaves, it goes from 1 to 2
  // and back to 1, and the prompt stays held back. As a ref it causes no render.
  const homeCards = useRef(0);
  const setHomeCardActive = useCallback((active: boolean) => {
    // A card that leaves twice would otherwise make the count -1, and the next active card would
    // then count as none.
    homeCards.current = Math.max(0, homeCards.current + (active ? 1 : -1));
  }, []);
  const isTaken = useCallback(() => homeCards.current > 0, []);
  usePrompt(ownerId, blocked, checkin, isTaken);
  return (
    <CheckinContext value={ownerId === undefined ? null : checkin}>
      <HomeCardContext value={setHomeCardActive}>
        {children}
        {ownerId !== undefined && (
          <CheckinForm owner={ownerId} checkin={checkin} navigation={navigation} />
        )}
      </HomeCardContext>
    </CheckinContext>
  );
}

/** Lets the check-in come up on the home and the calendar. */
function usePrompt(
  owner: number | undefined,
  blocked: boolean,
  checkin: DailyCheckinState,
  isTaken: () => boolean,
): void {
  // Gives the timers the latest check-in without being a dependency, which would start their waits
  // anew at every change.
  const newest = useEffectEvent(() => checkin);
  useEffect(() => {
    if (owner === undefined || blocked) return undefined;
    let stopped = false;
    // Judged at the moment of reading, not when the look began: a blocked prompt, a home card or
    // another screen turns the answer into null.
    const read = () => {
      const route = navigationRef.isReady() ? navigationRef.getCurrentRoute()?.name : undefined;
      return stopped || isTaken() || !promptRoutes.includes(route) ? null : newest();
    };
    const look = () => void maybeOpen(owner, read);
    const first = setTimeout(look, FIRST_LOOK_MS);
    const timer = setInterval(look, LOOK_MS);
    // Whoever comes to the home or the calendar needn't wait up to 15 seconds for the next tick.
    const stopListening = navigationRef.addListener('state', look);
    return () => {
      stopped = true;
      clearTimeout(first);
      clearInterval(timer);
      stopListening();
    };
  }, [owner, blocked, isTaken]);
}

interface CheckinFormProps {
  owner: number;
  checkin: DailyCheckinState;
  navigation: Navigator;
}

/**
 * The form shows formDay, which can differ from today: if it is still Monday's while today is
 * Tuesday, the form is told that its day is over.
 */
function CheckinForm({ owner, checkin, navigation }: CheckinFormProps) {
  const { visible, close } = checkin;
  const sport = useSport(owner, visible);
  return (
    <LateCheckinForm
      {...checkin}
      today={checkin.formDay}
      isOver={checkin.formDay?.local_date !== checkin.today?.local_date}
      pending={checkin.formPending}
      error={checkin.formError}
      sport={sport}
      onChange={checkin.change}
      onClose={() => void close()}
      onSubmit={() => void checkin.submit()}
      onConnect={async () => {
        // Goes to the connections only if close answers that it worked; otherwise the athlete
        // stays where he is.
        if (!(await close())) return;
        const params = { screen: 'setting', params: insideTab('connections') };
        leaveForTab('setting', false, () => navigation.navigate('Tab', params));
      }}
      onRetry={() => void checkin.refresh(true)}
      onReload={checkin.reloadLatest}
      onEditCompleted={checkin.editCompleted}
    />
  );
}

/** The athlete's sport as his details have it, else as the signed-in user's record does. */
function useSport(owner: number, wanted: boolean): CheckinSport | undefined {
  const known = useAppSelector(({ Me }) => resolveCheckinSport(Me?.user));
  // The owner is kept beside the sport, so that after a change of owner the previous athlete's
  // sport isn't used while the new details load.
  const [read, setRead] = useState<{ owner: number; sport?: CheckinSport }>();
  useEffect(() => {
    if (!wanted) return undefined;
    // Drops an answer that arrives after the form was closed or the owner changed.
    let left = false;
    ApiService.getAthleteDetails(owner).then(
      (details) => !left && setRead({ owner, sport: resolveCheckinSport(details) }),
      () => undefined,
    );
    return () => {
      left = true;
    };
  }, [owner, wanted]);
  // While the details load, after a failed read or when they name no sport, the store's record
  // decides.
  return (read?.owner === owner ? read.sport : undefined) ?? known;
}
