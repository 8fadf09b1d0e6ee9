import { buildAppLayout } from '#/design/layout';
import { brandAction, dsColors } from '#/design/theme/designTokens';
import { neuRaisedSmShadow } from '#/design/theme/shadow';
import type { XeltoTheme } from '#/design/theme/tokens';
import { isRtlLocale, localeValue } from '#/locale/translate';

/** Free at both sides of everything in the calendar. */
export const CALENDAR_CONTENT_INSET = 24;

export const isCalendarRtl = (): boolean => isRtlLocale();
export const calendarAlignItems = () => localeValue('flex-end' as const, 'flex-start' as const);
export const calendarRowStyle = () => buildAppLayout(isRtlLocale()).row;
export const calendarTextAlign = () => buildAppLayout(isRtlLocale()).textAlign;

/** The theme with the brand's own accent, in which the days of the calendar are drawn. */
export const calendarBrandTheme = (theme: XeltoTheme): XeltoTheme => ({
  ...theme,
  accent: brandAction.background,
  onAccent: brandAction.foreground,
  accentText: theme.name === 'dark' ? brandAction.background : brandAction.foreground,
  accentBorder: theme.hairline,
  accentSoft: `${brandAction.background}18`,
});

export const calendarRaisedCardSm = {
  backgroundColor: dsColors.surface0,
  borderRadius: 16,
  borderWidth: 0,
  ...neuRaisedSmShadow(),
} as const;
