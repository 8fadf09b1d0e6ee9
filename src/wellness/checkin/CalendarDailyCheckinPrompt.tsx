/*
 * Calls maybeOpen 300 ms after the screen gets the focus, for the user in the store, and draws
 * nothing. Leaving sooner clears the timer.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { useAppSelector } from '#/backend/store/store';
import { useCheckin } from './checkinContext';
import { maybeOpen } from './maybeOpen';

const WAIT_MS = 300;

/** Offers the check-in shortly after the calendar came up. */
export function CalendarDailyCheckinPrompt() {
  const checkin = useCheckin();
  const userId = useAppSelector(({ Me }) => Number(Me?.user?.id));
  useFocusEffect(
    useCallback(() => {
      if (!checkin) return undefined;
      let left = false;
      // A call that is still under way when the screen is left reads null here instead of the
      // check-in.
      const read = () => (left ? null : checkin);
      const timer = setTimeout(() => void maybeOpen(userId, read), WAIT_MS);
      return () => {
        left = true;
        clearTimeout(timer);
      };
    }, [checkin, userId]),
  );
  return null;
}
