/*
 * Turns the samples and the summary of a recording into the texts that are shown for it. Figures
 * are worked out as a number or null, where null stands for not measured, and get their unit or a
 * dash only at the end. Which rows there are, and whether pace or speed is among them, depends on
 * the sport.
 */
import { MISSING } from '#/locale/digits';
import type { TextKey } from '#/locale/texts';
import { decimals, formatTime, pace } from '../display/format';
import { observedMean } from '../statistics/recordingTotals';
import type { FinishedRecording, RecordingSample } from '../types';

export const kilometres = (metres: number): string => `${decimals(metres / 1000, 2)} km`;

type Measure = 'hr' | 'power' | 'cadence';

/** Zeros of a strap or a crank mean that nothing was measured. */
const meanAboveZero = (samples: readonly RecordingSample[], field: Measure) =>
  observedMean(
    samples.filter((sample) => (sample[field] ?? 0) > 0),
    field,
  );

/**
 * Null means that no sample has the field. A zero is a value here, so a field of nothing but zeros
 * gives 0.
 */
function highest(samples: readonly RecordingSample[], field: Measure): number | null {
  let most: number | null = null;
  for (const { [field]: value } of samples) {
    if (value != null && (most === null || value > most)) most = value;
  }
  return most;
}

/**
 * Only null becomes a dash; a measured 0 is shown with its unit.
 */
const withUnit = (value: number | null, unit: string, count = 0): string =>
  value === null ? '--' : `${decimals(value, count)} ${unit}`;

/**
 * One sample with both coordinates is enough, and a coordinate of 0 counts.
 */
export const hasRoute = (samples: readonly RecordingSample[]): boolean =>
  samples.some(({ lat, lng }) => lat != null && lng != null);

export const averagePulse = (samples: readonly RecordingSample[]): string =>
  decimals(meanAboveZero(samples, 'hr'));

/** The label's key and the value of each figure. */
export function figureRows(recording: FinishedRecording): [label: TextKey, value: string][] {
  const { samples, laps, sportType, summary } = recording;
  const { elapsedTime, distance } = summary;
  const running = sportType === 'running';
  // `|| null` turns a highest pulse of 0 into a dash, in line with the mean, which skips zeros.
  const pulse: [TextKey, string][] = [
    ['native.n1553334eebae', withUnit(meanAboveZero(samples, 'hr'), 'bpm')],
    ['native.n51f10203634a', withUnit(highest(samples, 'hr') || null, 'bpm')],
  ];
  const counts: [TextKey, string][] = [
    ['native.nb8c179b2bb3f', String(laps.length)],
    ['native.n81bafcac53f0', String(samples.length)],
  ];
  const time: [TextKey, string] = ['native.n3a0a67edf38d', formatTime(elapsedTime)];
  if (sportType === 'heartRate') return [time, ...pulse, ...counts];
  // Metres per second times 3.6: 10,000 m in 3,600 s are 10 km/h. Null keeps a zero time out of
  // the division.
  const speed = distance > 0 && elapsedTime > 0 ? (distance / elapsedTime) * 3.6 : null;
  const steady = pace(speed);
  // Mean power goes straight to `observedMean`, so its zeros aren't filtered out as those of pulse
  // and cadence are.
  return [
    time,
    ['native.n53e4b74e582d', kilometres(distance)],
    ...pulse,
    ['native.nb78d612daa68', withUnit(observedMean(samples, 'power'), 'W')],
    ['native.na7a8cc4072fa', withUnit(highest(samples, 'power'), 'W')],
    ['native.n3c20f4fd69ab', withUnit(meanAboveZero(samples, 'cadence'), running ? 'spm' : 'rpm')],
    running
      ? ['recordSummary.averagePace', steady === MISSING ? '--' : `${steady} min/km`]
      : ['native.n35ac13ba7a29', withUnit(speed, 'km/h', 1)],
    ...counts,
  ];
}
