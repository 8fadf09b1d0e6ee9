import { useIsFocused } from '@react-navigation/native';
import { useEffect, useSyncExternalStore } from 'react';
import { useToday } from '#/backend/services/appReturn';
import { subscribeAthleteData } from '#/backend/services/changeBus';
import { subscribeSaves } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useAppReturn } from '#/shell/requests/useSignals';
import type { HomeFeed } from './homeFeed';

interface Subject {
  /** Whose changes matter; without it, everybody's. */
  athleteId?: Id | null;
  /** How long changes are gathered before they are loaded. */
  gatherMs?: number;
}

/** Keeps a feed going while its screen exists, and draws the screen anew with what it brings. */
export function useHomeFeed<Value>(
  feed: HomeFeed<Value>,
  { athleteId, gatherMs = 0 }: Subject = {},
) {
  const state = useSyncExternalStore(feed.subscribe, feed.getState);
  const active = useIsFocused();
  const today = useToday();

  // biome-ignore lint/correctness/useExhaustiveDependencies: another day makes the home old
  useEffect(() => {
    if (!active) return undefined;
    feed.focus();
    return feed.blur;
  }, [feed, active, today]);
  useAppReturn(() => void feed.load());

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const renewSoon = () => {
      if (timer !== undefined) return;
      timer = setTimeout(() => {
        timer = undefined;
        feed.renew();
      }, gatherMs);
    };
    const stops = [
      subscribeAthleteData(athleteId, feed.noteChange),
      subscribeSaves(athleteId, renewSoon),
    ];
    return () => {
      clearTimeout(timer);
      for (const stop of stops) stop();
    };
  }, [feed, athleteId, gatherMs]);

  const { error } = state;
  useEffect(() => {
    if (error) void leaveEndedSession(error);
  }, [error]);
  useEffect(() => feed.stop, [feed]);
  return { ...state, active, today };
}
