/*
 * Turns recording data into labelled, formatted text for lap displays. One function takes the
 * running state and gives the whole set of figures for the lap in progress; the other reduces a
 * closed lap to the single value that stands for it. Both ask for the sport first, because runners
 * read speed as a pace.
 */
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { decimals, formatTime, pace } from '../display/format';
import { fieldLabel } from '../preferences/preferences';
import type { RecordingLap, RecordingSport, RecordingState } from '../types';

export interface Figure {
  label: string;
  value: string;
  unit?: string;
}

/** How the lap in progress goes. */
export function currentLap(state: RecordingState, sport: RecordingSport): Figure[] {
  const { hr, power, cadence, speed } = state.lapStatistics;
  const running = sport === 'running';
  const figures: Figure[] = [
    { label: fieldLabel('lapTime'), value: formatTime(state.elapsedTime - state.lapStartTime) },
    {
      label: t('recorder.lapDistance'),
      value: decimals((state.distance - state.lapStartDistance) / 1000, 2),
      unit: 'km',
    },
    running
      ? { label: t('recorder.metric.averagePace'), value: pace(speed.average), unit: 'min/km' }
      : {
          label: t('recorder.metric.averageSpeed'),
          value: decimals(speed.average, 1),
          unit: 'km/h',
        },
    { label: t('recorder.metric.averagePower'), value: decimals(power.average), unit: 'W' },
    { label: t('recorder.metric.averageHr'), value: decimals(hr.average), unit: 'bpm' },
    {
      label: t('recorder.metric.averageCadence'),
      value: decimals(cadence.average),
      unit: running ? 'spm' : 'rpm',
    },
  ];
  // A heart-rate recording keeps the lap time, which has no unit, and the bpm figure. A new figure
  // without a unit would pass this filter too.
  return sport === 'heartRate'
    ? figures.filter(({ unit }) => unit === undefined || unit === 'bpm')
    : figures;
}

/** What tells a closed lap from the others, beside its time and distance. */
export function lapFigure(lap: RecordingLap, sport: RecordingSport): Omit<Figure, 'label'> {
  // Older recordings have laps without a summary.
  const { power, speed } = lap.summary?.statistics ?? {};
  const kmh = speed?.average ?? null;
  if (sport === 'running') return { value: pace(kmh), unit: 'min/km' };
  // The check is for a number, not for truth, so a lap averaging 0 W shows 0 W. Only a null or
  // absent average falls through to speed.
  if (typeof power?.average === 'number') return { value: decimals(power.average), unit: 'W' };
  return kmh === null ? { value: MISSING } : { value: decimals(kmh, 1), unit: 'km/h' };
}
