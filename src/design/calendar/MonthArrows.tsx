/*
 * Puts two arrow buttons around whatever the caller hands in and keeps no state of its own. One
 * flag, `rtl`, goes both to the row and to the choice of the chevrons, so the two have to be
 * changed together. A press goes straight to the caller's callback, and what a step means is
 * decided there: the year sheet turns years with it.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { buildAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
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
  style?: StyleProp<ViewStyle>;
}

/** Time runs in the reading direction: where that is to the left, the left arrow goes forward. */
export function MonthArrows({
  theme,
  rtl,
  labels,
  onPrevious,
  onNext,
  children,
  style,
}: MonthArrowsProps) {
  // The previous arrow stays the first child in either direction. Swapping the children here as
  // well would turn the order around a second time.
  const { chevronBackIcon, chevronForwardIcon } = buildAppLayout(rtl);
  return (
    <Row rtl={rtl} style={style}>
      <Arrow
        icon={`ion/${chevronBackIcon}`}
        theme={theme}
        label={labels.previous}
        onPress={onPrevious}
      />
      {children}
      <Arrow
        icon={`ion/${chevronForwardIcon}`}
        theme={theme}
        label={labels.next}
        onPress={onNext}
      />
    </Row>
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.7 } });
