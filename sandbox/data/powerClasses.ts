/**
 * Places watts per kilogram for one effort in one of eight classes, and on a score from 0 to 100.
 * Names, scores and bounds line up by index; the two number lists hold one entry more, which
 * closes the last class.
 */
const NAMES = [
  'Untrained',
  'Fair',
  'Moderate',
  'Good',
  'Very Good',
  'Excellent',
  'Exceptional',
  'World Class',
];

/** Where each class begins on the score from 0 to 100. */
const SCORES = [0, 15, 27, 38, 50, 64, 76, 87, 100];

/** Where each class begins in watts per kilogram, for men and for women; the last is the top. */
const BOUNDS: Record<string, [men: number[], women: number[]]> = {
  power5sec: [
    [10.08, 12.3, 14.1, 15.85, 17.6, 19.7, 21.48, 23.26, 26],
    [8.43, 10.04, 11.33, 12.62, 13.92, 15.42, 16.72, 18, 22],
  ],
  power1min: [
    [5.64, 6.5, 7.18, 7.88, 8.57, 9.38, 10.07, 10.76, 13],
    [4.67, 5.35, 5.9, 6.44, 6.98, 7.63, 8.17, 8.71, 11],
  ],
  power5min: [
    [2.33, 3.1, 3.72, 4.34, 4.96, 5.69, 6.31, 7.03, 8],
    [1.88, 2.6, 3.17, 3.74, 4.31, 4.98, 5.55, 6.12, 7.5],
  ],
  power20min: [
    [1.86, 2.54, 3.07, 3.6, 4.14, 4.76, 5.29, 5.83, 7],
    [1.5, 2.12, 2.62, 3.11, 3.6, 4.18, 4.67, 5.17, 6],
  ],
};

export const PROFILE_EFFORTS = Object.keys(BOUNDS);

/**
 * Any gender but 2 is read against the men's bounds. A man's 4.65 over power5min falls halfway
 * between 4.34 and 4.96, so he is Good with a score of 38 + 0.5 * 12 = 44.
 */
export function classOf(effort: string, gender: number, perKilo: number) {
  const bounds = BOUNDS[effort]?.[gender === 2 ? 1 : 0] ?? [];
  // Below the first bound the search gives -1, and at the top it gives 8; both are pulled back to
  // a real class.
  const at = Math.min(
    NAMES.length - 1,
    Math.max(
      0,
      bounds.findLastIndex((least) => perKilo >= least),
    ),
  );
  const min = bounds[at] ?? 0;
  const max = bounds[at + 1] ?? 1;
  const low = SCORES[at] ?? 0;
  const high = SCORES[at + 1] ?? 100;
  const share = Math.min(1, Math.max(0, (perKilo - min) / (max - min)));
  return {
    category: NAMES[at] ?? '',
    min_range: min,
    max_range: max,
    normalized_value: Math.round((low + share * (high - low)) * 10) / 10,
  };
}
