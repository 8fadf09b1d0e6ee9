/** Appends two hexadecimal alpha digits; only a plain #RRGGBB colour can take them. */
export function withAlpha(colour: string, alpha: string): string | undefined {
  return /^#[\da-f]{6}$/i.test(colour) ? colour + alpha : undefined;
}

/** The same with the opacity as a part of one. */
export const withOpacity = (colour: string, opacity: number): string | undefined =>
  withAlpha(
    colour,
    Math.round(opacity * 255)
      .toString(16)
      .padStart(2, '0'),
  );
