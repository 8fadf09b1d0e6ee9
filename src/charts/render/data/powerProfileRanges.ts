export type Sex = 'male' | 'female';

interface PowerClass {
  category: (typeof POWER_CLASSES)[number];
  /** Watts per kilogram. */
  min: number;
  max: number;
}

/** As the server names them, the best first. */
export const POWER_CLASSES = [
  ...['World Class', 'Exceptional', 'Excellent', 'Very Good'],
  ...['Good', 'Moderate', 'Fair', 'Untrained'],
] as const;

/** The classes join without gaps: from the top of the best one to the bottom of the last. */
const classesBetween = (...bounds: number[]): PowerClass[] =>
  POWER_CLASSES.map((category, at) => ({
    category,
    min: bounds[at + 1] ?? 0,
    max: bounds[at] ?? 0,
  }));

export const powerProfileRanges = {
  male: {
    power5sec: classesBetween(26, 23.26, 21.48, 19.7, 17.6, 15.85, 14.1, 12.3, 10.08),
    power1min: classesBetween(13, 10.76, 10.07, 9.38, 8.57, 7.88, 7.18, 6.5, 5.64),
    power5min: classesBetween(8, 7.03, 6.31, 5.69, 4.96, 4.34, 3.72, 3.1, 2.33),
    power20min: classesBetween(7, 5.83, 5.29, 4.76, 4.14, 3.6, 3.07, 2.54, 1.86),
  },
  female: {
    power5sec: classesBetween(22, 18, 16.72, 15.42, 13.92, 12.62, 11.33, 10.04, 8.43),
    power1min: classesBetween(11, 8.71, 8.17, 7.63, 6.98, 6.44, 5.9, 5.35, 4.67),
    power5min: classesBetween(7.5, 6.12, 5.55, 4.98, 4.31, 3.74, 3.17, 2.6, 1.88),
    power20min: classesBetween(6, 5.17, 4.67, 4.18, 3.6, 3.11, 2.62, 2.12, 1.5),
  },
} as const;

export type PowerInterval = keyof (typeof powerProfileRanges)['male'];

const isNear = (a: number, b: number): boolean => Math.abs(a - b) <= 0.001;

/** Whose scale the server has used for a class with these bounds. */
export function resolvePowerProfileReference(
  interval: string,
  category: string,
  min: unknown,
  max: unknown,
): Sex | undefined {
  if (typeof min !== 'number' || typeof max !== 'number') return undefined;
  return (['male', 'female'] as const).find((sex) => {
    const ranges: Record<string, readonly PowerClass[]> = powerProfileRanges[sex];
    const classes = Object.hasOwn(ranges, interval) ? ranges[interval] : undefined;
    return classes?.some(
      (each) => each.category === category && isNear(each.min, min) && isNear(each.max, max),
    );
  });
}
