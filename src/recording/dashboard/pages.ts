import { useMemo } from 'react';
import type { RecordingSport } from '../types';

export type DashboardPage = 'live' | 'averages' | 'laps' | 'map' | 'workout';

/** The pages in the order in which they are swiped through. */
export const useDashboardPages = (sport: RecordingSport, planned: boolean): DashboardPage[] =>
  useMemo(
    () => [
      'live',
      'averages',
      'laps',
      ...(sport === 'heartRate' ? [] : (['map'] as const)),
      ...(planned ? (['workout'] as const) : []),
    ],
    [sport, planned],
  );
