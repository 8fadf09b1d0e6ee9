import { NavigationContext } from '@react-navigation/native';
import { useCallback, useContext, useEffect, useEffectEvent } from 'react';
import { subscribeAppReturn } from '#/backend/services/appReturn';
import { subscribeSaves } from '#/backend/store/saved';
import type { Id } from '#/backend/types';

type Subscribe = (listener: () => void) => () => void;

/**
 * Calls back on a signal; a screen that another one covers is told once it is in front again. With
 * `looks` it is told each time that it comes to the front.
 */
function useSignal(subscribe: Subscribe, onSignal: () => void, looks = false): void {
  const navigation = useContext(NavigationContext);
  const tell = useEffectEvent(onSignal);
  useEffect(() => {
    let missed = false;
    const stopSignal = subscribe(() => {
      missed = navigation?.isFocused() === false;
      if (!missed) tell();
    });
    const stopFocus = navigation?.addListener('focus', () => {
      if (missed || looks) tell();
      missed = false;
    });
    return () => {
      stopSignal();
      stopFocus?.();
    };
  }, [navigation, subscribe, looks]);
}

/** For what goes stale while nobody looks: the app is in front again, or the network is back. */
export const useAppReturn = (onReturn: () => void): void => useSignal(subscribeAppReturn, onReturn);

/** For what a failure left empty: also the user may be back, on a screen that stayed open. */
export const useNextLook = (onLook: () => void): void =>
  useSignal(subscribeAppReturn, onLook, true);

/** Reloads what a screen shows of an athlete, once after each save that concerns it. */
export function useSaves(athleteId: Id | null | undefined, reload: () => void): void {
  const subscribe = useCallback<Subscribe>((wake) => subscribeSaves(athleteId, wake), [athleteId]);
  useSignal(subscribe, reload);
}
