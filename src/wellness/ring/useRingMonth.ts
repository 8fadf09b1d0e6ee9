import { useToday } from '#/backend/services/appReturn';
import { RING_HISTORY_DAYS, type RingHistory } from '#/devices/protocols/ring/history';
import { type RingTrends, ringTrends } from '#/devices/protocols/ring/trends';

/** The trends of all that the phone keeps of a ring, up to today. */
export function useRingMonth(history: RingHistory): RingTrends;
export function useRingMonth(history: RingHistory | null): RingTrends | null;
export function useRingMonth(history: RingHistory | null): RingTrends | null {
  // The compiler would keep the result for as long as the history is the same, also over midnight.
  'use no memo';
  useToday();
  return history && ringTrends(history, undefined, RING_HISTORY_DAYS);
}
