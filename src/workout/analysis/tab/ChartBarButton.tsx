import { StyleSheet } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Icon, type IconName } from '#/design/text/Icon';

const ICONS = {
  settings: 'mci/tune',
  expand: 'mci/fullscreen',
  leave: 'mci/fullscreen-exit',
} satisfies Record<string, IconName>;

interface ChartBarButtonProps {
  kind: keyof typeof ICONS;
  label: string;
  color: string;
  onPress: () => void;
}

/** Stands at an end of the bar above the chart. */
export const ChartBarButton = ({ kind, label, color, onPress }: ChartBarButtonProps) => (
  <PressTarget accessibilityLabel={label} onPress={onPress} style={styles.button}>
    <Icon name={ICONS[kind]} size={22} color={color} />
  </PressTarget>
);

const styles = StyleSheet.create({ button: { width: 48, flexShrink: 0 } });
