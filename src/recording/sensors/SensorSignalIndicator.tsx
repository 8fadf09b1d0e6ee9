import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useRecorderTheme } from '../display/recorderTheme';
import { sensorSignal } from './sensorLists';

const BARS = [1, 2, 3, 4];

export function SensorSignalIndicator({ rssi: measured }: { rssi: number | null | undefined }) {
  const theme = useRecorderTheme();
  const { rssi, bars } = sensorSignal(measured);
  const strength = t(`sensorPair.signal${bars}`);
  const value = rssi === undefined ? '' : `${rssi} dBm`;
  const said = [strength, value].filter(Boolean).join(', ');
  const small = [styles.text, { color: theme.textSubtle }];
  return (
    <Row
      accessible
      accessibilityLabel={`${t('sensorPair.signal')}: ${said}`}
      style={styles.indicator}
    >
      <View style={styles.bars}>
        {BARS.map((bar) => (
          <View
            key={bar}
            style={{
              width: 4,
              height: 3 + 3 * bar,
              borderRadius: 1,
              backgroundColor: bar <= bars ? theme.accentText : theme.hairline,
            }}
          />
        ))}
      </View>
      <DataText style={small}>{strength}</DataText>
      <DataText style={small}>{value || MISSING}</DataText>
    </Row>
  );
}

const styles = StyleSheet.create({
  indicator: { gap: 6 },
  bars: { flexDirection: 'row', alignItems: 'flex-end', gap: 2 },
  text: { fontSize: 10, lineHeight: 16 },
});
