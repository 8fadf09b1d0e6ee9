/*
 * Gives the dark builder colours to the theme named "dark", the light ones to others.
 */
import { useXeltoTheme } from '#/design/theme/provider';
import { workoutStudioColors } from './studioColors';

export const useStudioColors = () => workoutStudioColors(useXeltoTheme().name === 'dark');
