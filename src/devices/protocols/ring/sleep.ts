import { viewOf } from '#/platform/viewOf';

export const NO_SLEEP_DATA = 'NO_SLEEP_DATA';

const STAGES = { 2: 'light', 3: 'deep', 4: 'rem', 5: 'awake' } as const;

export type SleepStage = (typeof STAGES)[keyof typeof STAGES];

const HEADER = 2;
const TIMES = 4;

export interface SleepNightRecord {
  /** Counted back from the day of the read. */
  daysAgo: number;
  /** From the midnight that begins the night's day: negative on the evening before. */
  sleepStartMin: number;
  /** From the same midnight. Below the start it is on the next day. */
  sleepEndMin: number;
  stages: { stage: SleepStage; durationMin: number }[];
}

export interface SleepHistory {
  nights: SleepNightRecord[];
}

export function parseSleepPayload(payload: Uint8Array): SleepHistory | typeof NO_SLEEP_DATA {
  const days = payload[0] ?? 0;
  if (days === 0) return NO_SLEEP_DATA;
  const nights: SleepNightRecord[] = [];
  let at = 1;
  for (let day = 0; day < days; day += 1) {
    const [daysAgo, length] = payload.subarray(at, at + HEADER);
    if (daysAgo === undefined || length === undefined) throw new Error('Truncated sleep header');
    const body = payload.subarray(at + HEADER, at + HEADER + length);
    if (body.length < length) throw new Error('Truncated sleep record');
    at += HEADER + length;
    if (length === 0) continue;
    const night = readNight(daysAgo, body);
    if (night.stages.length > 0) nights.push(night);
  }
  return { nights };
}

function readNight(daysAgo: number, body: Uint8Array): SleepNightRecord {
  if (body.length < TIMES || body.length % 2 !== 0) throw new Error('Invalid sleep record length');
  const stages: SleepNightRecord['stages'] = [];
  for (let at = TIMES; at < body.length; at += 2) {
    const stage = (STAGES as Record<number, SleepStage>)[body[at] ?? 0];
    const durationMin = body[at + 1] ?? 0;
    if (stage) stages.push({ stage, durationMin });
    else if (durationMin > 0) throw new Error('Unknown sleep stage');
  }
  const view = viewOf(body);
  return {
    daysAgo,
    sleepStartMin: view.getInt16(0, true),
    sleepEndMin: view.getInt16(2, true),
    stages,
  };
}

/** Each frame of a reply has nights of its own. */
export function parseSleepFrames(
  payloads: readonly Uint8Array[],
): SleepHistory | typeof NO_SLEEP_DATA {
  const nights = payloads.flatMap((payload) => {
    const history = parseSleepPayload(payload);
    return history === NO_SLEEP_DATA ? [] : history.nights;
  });
  return nights.length > 0 ? { nights } : NO_SLEEP_DATA;
}
