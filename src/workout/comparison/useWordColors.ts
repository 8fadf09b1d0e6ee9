import { useWordTone } from '#/design/theme/wordTone';
import { COMPARISON_COLORS } from './session';

/** For what is written of a workout: the colour of its line, or the nearest tone that can be read. */
export function useWordColors() {
  const tone = useWordTone();
  const place = { deep: true };
  return { a: tone(COMPARISON_COLORS.a, place), b: tone(COMPARISON_COLORS.b, place) };
}
