import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { Icon } from '#/design/text/Icon';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';

/** A face in the roster, small and round. */
export function AthletePhoto({ address }: { address: string | null | undefined }) {
  const theme = useXeltoTheme();
  const [failed, setFailed] = useState<string>();
  const colors = HOME_THEME[theme.name];
  const icon = theme.name === 'dark' ? 'ion/person' : 'ion/person-outline';
  return (
    <View style={[styles.circle, { backgroundColor: colors.well }]}>
      {address && address !== failed ? (
        <Image
          source={{ uri: address }}
          onError={() => setFailed(address)}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <Icon name={icon} size={20} color={colors.t4} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  circle: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
});
