import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import type { SensorType } from '#/devices/protocols/sensors/measurements';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { systemAlert } from '#/platform/alert';
import type { FoundDevice } from '#/platform/bluetoothRadio';
import { Page } from '#/shell/page/Page';
import { loadPairedSensors, type PairedSensor, savePairedSensors } from '../live/pairedSensors';
import { useSensorLinks } from '../live/sensorLinks';
import { FoundSensorRow, PairedSensorRow } from './SensorRows';
import { sensorName, withPaired } from './sensorLists';
import { useSensorScan } from './useSensorScan';

/** Finds Bluetooth sensors and says which of them the recorder uses. */
export function SensorPair() {
  useLocale();
  const theme = useXeltoTheme();
  const paired = useAppSelector(({ recording }) => recording.pairedSensors) as PairedSensor[];
  const { values, connected } = useSensorLinks();
  const { scanning, found, scan } = useSensorScan();
  // Opened from the settings, it may be the first to need the list.
  useEffect(() => void loadPairedSensors(), []);

  async function pair(device: FoundDevice, type: SensorType) {
    await savePairedSensors(withPaired(paired, device, type));
    systemAlert(t('native.na1625a6ba1ed'), t('native.n7160bc4de958', { p0: sensorName(device) }));
  }
  const unpair = ({ type }: PairedSensor) =>
    savePairedSensors(paired.filter((each) => each.type !== type));
  const note = [styles.note, { color: theme.textSubtle }];
  const heading = [styles.heading, { color: theme.text, fontFamily: theme.fontBold }];
  const rssiOf = (id: string) => found.find(({ device }) => device.id === id)?.device.rssi;
  return (
    <Page title={t('native.n4055bdc7ab0b')} icon="ion/bluetooth">
      <DataText style={note}>{t('sensorPair.wheel')}</DataText>
      {paired.length > 0 && (
        <View style={styles.section}>
          <DataText style={heading}>{t('native.n4b1158547676')}</DataText>
          {paired.map((sensor) => (
            <PairedSensorRow
              key={sensor.id}
              sensor={sensor}
              value={values[sensor.id]}
              connected={connected.has(sensor.id)}
              rssi={rssiOf(sensor.id)}
              onUnpair={() => void unpair(sensor).catch(() => undefined)}
            />
          ))}
        </View>
      )}
      <View style={styles.section}>
        <Row style={styles.search}>
          <DataText style={heading}>{t('native.n2a93eb7f06ce')}</DataText>
          <DSButton size="sm" label={t('native.n5863c48efedb')} loading={scanning} onPress={scan} />
        </Row>
        <DataText style={note}>{t('sensorPair.signalNote')}</DataText>
        {found.length === 0 && !scanning && (
          <DataText style={[note, styles.empty]}>{t('native.n856f3414dba7')}</DataText>
        )}
        {found.map((result) => (
          <FoundSensorRow
            key={result.device.id}
            found={result}
            paired={paired.some(({ id }) => id === result.device.id)}
            // One that can't be kept counts until the app ends.
            onPair={(type) => void pair(result.device, type).catch(() => undefined)}
          />
        ))}
      </View>
    </Page>
  );
}

const styles = StyleSheet.create({
  section: { gap: 10 },
  search: { justifyContent: 'space-between' },
  heading: { fontSize: 16, lineHeight: 26 },
  note: { fontSize: 12, lineHeight: 20 },
  empty: { paddingVertical: 24, textAlign: 'center' },
});
