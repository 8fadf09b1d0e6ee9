import { StyleSheet, useWindowDimensions } from 'react-native';
import { useReducedMotion } from '../motion/reducedMotion';
import { dsRadii } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { ModalBase, type ModalBaseProps } from './ModalBase';

const MARGIN = 24;

interface CentredPanelProps extends Omit<ModalBaseProps, 'presentation' | 'animationType'> {
  maxWidth?: number;
}

/** A panel in the middle of the screen, as for the list of a select; a press beside it closes it. */
export function CentredPanel({ maxWidth = 420, style, ...modal }: CentredPanelProps) {
  const theme = useXeltoTheme();
  const { width } = useWindowDimensions();
  const still = useReducedMotion();
  return (
    <ModalBase
      {...modal}
      animationType={still ? 'none' : 'fade'}
      style={[
        styles.panel,
        { width: Math.min(maxWidth, width - 2 * MARGIN), backgroundColor: theme.surfaceRaised },
        style,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  panel: { maxHeight: '70%', borderRadius: dsRadii.r4, overflow: 'hidden' },
});
