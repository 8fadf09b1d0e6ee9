import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { PressTarget } from '../motion/PressTarget';
import { Icon, type IconName } from '../text/Icon';
import { dsSpacing } from '../theme/designTokens';
import type { XeltoTheme } from '../theme/tokens';

interface ArrowProps {
  icon: IconName;
  label: string;
  theme: XeltoTheme;
  onPress: () => void;
}

const Arrow = ({ icon, label, theme, onPress }: ArrowProps) => (
  <PressTarget
    accessibilityLabel={label}
    onPress={onPress}
    style={({ pressed }) => pressed && styles.pressed}
  >
    <Icon name={icon} size={dsSpacing[5]} color={theme.text} />
  </PressTarget>
);

interface MonthArrowsProps {
  theme: XeltoTheme;
  rtl: boolean;
  labels: { previous: string; next: string };
  onPrevious: () => void;
  onNext: () => void;
  /** What stands between the arrows. */
  children: ReactNode;
}

/** Time runs in the reading direction: where that is to the left, the left arrow goes forward. */
export function MonthArrows({
  theme,
  rtl,
  labels,
  onPrevious,
  onNext,
  children,
}: MonthArrowsProps) {
  const back = { theme, label: labels.previous, onPress: onPrevious };
  const forward = { theme, label: labels.next, onPress: onNext };
  return (
    <>
      <Arrow icon="ion/chevron-back" {...(rtl ? forward : back)} />
      {children}
      <Arrow icon="ion/chevron-forward" {...(rtl ? back : forward)} />
    </>
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.7 } });
