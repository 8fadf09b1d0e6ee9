/** Below this Android shrinks no text. */
const SMALLEST = 4;

/**
 * Whether Android draws a fitted text that has room enough in as many pixels as it was written in. It halves its
 * way up to them from the smallest size and rounds down at every step, which some sizes don't survive.
 */
function isKept(pixels: number, smallest: number): boolean {
  let [tried, drawn] = [pixels, pixels];
  for (let fits = smallest; fits < pixels; fits = tried) {
    const next = Math.floor((fits + pixels + 1) / 2);
    drawn = Math.floor(Math.fround(drawn * Math.fround(next / tried)));
    tried = next;
  }
  return drawn === pixels;
}

/**
 * The font size nearest to the written one that Android keeps in fitted texts; others come out up to an eighth
 * smaller. `density` is that of the screen, `growth` what the user's setting makes of letters.
 */
export function keptSize(fontSize: number, density: number, growth: number): number {
  const smallest = Math.floor(SMALLEST * density);
  const scale = Math.fround(density * growth);
  const written = Math.fround(fontSize * scale);
  const pixels = Math.ceil(written);
  if (isKept(pixels, smallest)) return fontSize;
  let [below, above] = [pixels - 1, pixels + 1];
  while (!isKept(below, smallest)) below--;
  while (!isKept(above, smallest)) above++;
  const nearest = written - below <= above - written ? below : above;
  // Android rounds up to whole pixels.
  return (nearest - 0.5) / scale;
}
