import { isPlace } from '#/workout-model/places';
import type { RecordingExportInput, RecordingSample } from '../types';

/** What a second of the clock may take longer before it counts as a pause. */
const SLACK_MS = 2000;

export const hasPosition = ({ lat, lng }: Pick<RecordingSample, 'lat' | 'lng'>): boolean =>
  isPlace(lat, lng);

/** The samples of a recording with the times at which they were made. */
export interface ExportTimeline {
  startedAt: number;
  samples: readonly RecordingSample[];
  /** In milliseconds as dates count them; never falls. */
  stamps: Float64Array;
}

/** Fails for a recording that no file could hold. */
export function exportTimeline({ samples, startedAt }: RecordingExportInput): ExportTimeline {
  const start = Date.parse(startedAt);
  if (samples.length === 0 || Number.isNaN(start)) throw new Error('No valid recorded samples');
  const stamps = new Float64Array(samples.length);
  let before = -1;
  let latest = Number.NEGATIVE_INFINITY;
  samples.forEach(({ t, ts }, at) => {
    const stamp = ts ?? start + t * 1000;
    if (!Number.isFinite(t) || t < before || !Number.isFinite(stamp)) {
      throw new Error('Invalid recording timeline');
    }
    before = t;
    // The phone's clock may have been set back on the way.
    latest = Math.max(latest, stamp);
    stamps[at] = latest;
  });
  return { startedAt: start, samples, stamps };
}

/** Milliseconds of recorded time between two samples. */
export const timerSpan = ({ samples }: ExportTimeline, from: number, to: number): number =>
  ((samples[to]?.t ?? 0) - (samples[from]?.t ?? 0)) * 1000;

/** Whether the recording was paused between two samples. */
export function isPauseBetween(timeline: ExportTimeline, from: number, to: number): boolean {
  const passed = (timeline.stamps[to] ?? 0) - (timeline.stamps[from] ?? 0);
  return passed > timerSpan(timeline, from, to) + SLACK_MS;
}
