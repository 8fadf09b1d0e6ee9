import type { ViewStyle } from 'react-native';
import type { XeltoTheme } from '#/design/theme/tokens';

/** What the cards of the analysis have in common; the dark theme draws them as glass. */
export const cardStyle = (theme: XeltoTheme): ViewStyle => ({
  alignSelf: 'stretch',
  gap: 10,
  padding: 14,
  borderRadius: 18,
  borderWidth: 1,
  borderColor: theme.hairline,
  backgroundColor: theme.surfaceRaised,
});
