import { StyleSheet, View } from 'react-native';
import { ChartText } from '#/design/text/ChartText';
import { t } from '#/locale/translate';

/** In place of the weeks where no time in zones is known. */
export const ChartHrZones = () => (
  <View style={styles.empty}>
    <ChartText style={styles.text}>{t('native.n3d56c2747d02')}</ChartText>
  </View>
);

const styles = StyleSheet.create({
  empty: { alignItems: 'center', paddingVertical: 32 },
  text: { color: '#7B8796', fontSize: 13 },
});
