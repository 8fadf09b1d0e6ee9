import { useState } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useCardEnd } from './CardSurface';

interface MoreActionsProps {
  themeMode: ThemeName;
  /** What a long press on the card does. */
  onPress?: () => void;
}

/** A keyboard can't press long: in browsers it finds this button behind the card, out of sight until then. */
export function MoreActions({ themeMode, onPress }: MoreActionsProps) {
  const theme = useXeltoTheme(themeMode);
  const end = useCardEnd();
  const [reached, setReached] = useState(false);
  if (Platform.OS !== 'web' || !onPress) return null;
  return (
    <PressTarget
      accessibilityLabel={t('native.n739d6daf2013')}
      onPress={onPress}
      onFocus={() => setReached(true)}
      onBlur={() => setReached(false)}
      style={[styles.more, end, reached ? { backgroundColor: theme.surfaceRaised } : styles.unseen]}
    >
      {reached && <Icon name="ion/ellipsis-vertical" size={18} color={theme.text} />}
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  more: { bottom: 6 },
  unseen: { opacity: 0, pointerEvents: 'none' },
});
