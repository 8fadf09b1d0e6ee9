/*
 * Shows what one account brings and offers the actions that fit its state. The app's key alone
 * selects the hint, the badges and the extra parts for Garmin, Strava and Whoop; every other key
 * gets the usual workout text. Nothing is linked here: the buttons hand the key to the parent's
 * callbacks, and `connected` and `busyKey` come back as props.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { ConnectionBrandLogo } from '../accounts/ConnectionBrandLogo';
import type { ConnectionApp } from '../accounts/catalogue';
import { HubAction, Note, StatusLine } from './hubParts';

/**
 * Text keys without their "connections." prefix, which is put back where they are passed to `t`.
 */
type Words = KeyBelow<'connections'>;
/**
 * The label is also the React key of its badge, so one list can't hold the same label twice.
 */
type Badge = [icon: IconName, label: Words];

const health: Badge[] = [
  ['ion/moon-outline', 'sleep'],
  ['ion/heart-outline', 'recovery'],
  ['ion/barbell-outline', 'workouts'],
];

/** What some services bring besides workouts. */
const special: Partial<Record<string, { hint: Words; badges: Badge[] }>> = {
  zepp: { hint: 'zeppHint', badges: health },
  whoop: { hint: 'whoopHint', badges: health },
  strava: { hint: 'stravaHint', badges: [['ion/fitness-outline', 'activity']] },
};
/**
 * For a key that `special` doesn't name. `as const` keeps the texts as literal types, which `t`
 * needs to accept the keys built from them.
 */
const usual = { hint: 'workoutHint', badges: [['ion/fitness-outline', 'workouts']] } as const;

interface ProviderDetailsProps {
  app: ConnectionApp;
  connected: boolean;
  /** The account that is being linked or unlinked. */
  busyKey: string | null;
  /**
   * Called for linking and for linking again, and also by Strava's permissions button.
   */
  onConnect: (key: string) => void;
  onDisconnect: (key: string) => void;
  onHelp?: (key: string) => void;
  /**
   * Used in Whoop's sheet only; without it the sensors button is left out.
   */
  onSensors?: () => void;
  /**
   * Appears only in Strava's sheet, and only once the account is linked.
   */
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
  const { hint, badges } = special[key] ?? usual;
  // One account at a time: while "strava" is busy, Garmin's buttons are disabled without a
  // spinner, and Strava's link and unlink buttons are disabled and loading. With null all are
  // free.
  const state = { disabled: busyKey !== null, loading: busyKey === key };
  // Permissions are explained for Garmin by `onHelp`, but for Strava the button starts linking
  // again by `onConnect`. Other accounts have no such button, nor has Garmin when `onHelp` is
  // missing.
  const showPermissions = key === 'garmin' ? onHelp : key === 'strava' ? onConnect : undefined;
  return (
    <>
      <View style={[styles.panel, { backgroundColor: theme.surfaceRaised }]}>
        <ConnectionBrandLogo brand={key} style={styles.logo} />
      </View>
      <StatusLine
        label={t(connected ? 'connections.accountConnected' : 'connections.notLinked')}
        positive={connected}
      />
      <DataText style={[styles.hint, { color: theme.text, fontFamily: theme.fontBold }]}>
        {t(`connections.${hint}`)}
      </DataText>
      <Labelled icon="ion/cloud-outline" label={t('connections.account')} />
      <Note>{t('connections.availableData')}</Note>
      <Row style={styles.badges}>
        {badges.map(([icon, label]) => (
          <View key={label} style={[styles.badge, { borderColor: theme.glassBorder }]}>
            <Labelled icon={icon} label={t(`connections.${label}`)} />
          </View>
        ))}
      </Row>
      <Note>{t('connections.accountHint')}</Note>
      {key === 'whoop' && (
        <View style={[styles.notice, { backgroundColor: theme.accentSoft }]}>
          <Labelled icon="ion/pulse-outline" label={t('connections.whoopBle')} />
        </View>
      )}
      <HubAction
        kind="primary"
        icon="ion/link-outline"
        label={t(connected ? 'connections.reconnect' : 'connections.connect')}
        onPress={() => onConnect(key)}
        {...state}
      />
      {connected && (
        <HubAction
          kind="danger"
          label={t('connections.disconnect')}
          onPress={() => onDisconnect(key)}
          {...state}
        />
      )}
      {showPermissions && (
        <HubAction
          label={t('connections.permissions')}
          disabled={state.disabled}
          onPress={() => showPermissions(key)}
        />
      )}
      {key === 'whoop' && onSensors && (
        <HubAction
          icon="ion/pulse-outline"
          label={t('connections.sensorAction')}
          onPress={onSensors}
        />
      )}
      {key === 'strava' && connected && stravaExports}
    </>
  );
}

/**
 * Icon and text in one line, for the badges, the account heading and Whoop's notice. The text may
 * shrink, so a long translation wraps beside its icon.
 */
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
