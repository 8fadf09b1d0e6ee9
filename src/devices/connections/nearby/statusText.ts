/*
 * Puts the state of a ring or of a sync job into a status sentence and into a percentage with a
 * step. A ring is judged by its own connection state, a watch or a bike computer by the job and
 * the `transferDone` that `figuresOf` has picked for the chosen family.
 */
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import type {
  DeviceKind,
  GarminConnectionState,
  RingConnectionState,
} from '#/shell/chrome/deviceConnections';
import { deviceSyncPercent } from '#/shell/chrome/deviceConnections';
import type { Figures } from './figures';

function ringStatus(ring: RingConnectionState): KeyBelow<'nearby.ringStatus'> {
  // The order decides when several flags are set: a ring that syncs again after a failure reads as
  // syncing.
  if (ring.processing) return 'processing';
  if (ring.syncing) return 'syncing';
  if (ring.connecting) return 'connecting';
  if (ring.syncFailed) return 'failed';
  return ring.processedAt ? 'complete' : 'idle';
}

export const ringStatusText = (ring: RingConnectionState): string =>
  t(`nearby.ringStatus.${ringStatus(ring)}`);

/** How the sync of a watch or a bike computer stands. */
export function jobStatusText(
  { job, transferDone }: Figures,
  kind: DeviceKind | null,
  garmin: GarminConnectionState,
): string {
  const { phase, total, refused } = job;
  const isLast = transferDone && (phase === 'uploading' || phase === 'processing');
  if (isLast) return t(`nearby.status.${phase}Last`);
  if (phase === 'error' && refused) return t('nearby.status.refused', { count: refused });
  if (phase !== 'complete') return t(`nearby.status.${phase}`);
  // Planned workouts count as well: a watch that sent no file but had some planned isn't told that
  // there was nothing.
  if (total > 0 || (kind === 'garmin' && garmin.job.plannedTotal))
    return t('nearby.status.complete');
  return t(kind === 'garmin' ? 'nearby.status.completeNone' : 'nearby.status.completeCurrent');
}

export interface Progress {
  percent: number;
  /** Receive, process, update: the last one that has begun. */
  step: 0 | 1 | 2;
}

export function ringProgress({
  processedAt,
  processing,
  syncProgress,
}: RingConnectionState): Progress {
  if (processedAt) return { percent: 100, step: 2 };
  if (processing) return { percent: 95, step: 1 };
  // Reading fills at most 90, so a progress of 50 shows 45 and the bar stays below the 95 of
  // processing.
  return { percent: Math.min(90, 0.9 * syncProgress), step: 0 };
}

export function jobProgress({ job, transferDone }: Figures): Progress {
  const percent = deviceSyncPercent(job);
  if (job.phase === 'complete') return { percent, step: 2 };
  // A job that failed in processing stays at step 1 even where its counts don't make the transfer
  // done.
  return { percent, step: transferDone || job.failedStage === 'processing' ? 1 : 0 };
}
