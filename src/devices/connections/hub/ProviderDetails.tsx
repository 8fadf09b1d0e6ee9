import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { ConnectionBrandLogo } from '../accounts/ConnectionBrandLogo';
import type { ConnectionApp } from '../accounts/catalogue';
import { deviceConnectionsCopy } from '../ring/copy';
import { HubAction, Note, StatusLine } from './hubParts';

type CopyKey = keyof ReturnType<typeof deviceConnectionsCopy>;
type Badge = [icon: IconName, label: CopyKey];

const health: Badge[] = [
  ['ion/moon-outline', 'sleep'],
  ['ion/heart-outline', 'recovery'],
  ['ion/barbell-outline', 'workouts'],
];

/** What some services bring besides workouts. */
const special: Partial<Record<string, { hint: CopyKey; badges: Badge[] }>> = {
  zepp: { hint: 'zeppHint', badges: health },
  whoop: { hint: 'whoopHint', badges: health },
  strava: { hint: 'stravaHint', badges: [['ion/fitness-outline', 'activity']] },
};
const usual = { hint: 'workoutHint', badges: [['ion/fitness-outline', 'workouts']] } as const;

interface ProviderDetailsProps {
  app: ConnectionApp;
  connected: boolean;
  /** The account that is being linked or unlinked. */
  busyKey: string | null;
  onConnect: (key: string) => void;
  onDisconnect: (key: string) => void;
  onHelp?: (key: string) => void;
  onSensors?: () => void;
  stravaExports?: ReactNode;
}

/** What an account brings, and the buttons that link and unlink it. */
export function ProviderDetails({
  app: { key },
  connected,
  busyKey,
  onConnect,
  onDisconnect,
  onHelp,
  onSensors,
  stravaExports,
}: ProviderDetailsProps) {
  const theme = useXeltoTheme();
  const copy = deviceConnectionsCopy();
  const { hint, badges } = special[key] ?? usual;
  const state = { disabled: busyKey !== null, loading: busyKey === key };
  const showPermissions = key === 'garmin' ? onHelp : key === 'strava' ? onConnect : undefined;
  return (
    <>
      <View style={[styles.panel, { backgroundColor: theme.surfaceRaised }]}>
        <ConnectionBrandLogo brand={key} style={styles.logo} />
      </View>
      <StatusLine label={connected ? copy.accountConnected : copy.notLinked} positive={connected} />
      <DataText style={[styles.hint, { color: theme.text, fontFamily: theme.fontBold }]}>
        {copy[hint]}
      </DataText>
      <Labelled icon="ion/cloud-outline" label={copy.account} />
      <Note>{copy.availableData}</Note>
      <Row style={styles.badges}>
        {badges.map(([icon, label]) => (
          <View key={label} style={[styles.badge, { borderColor: theme.glassBorder }]}>
            <Labelled icon={icon} label={copy[label]} />
          </View>
        ))}
      </Row>
      <Note>{copy.accountHint}</Note>
      {key === 'whoop' && (
        <View style={[styles.notice, { backgroundColor: theme.accentSoft }]}>
          <Labelled icon="ion/pulse-outline" label={copy.whoopBle} />
        </View>
      )}
      <HubAction
        kind="primary"
        icon="ion/link-outline"
        label={connected ? copy.reconnect : copy.connect}
        onPress={() => onConnect(key)}
        {...state}
      />
      {connected && (
        <HubAction
          kind="danger"
          label={copy.disconnect}
          onPress={() => onDisconnect(key)}
          {...state}
        />
      )}
      {showPermissions && (
        <HubAction
          label={copy.permissions}
          disabled={state.disabled}
          onPress={() => showPermissions(key)}
        />
      )}
      {key === 'whoop' && onSensors && (
        <HubAction icon="ion/pulse-outline" label={copy.sensorAction} onPress={onSensors} />
      )}
      {key === 'strava' && connected && stravaExports}
    </>
  );
}

function Labelled({ icon, label }: { icon: IconName; label: string }) {
  const theme = useXeltoTheme();
  return (
    <Row style={styles.labelled}>
      <Icon name={icon} size={18} color={theme.textMuted} />
      <DataText style={[styles.text, { color: theme.textMuted }]}>{label}</DataText>
    </Row>
  );
}

const styles = StyleSheet.create({
  panel: { height: 105, alignItems: 'center', justifyContent: 'center', borderRadius: 20 },
  logo: { width: 108, height: 70 },
  hint: { fontSize: 18, lineHeight: 30 },
  labelled: { gap: 8 },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 21 },
  badges: { flexWrap: 'wrap', gap: 8 },
  badge: { paddingHorizontal: 12, paddingVertical: 6, borderWidth: 1, borderRadius: 999 },
  notice: { padding: 14, borderRadius: 16 },
});
