import { useXeltoTheme } from '#/design/theme/provider';
import { COMPARISON_COLORS } from './session';

/** The violet of B's line is too dark to be read on a dark card. */
const ON_DARK = { ...COMPARISON_COLORS, b: '#A78BFA' };

/** For what is written of a workout: the colour of its line, or a lighter tone of it. */
export const useWordColors = () => (useXeltoTheme().name === 'dark' ? ON_DARK : COMPARISON_COLORS);
