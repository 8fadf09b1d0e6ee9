import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { withAlpha } from '#/design/theme/withAlpha';

export const tileStyle = {
  width: 44,
  height: 44,
  borderRadius: 14,
  alignItems: 'center',
  justifyContent: 'center',
} as const;

interface IconTileProps {
  icon: IconName;
  /** In place of the accent; the dark theme keeps to that. */
  color?: string;
}

/** Marks what a page or a row is about. */
export function IconTile({ icon, color }: IconTileProps) {
  const theme = useXeltoTheme();
  const own = theme.name === 'dark' ? undefined : color;
  return (
    <View style={[styles.tile, { backgroundColor: own ? withAlpha(own, '1A') : theme.accentSoft }]}>
      <Icon name={icon} size={22} color={own ?? theme.accentText} />
    </View>
  );
}

const styles = StyleSheet.create({ tile: tileStyle });
