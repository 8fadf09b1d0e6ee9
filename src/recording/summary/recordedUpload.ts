import { roundTo } from '#/workout-model/numbers';
import type { FinishedRecording, RecordingSample } from '../types';

/**
 * More decimals than a device measures would double what a weak line has to carry: places to a
 * centimetre, the rest as it is shown.
 */
const DECIMALS = { speed: 2, lat: 7, lng: 7, alt: 1, distance: 2 } as const;
const FIELDS = ['hr', 'power', 'cadence', 'speed', 'lat', 'lng', 'alt', 'distance'] as const;

function sampleOf(sample: RecordingSample) {
  const sent: Record<string, number> = { t: sample.t };
  if (sample.ts != null) sent.ts = sample.ts;
  if (sample.clock === 1) sent.clock = 1;
  for (const field of FIELDS) {
    const value = sample[field];
    if (value == null) continue;
    sent[field] = field in DECIMALS ? roundTo(value, DECIMALS[field as 'speed']) : value;
  }
  return sent;
}

/** What the server makes a workout of. The same recording always gives the same text. */
export function recordedUpload(recording: FinishedRecording) {
  const { sessionId, userId, sportType, workoutTypeId, startedAt, samples, laps } = recording;
  const { elapsedTime, movingTime, distance } = recording.summary;
  const start = Date.parse(startedAt);
  const end = samples.at(-1)?.ts ?? start + elapsedTime * 1000;
  return {
    session_id: sessionId,
    user_id: userId,
    sport_type: sportType,
    workout_type_id: workoutTypeId,
    started_at: startedAt,
    summary: {
      elapsed_time: Math.max(elapsedTime, Math.round((end - start) / 1000) || 0),
      timer_time: elapsedTime,
      moving_time: movingTime,
      distance,
    },
    samples: samples.map(sampleOf),
    laps: laps.map(({ index, startT, endT, trigger }) => ({
      index,
      start_t: startT,
      end_t: endT,
      trigger,
    })),
  };
}
