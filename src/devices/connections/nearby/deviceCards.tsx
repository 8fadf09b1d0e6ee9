/*
 * Draws the cards for devices the app knows: saved ones, and ones whose sync was set aside.
 * `SavedDevice` and `PendingDevice` only work out the texts, icon and press action; `DeviceCard`
 * does the layout for both. Opening and removing go back to the panel, so the cards keep no state.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { dsRadii } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { NearbyDevice } from '#/shell/chrome/deviceConnections';
import { deviceIcon } from './deviceIcon';
import { isConnected } from './figures';
import type { Panel } from './usePanel';

interface DeviceProps {
  panel: Panel;
  device: NearbyDevice;
}

/**
 * The order of the checks decides the text. An `igp` device that has handed over its files while
 * the job still runs is told of first, so it reads "received" even if it is no longer connected.
 * After that, a device without a connection is just "saved", whatever else is busy.
 */
function statusOf({ devices, figures }: Panel, device: NearbyDevice): string {
  const { transferDone, jobBusy, ringBusy } = figures;
  if (device.kind === 'igp' && transferDone && jobBusy) return t('nearby.card.received');
  if (!isConnected(devices, device)) return t('nearby.card.saved');
  // The ring has a busy flag of its own; the other kinds go by the one for the job.
  const isSyncing = device.kind === 'ring' ? ringBusy : jobBusy;
  return t(isSyncing ? 'nearby.card.syncing' : 'nearby.card.connected');
}

/** A remembered device. */
export function SavedDevice({ panel, device }: DeviceProps) {
  const { connected, battery } = panel.devices.ring;
  // The charge belongs to the ring and is shown only while it is connected. `battery` is tested as
  // an object and not by its level, so an empty battery still reads "0%".
  const hasCharge = device.kind === 'ring' && connected && battery;
  // Undefined when there is no other person to name, which drops that line from the card.
  const othersName = panel.othersName(device);
  return (
    <DeviceCard
      id={`nearby-saved-${device.kind}`}
      panel={panel}
      device={device}
      icon={deviceIcon(device.kind)}
      label={device.name}
      text={statusOf(panel, device)}
      whose={othersName && t('nearby.recipient', { name: othersName })}
      note={hasCharge ? `${battery.level}%` : undefined}
      onPress={() => panel.openSaved(device)}
    />
  );
}

/** A bike computer whose unfinished sync was put aside for another one. */
export function PendingDevice({ panel, device }: DeviceProps) {
  // Can't be opened while any sync is busy, but the bin beside it still works then. The icon and
  // label speak of resuming, while the card's heading remains the device name.
  return (
    <DeviceCard
      id="nearby-pending-igp"
      panel={panel}
      device={device}
      icon="ion/pause-circle-outline"
      label={t('nearby.pending.resume', { name: device.name })}
      text={t('nearby.pending.text')}
      disabled={panel.figures.anyBusy}
      onPress={() => panel.openPending(device)}
    />
  );
}

interface DeviceCardProps extends DeviceProps {
  id: string;
  icon: IconName;
  label: string;
  /**
   * The status line, also read out as part of the value of the main press target.
   */
  text: string;
  whose?: string;
  /**
   * Stands at the end of the row, before the chevron, such as the ring's charge.
   */
  note?: string;
  disabled?: boolean;
  onPress: () => void;
}

/**
 * The main area and the bin are two press targets side by side, not one inside the other, so a
 * press on the bin doesn't open the device too. `disabled` reaches only the main area. The bin
 * calls `removal.request` and leaves what follows to the panel.
 */
function DeviceCard({
  id,
  panel,
  device,
  icon,
  label,
  text,
  whose,
  note,
  disabled = false,
  onPress,
}: DeviceCardProps) {
  const theme = useXeltoTheme();
  const { row, chevronForwardIcon } = useAppLayout();
  return (
    <Row style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <PressTarget
        testID={id}
        accessibilityLabel={label}
        value={[text, whose, note]}
        disabled={disabled}
        onPress={onPress}
        style={[styles.main, row, disabled && styles.disabled]}
      >
        <Icon name={icon} size={24} color={theme.text} />
        <View style={styles.words}>
          <DataText kind="title" bold>
            {device.name}
          </DataText>
          <DataText kind="mediumTight" tone="muted">
            {text}
          </DataText>
          {whose && (
            <DataText kind="mediumTight" tone="muted">
              {whose}
            </DataText>
          )}
        </View>
        {note && <DataText style={{ color: theme.text }}>{note}</DataText>}
        <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textMuted} />
      </PressTarget>
      <PressTarget
        testID={`nearby-forget-${device.kind}`}
        accessibilityLabel={t('nearby.card.remove', { name: device.name })}
        onPress={() => panel.removal.request(device)}
        style={styles.bin}
      >
        <Icon name="ion/trash-outline" size={20} color={theme.textMuted} />
      </PressTarget>
    </Row>
  );
}

/**
 * `main` takes all the width that the bin's fixed 48 leaves over.
 */
const styles = StyleSheet.create({
  card: { paddingHorizontal: 8, borderRadius: dsRadii.r3 },
  main: { flex: 1, minHeight: 68, gap: 12, padding: 8 },
  words: { flex: 1 },
  bin: { width: 48, height: 48 },
  disabled: { opacity: 0.5 },
});
