import { brandAction, dsColors } from '#/design/theme/designTokens';
import { graphite, type XeltoTheme } from '#/design/theme/tokens';

/** The theme with the accents of the screens that edit workouts. */
export const workoutEditorTheme = (theme: XeltoTheme): XeltoTheme => ({
  ...theme,
  accent: brandAction.background,
  onAccent: brandAction.foreground,
  ...(theme.name === 'dark'
    ? {
        accentText: graphite.accentText,
        accentSoft: graphite.accentSoft,
        accentBorder: graphite.accentBorder,
      }
    : {
        accentText: dsColors.fg1,
        accentSoft: `${dsColors.lime500}26`,
        accentBorder: '#5E7B20',
      }),
});
