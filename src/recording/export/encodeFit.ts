import { recordingTotals } from '../statistics/recordingTotals';
import type {
  RecordingExportInput,
  RecordingLap,
  RecordingSample,
  RecordingTotals,
} from '../types';
import { type FitMessage, FitWriter } from './FitWriter';
import {
  type ExportTimeline,
  exportTimeline,
  hasPosition,
  isPauseBetween,
  timerSpan,
} from './timeline';

/** 1989-12-31 in seconds since 1970: the protocol counts from there. */
const FIT_EPOCH = 631_065_600;
const TIMESTAMP = [253, 'uint32'] as const;

const FILE_ID: FitMessage = {
  number: 0,
  fields: [
    [0, 'enum'],
    [1, 'uint16'],
    [2, 'uint16'],
    [4, 'uint32'],
  ],
};
const EVENT: FitMessage = { number: 21, fields: [TIMESTAMP, [0, 'enum'], [1, 'enum']] };
/** Time, position, altitude, heart rate, cadence, distance, speed and power. */
const RECORD: FitMessage = {
  number: 20,
  fields: [
    TIMESTAMP,
    [0, 'sint32'],
    [1, 'sint32'],
    [2, 'uint16'],
    [3, 'uint8'],
    [4, 'uint8'],
    [5, 'uint32'],
    [6, 'uint16'],
    [7, 'uint16'],
  ],
};
/** Time, start, event, its type, elapsed time, timer time, distance and sport. */
const LAP: FitMessage = {
  number: 19,
  fields: [
    TIMESTAMP,
    [2, 'uint32'],
    [0, 'enum'],
    [1, 'enum'],
    [7, 'uint32'],
    [8, 'uint32'],
    [9, 'uint32'],
    [25, 'enum'],
  ],
};
/** As a lap, with the sport and its kind before the times, the first lap and their number. */
const SESSION: FitMessage = {
  number: 18,
  fields: [
    TIMESTAMP,
    [2, 'uint32'],
    [0, 'enum'],
    [1, 'enum'],
    [5, 'enum'],
    [6, 'enum'],
    [7, 'uint32'],
    [8, 'uint32'],
    [9, 'uint32'],
    [25, 'uint16'],
    [26, 'uint16'],
  ],
};
/** Time, timer time, number of sessions, kind, event and its type. */
const ACTIVITY: FitMessage = {
  number: 34,
  fields: [TIMESTAMP, [0, 'uint32'], [1, 'uint16'], [2, 'enum'], [3, 'enum'], [4, 'enum']],
};

const FILE_ACTIVITY = 4;
const DEVELOPMENT = 255;
const EVENTS = { timer: 0, session: 8, lap: 9, activity: 26 };
const START = 0;
const STOP = 1;
const STOP_ALL = 4;
const SPORTS = { running: 1, cycling: 2, heartRate: 10 };

const SEMICIRCLES = 2 ** 31 / 180;

const fitTime = (ms: number): number => Math.floor(ms / 1000) - FIT_EPOCH;

/** The recording as a FIT activity. */
export function encodeFit(recording: RecordingExportInput): Uint8Array {
  const timeline = exportTimeline(recording);
  const summary = recording.summary ?? recordingTotals(recording.samples);
  const sport = SPORTS[recording.sportType] ?? SPORTS.cycling;
  const laps = lapsOf(recording.laps, summary, timeline);
  const pauses = pausesIn(timeline);
  const file = new FitWriter([
    [FILE_ID, 1],
    [EVENT, 2 + 2 * pauses.size],
    [RECORD, timeline.samples.length],
    [LAP, laps.length],
    [SESSION, 1],
    [ACTIVITY, 1],
  ]);
  const start = fitTime(timeline.startedAt);
  const end = fitTime(timeline.stamps.at(-1) ?? 0);
  const elapsed = Math.max(0, end - start) * 1000;
  const timer = summary.elapsedTime * 1000;
  const distance = summary.distance * 100;

  file.write(FILE_ID, [FILE_ACTIVITY, DEVELOPMENT, 1, start]);
  file.write(EVENT, [start, EVENTS.timer, START]);
  writeRecords(file, timeline, pauses);
  file.write(EVENT, [end, EVENTS.timer, STOP_ALL]);
  for (const lap of laps) file.write(LAP, [...lap, sport]);
  const event = [end, start, EVENTS.session, STOP];
  file.write(SESSION, [...event, sport, 0, elapsed, timer, distance, 0, laps.length]);
  file.write(ACTIVITY, [end, timer, 1, 0, EVENTS.activity, STOP]);
  return file.finish();
}

/** The samples before which the recording was paused. */
function pausesIn(timeline: ExportTimeline): Set<number> {
  const pauses = new Set<number>();
  for (let at = 1; at < timeline.samples.length; at += 1) {
    if (isPauseBetween(timeline, at - 1, at)) pauses.add(at);
  }
  return pauses;
}

/** The value, if there is one and a field with that limit can hold it. */
const within = (value: number, limit: number): number =>
  value >= 0 && value < limit ? value : Number.NaN;

function writeRecords(file: FitWriter, timeline: ExportTimeline, pauses: Set<number>): void {
  const { samples, stamps } = timeline;
  const values = new Float64Array(RECORD.fields.length);
  let ridden = 0;
  let before = 0;
  samples.forEach((sample, at) => {
    const stamp = stamps[at] ?? 0;
    if (pauses.has(at)) {
      const resumed = stamp - timerSpan(timeline, at - 1, at);
      file.write(EVENT, [fitTime(stamps[at - 1] ?? 0), EVENTS.timer, STOP_ALL]);
      file.write(EVENT, [fitTime(resumed), EVENTS.timer, START]);
    }
    const { t, lat, lng, alt, hr, cadence, speed, power } = sample;
    ridden += (Math.max(0, speed ?? 0) / 3.6) * Math.max(0, t - before);
    before = t;
    const located = hasPosition(sample);
    values[0] = fitTime(stamp);
    values[1] = located ? Number(lat) * SEMICIRCLES : Number.NaN;
    values[2] = located ? Number(lng) * SEMICIRCLES : Number.NaN;
    values[3] = within((Number(alt) + 500) * 5, 0xffff);
    values[4] = within(Number(hr), 0xff);
    values[5] = within(Number(cadence), 0xff);
    values[6] = within((sample.distance ?? ridden) * 100, 0xffffffff);
    values[7] = within((Number(speed) / 3.6) * 1000, 0xffff);
    values[8] = within(Number(power), 0xffff);
    file.write(RECORD, values);
  });
}

/** The values of each lap up to its sport. What was recorded after the last one is a lap as well. */
function lapsOf(
  closed: readonly RecordingLap[],
  { elapsedTime, distance }: RecordingTotals,
  timeline: ExportTimeline,
): number[][] {
  const { samples, stamps, startedAt } = timeline;
  const laps: Pick<RecordingLap, 'startT' | 'endT'>[] = [...closed];
  const covered = laps.at(-1)?.endT ?? 0;
  if (laps.length === 0 || covered < elapsedTime) laps.push({ startT: covered, endT: elapsedTime });
  let carried = 0;
  return laps.map(({ startT, endT }) => {
    const first = firstAfter(samples, startT);
    const last = firstAfter(samples, endT) - 1;
    const begun = (stamps[first] ?? startedAt) - ((samples[first]?.t ?? startT) - startT) * 1000;
    const from = fitTime(begun);
    const to = fitTime(stamps[last] ?? stamps.at(-1) ?? 0);
    const reached = samples[last]?.distance ?? (endT === elapsedTime ? distance : Number.NaN);
    const metres = Math.max(0, reached - carried);
    if (!Number.isNaN(reached)) carried = reached;
    return [
      to,
      from,
      EVENTS.lap,
      STOP,
      Math.max(0, to - from) * 1000,
      (endT - startT) * 1000,
      metres * 100,
    ];
  });
}

/** The place of the first sample after a recorded second; the number of samples when there is none. */
function firstAfter(samples: readonly RecordingSample[], time: number): number {
  let from = 0;
  let to = samples.length;
  while (from < to) {
    const middle = (from + to) >> 1;
    if ((samples[middle]?.t ?? 0) > time) to = middle;
    else from = middle + 1;
  }
  return from;
}
