import type { RecordingSport } from '../types';

export type DashboardPage = 'live' | 'averages' | 'laps' | 'map' | 'workout';

/** The pages in the order in which they are swiped through. */
export const dashboardPages = (sport: RecordingSport, planned: boolean): DashboardPage[] => [
  'live',
  'averages',
  'laps',
  ...(sport === 'heartRate' ? [] : (['map'] as const)),
  ...(planned ? (['workout'] as const) : []),
];
