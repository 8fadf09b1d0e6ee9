/** What lies over a map or fills the screen with a chart, in both themes. */
export const WORKOUT_MAP_CHROME = { fg: '#f2f4f8', background: '#202020B3' } as const;
