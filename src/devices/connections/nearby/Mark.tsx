import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';

/** A large sign above what explains a device or the search for one. */
export function Mark({ icon }: { icon: IconName }) {
  const theme = useXeltoTheme();
  return (
    <View style={[styles.mark, { backgroundColor: theme.accentSoft }]}>
      <Icon name={icon} size={32} color={theme.accentText} />
    </View>
  );
}

const styles = StyleSheet.create({
  mark: {
    alignSelf: 'center',
    width: 72,
    height: 72,
    borderRadius: 36,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
