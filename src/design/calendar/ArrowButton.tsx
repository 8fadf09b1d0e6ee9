import { StyleSheet } from 'react-native';
import { XeltoButton } from '../controls/XeltoButton';
import { DataText } from '../text/DataText';
import type { XeltoTheme } from '../theme/tokens';

interface ArrowButtonProps {
  arrow: '‹' | '›';
  label: string;
  theme: XeltoTheme;
  onPress?: () => void;
}

/** A small round button; its arrow points the same way in every language. */
export const ArrowButton = ({ arrow, label, theme, onPress }: ArrowButtonProps) => (
  <XeltoButton
    iconOnly
    size="sm"
    variant="neutral"
    theme={theme.name}
    title={label}
    icon={<DataText style={[styles.arrow, { color: theme.text }]}>{arrow}</DataText>}
    onPress={onPress}
  />
);

const styles = StyleSheet.create({
  arrow: { fontSize: 18, lineHeight: 20, writingDirection: 'ltr' },
});
