/*
 * Checks the peak trends over ten years of made-up rides: the time for their weekly figures, the
 * number of requests needed to load them, and the cost of scrubbing the drawing in a browser. The
 * first two share one history, which must stay in order of days because the pretended server cuts
 * its answers by position. The browser's figures are measured apart from it.
 */
import type { PeakRecord } from '#/backend/types';
import { addDays } from '#/locale/serverDay';
import { loadLongPeakHistory } from '#/records/trends/peakHistory';
import { peakTrendPoints } from '#/records/trends/points';
import { summarizePeakRow } from '#/records/trends/weekly';
import { browserCosts } from './browserCosts';
import { type Figure, fastest } from './figure';

const TODAY = '2026-12-31';
const RIDES = 3000;
const TEN_YEARS = 3650;

const power = { category: 'power', metricType: 'value' } as const;
const owner = { athleteId: 7, athleteName: 'Sara', color: '#4A90D9' };

/** Ten years of rides, as the server sends their records. */
const history = Array.from({ length: RIDES }, (_, at): PeakRecord => {
  // Spreads the rides evenly and in ascending order: ride 0 falls 3,649 days before TODAY, and
  // ride 2,999 on TODAY. The step is a little over one day, so no day has two rides.
  const day = addDays(TODAY, Math.ceil((at * TEN_YEARS) / RIDES) - TEN_YEARS + 1);
  const workout = {
    id: at,
    title: 'Four times eight minutes',
    workout_day: `${day}T00:00:00Z`,
    total_time: 5400,
    distance: 42_000,
    tss_actual: 84.2,
    tss_planned: 90,
    workout_type: { id: 2, name: 'Bike' },
    workout_type_id: 2,
  };
  // 37 and 90 have no common divisor, so the values pass through all 90 numbers from 250 to 339
  // before one returns.
  const value = 250 + ((at * 37) % 90);
  return {
    id: at * 100,
    peak_type: 'power5min',
    record_date: day,
    value,
    wkg: value / 70,
    previous_value: value - 3,
    workout_id: at,
    workout,
  };
});

/** How many requests it takes to read all of them. */
async function requests(): Promise<number> {
  // Ranges are kept as a set, so asking twice for the same one counts once.
  const asked = new Set<string>();
  await loadLongPeakHistory(
    7,
    '2000-01-01',
    TODAY,
    { peak_type: 'power5min' },
    {
      read: async (_, { start_date: start = '', end_date: end = '' } = {}) => {
        asked.add(`${start} ${end}`);
        // Dates written as year, month and day sort as text in the order of time, and both ends
        // belong to the range.
        const days = ({ record_date: day }: PeakRecord) =>
          String(day) >= start && String(day) <= end;
        // An answer holds at most 500 records, the newest of its range. The loader must ask again
        // for what was cut off at the older end, so 3,000 records need at least six answers.
        return { data: history.filter(days).slice(-500) };
      },
    },
  );
  return asked.size;
}

export async function bench(): Promise<Figure[]> {
  const answer = JSON.stringify({ data: history });
  const points = peakTrendPoints(history, power, owner);
  const { trends: scrub } = browserCosts();
  return [
    {
      name: 'weekly figures of 3,000 records / JSON.parse of their answer',
      ratio: fastest(() => summarizePeakRow(points)) / fastest(() => JSON.parse(answer)),
      aim: 'at most 0.25',
    },
    {
      name: 'requests for ten years of one athlete’s records',
      ratio: await requests(),
      aim: 'at most 13',
    },
    {
      name: `frames while a mouse scrubs the peak trends, ${scrub.milliseconds.toFixed(1)} ms, against moving one plain view`,
      ratio: scrub.ratio,
      aim: 'at most 1.1',
    },
    {
      name: 'nodes changed inside the drawing during that scrub of the peak trends',
      ratio: scrub.changes,
      aim: '0',
    },
  ];
}
