/** From the low end of the arc to the high one, at equal distances. */
const GRAD_COLORS = ['#E040FB', '#7B68EE', '#448AFF', '#00D2FF', '#40C4FF'] as const;
const LAST = GRAD_COLORS.length - 1;

const stop = (at: number): string => GRAD_COLORS[Math.min(at, LAST)] ?? GRAD_COLORS[0];

const channel = (color: string, at: number): number =>
  Number.parseInt(color.slice(1 + 2 * at, 3 + 2 * at), 16);

/** The colour at a place of the arc. */
export function gaugeColor(ratio: number): string {
  const at = Math.floor(ratio * LAST);
  const share = ratio * LAST - at;
  const mixed = [0, 1, 2].map((part) => {
    const [from, to] = [channel(stop(at), part), channel(stop(at + 1), part)];
    return Math.round(from + (to - from) * share);
  });
  return `rgb(${mixed.join(',')})`;
}

/** The colour of the quarter that a value lies in; the last one is for the highest value alone. */
export const gaugeBucketColor = (ratio: number): string => stop(Math.floor(ratio * LAST));
