/*
 * Turns the ring's connection state into the content of its sheet. A saved ring shows its sync
 * history, otherwise a picture stands there; below comes the battery once it is known on a live
 * connection, or else the search. Each action calls a method of the `ring` object and drops its
 * promise, so progress and errors come back through that object's fields. Local state covers only
 * what belongs to the open sheet: whether a search was started, which sync was already known, and
 * whether forgetting awaits an answer.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { timeOfDay } from '#/locale/serverDay';
import { textIn } from '#/locale/texts';
import { getLocale, t } from '#/locale/translate';
import { openAppSettings, openLocationSettings } from '#/platform/links';
import type { RingConnectionState } from '#/shell/chrome/deviceConnections';
import { failedReadings } from '../ring/failedReadings';
import { RingSyncProgress } from '../ring/RingSyncProgress';
import { ringSyncTime } from '../ring/ringSyncTime';
import { ConnectionScene } from './ConnectionScene';
import { HubAction, LatinName, Note, StatusLine } from './hubParts';

interface RingDetailsProps {
  ring: RingConnectionState;
  /** The phone is that of the person whose connections are shown. */
  allowBluetooth: boolean;
  /**
   * Offered only when there is a history to look at.
   */
  onOpenTrends?: () => void;
}

/** The ring of this phone: finding it, how its last sync went, its battery, and forgetting it. */
export function RingDetails({ ring, allowBluetooth, onOpenTrends }: RingDetailsProps) {
  // A connected ring whose battery isn't known yet still gets the search, not an empty card. Where
  // Bluetooth isn't allowed, a disabled scan button takes the place of battery, search, error and
  // forgetting.
  return (
    <>
      {ring.saved ? (
        <History ring={ring} onOpenTrends={onOpenTrends} />
      ) : (
        <View style={styles.scene}>
          <ConnectionScene />
        </View>
      )}
      {allowBluetooth ? (
        <>
          {ring.connected && ring.battery ? <Battery ring={ring} /> : <Search ring={ring} />}
          {ring.error && <Problem code={ring.error} />}
          {ring.saved && <Forget ring={ring} />}
        </>
      ) : (
        <HubAction
          disabled
          icon="ion/bluetooth"
          label={t('connections.scan')}
          onPress={() => undefined}
        />
      )}
    </>
  );
}

/**
 * A missing level reads as "0%", so callers check first that there is a battery reading.
 */
export const percentText = (level = 0): string => `${level}%`;

/**
 * Without a connection it says that the ring is remembered, which is true of a saved ring only;
 * both the hub and History show it just for one.
 */
export function RingStatus({ ring: { connected } }: { ring: RingConnectionState }) {
  return (
    <StatusLine
      label={t(connected ? 'connections.deviceConnected' : 'connections.remembered')}
      positive={connected}
    />
  );
}

/**
 * The time of the last sync gives way to the progress while a sync or a connection is under way.
 * After a failed sync the time stays, with the error below it and the button turned into a retry.
 */
function History({ ring, onOpenTrends }: Pick<RingDetailsProps, 'ring' | 'onOpenTrends'>) {
  const theme = useXeltoTheme();
  const { saved, history, syncing, syncFailed, connecting, connected, reading } = ring;
  // The sync time when this card was mounted; later ones don't change it. The note is live only
  // when the time differs, so a result that was there on opening isn't announced as new.
  const [known] = useState(history?.syncedAt);
  // Names the readings that failed within an otherwise finished sync. If the sync as a whole
  // failed, the error says so and the list stays empty.
  const missing = history && !syncFailed ? failedReadings(history) : [];
  return (
    <View style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <LatinName>{saved?.name ?? ''}</LatinName>
      <RingStatus ring={ring} />
      <RingSyncProgress connection={ring} />
      {!syncing && !connecting && (
        <Note live={history?.syncedAt !== known}>
          {history ? `${t('ring.latest')} · ${ringSyncTime(history.syncedAt)}` : t('ring.waiting')}
        </Note>
      )}
      {!syncing && syncFailed && (
        <DataText accessibilityRole="alert" kind="mediumLoose" tone="error" style={styles.text}>
          {t('ring.failed')}
        </DataText>
      )}
      {!syncing && !syncFailed && history && history.failures.length > 0 && (
        <Note>{[t('ring.partial'), ...missing].join(' · ')}</Note>
      )}
      {connected && (
        <HubAction
          icon="ion/sync-outline"
          label={t(syncFailed ? 'ring.retry' : 'ring.sync')}
          loading={syncing}
          disabled={reading}
          onPress={() => void ring.syncHistory()}
        />
      )}
      {history && onOpenTrends && (
        <HubAction icon="ion/pulse-outline" label={t('ring.openTrends')} onPress={onOpenTrends} />
      )}
    </View>
  );
}

/**
 * Shown only while connected with a known battery. Refreshing is disabled during a sync, just as
 * the sync button is during a reading, so these two buttons don't start one on top of the other.
 */
function Battery({ ring }: { ring: RingConnectionState }) {
  const theme = useXeltoTheme();
  const { battery, checkedAt, reading, syncing } = ring;
  return (
    <View style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <Row style={styles.line}>
        <Icon
          name={battery?.charging ? 'ion/battery-charging-outline' : 'ion/battery-half-outline'}
          size={30}
          color={theme.accentText}
        />
        <DataText style={[styles.level, { color: theme.text }]}>
          {percentText(battery?.level)}
        </DataText>
        <DataText kind="mediumLoose" tone="muted" style={styles.text}>
          {t(battery?.charging ? 'connections.charging' : 'connections.battery')}
        </DataText>
      </Row>
      {checkedAt && <Note>{[t('connections.checked'), timeOfDay(checkedAt)].join(' · ')}</Note>}
      <HubAction
        icon="ion/refresh"
        label={t('connections.refresh')}
        loading={reading}
        disabled={syncing}
        onPress={() => void ring.readBattery()}
      />
    </View>
  );
}

/**
 * Finds a ring, or reaches the saved one again without a search. `connecting` is null or the id of
 * the device being connected: the found device with that id shows a spinner, and all connect and
 * scan buttons are blocked until it is null again.
 */
function Search({ ring }: { ring: RingConnectionState }) {
  const theme = useXeltoTheme();
  // Tells "nothing found" from "not searched yet"; it begins at false whenever this part is
  // mounted.
  const [searched, setSearched] = useState(false);
  const { saved, scanning, connecting, devices, error } = ring;
  // One button starts and stops the search. Stopping leaves `searched` true, so an empty list then
  // reads as a search without a result.
  const scan = () => {
    if (scanning) return ring.stopScan();
    setSearched(true);
    void ring.scan();
  };
  // The line below takes the first that applies: searching, devices nearby, nothing found, ready
  // to search. With an error it is left out, since the error has a card of its own.
  const state = t(searched ? 'connections.scanEmpty' : 'connections.scanReady');
  const found = devices.length > 0 ? t('connections.nearby') : state;
  return (
    <>
      {saved && (
        <HubAction
          label={`${t('connections.reconnect')} · ${saved.name}`}
          loading={connecting !== null}
          onPress={() => void ring.connect(saved)}
        />
      )}
      <HubAction
        kind={saved ? 'secondary' : 'primary'}
        icon={scanning ? 'ion/stop-outline' : 'ion/bluetooth'}
        label={t(scanning ? 'connections.stop' : 'connections.scan')}
        disabled={connecting !== null}
        onPress={scan}
      />
      {!error && (
        <Row style={styles.line}>
          {scanning ? (
            <NmActivityIndicator color={theme.textMuted} />
          ) : (
            <Icon
              name={searched ? 'ion/search-outline' : 'ion/radio-outline'}
              size={18}
              color={theme.textMuted}
            />
          )}
          <DataText live="changes" kind="mediumLoose" tone="muted" style={styles.text}>
            {scanning ? t('connections.scanning') : found}
          </DataText>
        </Row>
      )}
      {devices.map((device) => (
        <Row
          key={device.id}
          style={[styles.card, styles.line, { backgroundColor: theme.surfaceRaised }]}
        >
          <Icon name="ion/bluetooth" size={20} color={theme.textMuted} />
          <View style={styles.words}>
            <LatinName>{device.name}</LatinName>
            <LatinName small>{device.id}</LatinName>
          </View>
          <View>
            <HubAction
              label={t('connections.connect')}
              accessibilityLabel={`${t('connections.connect')} ${device.name}`}
              loading={connecting === device.id}
              disabled={connecting !== null}
              onPress={() => void ring.connect(device)}
            />
          </View>
        </Row>
      ))}
    </>
  );
}

/**
 * The code becomes part of a text key: "location" looks up "connections.locationError". A code
 * without a text gets the general connection error. Only "location" and "permission" have a button
 * to the settings, and if those can't be opened the message simply stays.
 */
function Problem({ code }: { code: string }) {
  const theme = useXeltoTheme();
  const text = textIn(`connections.${code}Error`, getLocale()) ?? t('connections.connectionError');
  return (
    <View style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <DataText accessibilityRole="alert" kind="mediumLoose" tone="error" style={styles.text}>
        {text}
      </DataText>
      {code === 'location' && (
        <HubAction
          label={t('connectionsHub.turnOnLocation')}
          onPress={() => void openLocationSettings().catch(() => undefined)}
        />
      )}
      {code === 'permission' && (
        <HubAction
          label={t('connections.settings')}
          onPress={() => void openAppSettings().catch(() => undefined)}
        />
      )}
    </View>
  );
}

/**
 * Forgetting takes two presses: the first only opens the question. That first button is disabled
 * while the ring is connecting, being read or syncing.
 */
function Forget({ ring }: { ring: RingConnectionState }) {
  const theme = useXeltoTheme();
  const [asking, setAsking] = useState(false);
  if (!asking) {
    return (
      <HubAction
        kind="danger"
        label={t('connections.forget')}
        disabled={ring.connecting !== null || ring.reading || ring.syncing}
        onPress={() => setAsking(true)}
      />
    );
  }
  return (
    <View style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <DataText kind="title" bold>
        {t('connections.forgetTitle')}
      </DataText>
      <Note>{t('connections.forgetHint')}</Note>
      <HubAction
        kind="danger"
        label={t('connections.forget')}
        onPress={() => {
          // The question is closed before the ring is forgotten, so if the ring is still saved
          // afterwards, the plain button is back and not an open question.
          setAsking(false);
          void ring.forget();
        }}
      />
      <HubAction label={t('connections.cancel')} onPress={() => setAsking(false)} />
    </View>
  );
}

/**
 * `words` has a minWidth of 0 so that a long device name or id gives way and the connect button
 * beside it keeps its room.
 */
const styles = StyleSheet.create({
  scene: { height: 165, borderRadius: 20, backgroundColor: '#173D32', overflow: 'hidden' },
  card: { gap: 10, padding: 14, borderRadius: 18 },
  line: { gap: 10 },
  words: { flex: 1, minWidth: 0 },
  text: { flexShrink: 1 },
  level: { fontSize: 30, lineHeight: 38 },
});
