/*
 * Checks the sums and shares of workoutZoneDistribution with a table of lists, then follows one
 * mounted WorkoutAnalysisDetails through changing props to see which panel it shows.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, test, vi } from 'vitest';
import { t } from '#/locale/translate';
import { WorkoutAnalysisDetails } from './WorkoutAnalysisDetails';
import { type WorkoutZoneTime, workoutZoneDistribution } from './zoneDistribution';

/**
 * The cast lets through what the type forbids, such as a text for a share, as a server might send
 * it.
 */
const zone = (zone: number | undefined, time_in_seconds: unknown, percent_in_zone?: unknown) =>
  ({ zone, time_in_seconds, percent_in_zone }) as WorkoutZoneTime;

// Columns are the name, the zones, the total and pairs of zone and rounded share. In the first
// case 1200 of 1800 seconds give 66.7, hence 67. In the second 120 is cut to 100, while '80' is no
// number, so 60 of 120 seconds give 50. In the last, the missing zone stands second and becomes 2,
// but 0 is kept.
test.each<[string, WorkoutZoneTime[], number, [number, number][]]>([
  [
    'shares of the times, the highest zone first',
    [zone(1, 600), zone(2, '1200'), zone(3, 0)],
    1800,
    [
      [3, 0],
      [2, 67],
      [1, 33],
    ],
  ],
  [
    'a share of the server, within the bar; one that is a text counts for nothing',
    [zone(1, 60, 120), zone(2, 60, '80')],
    120,
    [
      [2, 50],
      [1, 100],
    ],
  ],
  [
    'no times at all, and a zone known by its place',
    [zone(0, null), zone(undefined, -5)],
    0,
    [
      [2, 0],
      [0, 0],
    ],
  ],
])('zones: %s', (_, zones, seconds, shares) => {
  const { total, rows } = workoutZoneDistribution(zones);
  expect(total).toBe(seconds);
  expect(rows.map(({ number, percent }) => [number, Math.round(percent)])).toEqual(shares);
});

it('brings the statistics forward for each new selection, and for nothing else', async () => {
  const onClear = vi.fn();
  const card = (statsRequest: number, selected?: string, splits?: string) => (
    <WorkoutAnalysisDetails
      statsRequest={statsRequest}
      selected={selected}
      splits={splits}
      onClear={onClear}
      statistics="figures"
      laps="all laps"
      peaks="all peaks"
    />
  );
  const { rerender } = await act(async () => render(card(2, undefined, 'all splits')));
  // Arguments left out become undefined, so show(2) also takes the splits away.
  const show = (...props: Parameters<typeof card>) => act(async () => rerender(card(...props)));
  fireEvent.click(screen.getByRole('tab', { name: t('runningSplits.tab') }));
  expect(screen.getByText('all splits')).toBeTruthy();
  // The request is still 2, so the statistics mustn't come forward, though the chosen tab is gone.
  await show(2);
  expect(screen.getAllByRole('tab')).toHaveLength(3);
  expect(screen.getByText('all peaks')).toBeTruthy();
  // A higher number with a selection brings the figures.
  await show(3, 'Lap 4');
  expect(screen.getByText('figures')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: t('analysisLayout.whole') }));
  expect(onClear).toHaveBeenCalledOnce();
});
