import { notifyAthleteDataChanged } from '#/backend/services/changeBus';
import { after } from '#/platform/after';

const GATHER_MS = 250;

/** Tells the athlete's views of new workouts: once for all that come at about the same time. */
export function createChangeNotices(athleteId: number, active: () => boolean) {
  let stopTimer: (() => void) | undefined;
  const flush = () => {
    if (!stopTimer) return;
    stopTimer();
    stopTimer = undefined;
    if (active()) notifyAthleteDataChanged(athleteId);
  };
  return {
    note(): void {
      stopTimer ??= after(GATHER_MS, flush);
    },
    flush,
  };
}
