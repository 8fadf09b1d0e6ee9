import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { XeltoSurface } from '#/design/controls/XeltoSurface';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { SensorScanResult } from '#/devices/protocols/sensors/BleManagerService';
import type { SensorType } from '#/devices/protocols/sensors/measurements';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { PairedSensor } from '../live/pairedSensors';
import { SensorSignalIndicator } from './SensorSignalIndicator';
import { sensorName } from './sensorLists';

const CONNECTED = '#00c48c';
const REMOVE = '#DF2063';

interface Look {
  icon: IconName;
  color: string;
  label: TextKey;
  unit: string;
}

const looks: Record<SensorType, Look> = {
  hr: { icon: 'ion/heart', color: '#DF2063', label: 'display.s66d1c835e5f7', unit: 'bpm' },
  power: { icon: 'ion/flash', color: '#015592', label: 'display.sd08acf8663be', unit: 'W' },
  speed: {
    icon: 'mci/speedometer',
    color: '#007a7a',
    label: 'sensorPair.speedSensor',
    unit: 'km/h',
  },
  csc: {
    icon: 'mci/speedometer',
    color: '#007a7a',
    label: 'display.s0c1855e92e83',
    unit: 'rpm',
  },
};

interface SensorRowProps {
  type: SensorType | undefined;
  name: string;
  rssi: number | null | undefined;
  /** Stands before the name. */
  mark?: ReactNode;
  children: ReactNode;
}

function SensorRow({ type, name, rssi, mark, children }: SensorRowProps) {
  const theme = useXeltoTheme();
  const look = type && looks[type];
  return (
    <XeltoSurface radius={18} entrance={false} style={styles.card}>
      <Row style={styles.row}>
        <View style={[styles.circle, { backgroundColor: look?.color ?? theme.textSubtle }]}>
          <Icon name={look?.icon ?? 'ion/bluetooth'} size={20} color="#FFFFFF" />
        </View>
        <View style={styles.about}>
          <Row style={styles.name}>
            {mark}
            <DataText numberOfLines={1} kind="large" bold style={styles.title}>
              {name}
            </DataText>
          </Row>
          {look && (
            <DataText kind="smallTight" tone="muted">
              {t(look.label)}
            </DataText>
          )}
          <SensorSignalIndicator rssi={rssi} />
        </View>
        {children}
      </Row>
    </XeltoSurface>
  );
}

interface FoundSensorRowProps {
  found: SensorScanResult;
  paired: boolean;
  onPair: (type: SensorType) => void;
}

export function FoundSensorRow({ found, paired, onPair }: FoundSensorRowProps) {
  const { device, suggestedType: type } = found;
  const button = (label: TextKey, as: SensorType) => (
    <DSButton size="xs" variant="neutral" label={t(label)} onPress={() => onPair(as)} />
  );
  return (
    <SensorRow type={type} name={sensorName(device)} rssi={device.rssi}>
      {paired ? (
        <DataText style={styles.paired}>{t('native.n490a4c57bf7a')}</DataText>
      ) : (
        type && (
          <View style={styles.buttons}>
            {type === 'csc' && button('sensorPair.speed', 'speed')}
            {button(type === 'csc' ? 'sensorPair.cadence' : 'native.n606af07c67cb', type)}
          </View>
        )
      )}
    </SensorRow>
  );
}

interface PairedSensorRowProps {
  sensor: PairedSensor;
  value: number | null | undefined;
  connected: boolean;
  rssi: number | null | undefined;
  onUnpair: () => void;
}

export function PairedSensorRow(props: PairedSensorRowProps) {
  const { sensor, value, connected, rssi, onUnpair } = props;
  const theme = useXeltoTheme();
  const { color, unit } = looks[sensor.type];
  const dot = { backgroundColor: connected ? CONNECTED : theme.textSubtle };
  const figure = sensor.type === 'speed' ? value?.toFixed(1) : value;
  return (
    <SensorRow
      type={sensor.type}
      name={sensor.name}
      rssi={rssi}
      mark={<View style={[styles.dot, dot]} />}
    >
      <View style={styles.value}>
        <DataText style={[styles.figure, { color: theme.name === 'dark' ? theme.text : color }]}>
          {figure ?? '--'}
        </DataText>
        <DataText style={[styles.unit, { color: theme.textSubtle }]}>{unit}</DataText>
      </View>
      <PressTarget
        accessibilityLabel={t('sensorPair.unpair', { name: sensor.name })}
        onPress={onUnpair}
        style={styles.remove}
      >
        <Icon name="ion/close" size={22} color={REMOVE} />
      </PressTarget>
    </SensorRow>
  );
}

const styles = StyleSheet.create({
  card: { padding: 12 },
  row: { gap: 10 },
  circle: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
  },
  about: { flex: 1, minWidth: 0, gap: 2 },
  name: { gap: 6 },
  title: { flexShrink: 1 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  buttons: { gap: 6 },
  paired: { color: CONNECTED, fontSize: 13 },
  value: { minWidth: 48, alignItems: 'center' },
  figure: { fontSize: 22, lineHeight: 28, textAlign: 'center' },
  unit: { fontSize: 10, lineHeight: 14, textAlign: 'center' },
  remove: { width: 40, height: 44, alignItems: 'center', justifyContent: 'center' },
});
