/*
 * Lists the account's devices and leads to the search, the device screen, the removal dialog and
 * the list of supported devices. The outer component waits for the Garmin and IGP connections; the
 * inner one then makes a single panel out of them and the ring. Cards, sync notice, screen and
 * dialog all receive that panel or a part of it, so an action in one shows in the others.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon, type IconName } from '#/design/text/Icon';
import { dsRadii } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { hasBluetooth } from '#/platform/bluetooth';
import {
  type RingConnectionState,
  useAccountGarmin,
  useAccountIgp,
} from '#/shell/chrome/deviceConnections';
import { PendingDevice, SavedDevice } from './deviceCards';
import type { Devices } from './figures';
import { Mark } from './Mark';
import { NearbyScreen } from './NearbyScreen';
import { RemovalDialog } from './RemovalDialog';
import { SupportedDevices } from './SupportedDevices';
import { SyncNotice } from './SyncNotice';
import { usePanel } from './usePanel';

interface ScannableDevicesPanelProps {
  ring: RingConnectionState;
  onOpenRingTrends?: () => void;
  /** Each new number other than 0 opens the search. */
  openRequest?: number;
  /** The screen around it is in front. */
  autoSyncActive?: boolean;
}

/** The devices that the app reaches by itself: to add, to sync and to remove. */
export function ScannableDevicesPanel({ ring, ...options }: ScannableDevicesPanelProps) {
  // Either connection can be missing at first. React forbids calling a hook after an early return,
  // so the panel's hooks live in a component that is mounted only once both are there.
  const garmin = useAccountGarmin();
  const igp = useAccountIgp();
  // Loaded in a moment: what stands below keeps its place.
  if (!garmin || !igp) return <View style={styles.room} />;
  return <DevicesPanel {...options} devices={{ garmin, igp, ring }} />;
}

interface DevicesPanelProps extends Omit<ScannableDevicesPanelProps, 'ring'> {
  /**
   * All three connections are present from here on, so the code below doesn't test for a missing
   * one.
   */
  devices: Devices;
}

function DevicesPanel({
  devices,
  onOpenRingTrends,
  openRequest = 0,
  autoSyncActive = false,
}: DevicesPanelProps) {
  // Starts as false, so Bluetooth counts as present until the check has answered.
  const [noBluetooth, setNoBluetooth] = useState(false);
  useEffect(() => {
    // Asked once per mount; the answer then holds for as long as the panel stays mounted.
    void hasBluetooth().then((has) => setNoBluetooth(!has));
  }, []);
  const panel = usePanel({ devices, noBluetooth, openRequest, autoSyncActive });
  const [supportedOpen, setSupportedOpen] = useState(false);
  const { garmin, igp, ring } = devices;
  const { figures } = panel;
  // IGP devices that are merely pending don't count, so the card for a first device can stand
  // above a parked one.
  const isEmpty = !garmin.target && garmin.savedDevices.length === 0 && !igp.saved && !ring.saved;
  // The target has a card of its own above these and would otherwise appear twice. With target 7
  // and saved devices 7 and 9, only 9 is left; without a target, all of them stay.
  const watches = garmin.savedDevices.filter(({ id }) => id !== garmin.target?.id);
  // An IGP device can be both saved and pending. Its saved card is the one that is drawn.
  const parked = igp.pendingDevices.filter(({ id }) => id !== igp.saved?.id);
  // There is one add button at a time: inside the first card when the list is empty, below the
  // devices otherwise. The first is held back by any work, the second by the scan lock. The saved
  // ring is copied with its `kind` added, while the other devices are passed as they are.
  return (
    <View testID="scannable-devices-panel" style={styles.panel}>
      {isEmpty && <FirstDevice disabled={figures.anyBusy} onAdd={panel.openDiscovery} />}
      {garmin.target && <SavedDevice panel={panel} device={garmin.target} />}
      {watches.map((device) => (
        <SavedDevice key={device.id} panel={panel} device={device} />
      ))}
      {igp.saved && <SavedDevice panel={panel} device={igp.saved} />}
      {parked.map((device) => (
        <PendingDevice key={device.id} panel={panel} device={device} />
      ))}
      {ring.saved && <SavedDevice panel={panel} device={{ ...ring.saved, kind: 'ring' }} />}
      <SyncNotice panel={panel} />
      {!isEmpty && <AddButton disabled={figures.scanLocked} onPress={panel.openDiscovery} />}
      <SupportedLink onPress={() => setSupportedOpen(true)} />
      <NearbyScreen panel={panel} onOpenRingTrends={onOpenRingTrends} />
      <RemovalDialog removal={panel.removal} />
      <SupportedDevices visible={supportedOpen} onClose={() => setSupportedOpen(false)} />
    </View>
  );
}

/**
 * Used in both places, so `nearby-open` finds the button whether or not a device is saved.
 */
const AddButton = ({ disabled, onPress }: { disabled: boolean; onPress: () => void }) => (
  <DSButton
    testID="nearby-open"
    variant="muted"
    shape="rectangular"
    label={t('nearby.add')}
    disabled={disabled}
    onPress={onPress}
    style={styles.wide}
  />
);

function FirstDevice({ disabled, onAdd }: { disabled: boolean; onAdd: () => void }) {
  const theme = useXeltoTheme();
  return (
    <View style={[styles.first, { backgroundColor: theme.surfaceRaised }]}>
      <Mark icon="ion/bluetooth" />
      <Heading style={styles.title}>{t('nearby.first.title')}</Heading>
      <DataText style={[styles.text, { color: theme.textMuted }]}>
        {t('nearby.first.text')}
      </DataText>
      <Row style={styles.chips}>
        <Chip icon="mci/ring" label={t('nearby.first.rings')} />
        <Chip icon="mci/bike" label="IGPSport" />
      </Row>
      <AddButton disabled={disabled} onPress={onAdd} />
    </View>
  );
}

/**
 * Only a label with a sign: it takes no press and starts no search.
 */
function Chip({ icon, label }: { icon: IconName; label: string }) {
  const theme = useXeltoTheme();
  return (
    <Row style={[styles.chip, { backgroundColor: theme.control }]}>
      <Icon name={icon} size={16} color={theme.text} />
      <DataText style={[styles.chipText, { color: theme.text }]}>{label}</DataText>
    </Row>
  );
}

function SupportedLink({ onPress }: { onPress: () => void }) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  return (
    <PressTarget onPress={onPress} style={[styles.link, row]}>
      <Icon name="ion/help-circle-outline" size={20} color={theme.textMuted} />
      <DataText style={{ color: theme.textMuted }}>{t('nearby.supported.title')}</DataText>
    </PressTarget>
  );
}

/**
 * `room` holds a height of 360 while the connections load, so what follows doesn't jump. The chips
 * may wrap onto a second line when their labels are long, and `link` is at least 44 high to be
 * easy to press.
 */
const styles = StyleSheet.create({
  room: { minHeight: 360 },
  panel: { gap: 12 },
  wide: { alignSelf: 'stretch' },
  first: { alignItems: 'center', gap: 12, padding: 20, borderRadius: dsRadii.r4 },
  title: { fontSize: 18, lineHeight: 28, textAlign: 'center' },
  text: { fontSize: 14, lineHeight: 24, textAlign: 'center' },
  chips: { flexWrap: 'wrap', justifyContent: 'center', gap: 8 },
  chip: { gap: 6, paddingHorizontal: 12, paddingVertical: 6, borderRadius: dsRadii.pill },
  chipText: { fontSize: 13 },
  link: { alignSelf: 'center', minHeight: 44, gap: 8 },
});
