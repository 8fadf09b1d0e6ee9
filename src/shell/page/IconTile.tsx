import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';

export const tileStyle = {
  width: 44,
  height: 44,
  borderRadius: 14,
  alignItems: 'center',
  justifyContent: 'center',
} as const;

/** Marks what a page or a row is about. */
export function IconTile({ icon }: { icon: IconName }) {
  const theme = useXeltoTheme();
  return (
    <View style={[styles.tile, { backgroundColor: theme.accentSoft }]}>
      <Icon name={icon} size={22} color={theme.accentText} />
    </View>
  );
}

const styles = StyleSheet.create({ tile: tileStyle });
