/** How far below the opened folder activities are looked for: a device's root leads to them. */
export const FIT_FOLDERS_DEEP = 3;

export const isFitName = (name: string): boolean => /\.fit$/i.test(name);

/** Where devices take workouts from, the best first. */
export const WORKOUT_FOLDERS = ['newfiles', 'workouts'] as const;
