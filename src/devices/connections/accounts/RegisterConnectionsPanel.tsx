/*
 * Shows the linkable accounts and the ring as one step of signing up. The rows take what is linked
 * from useLinkedAccounts and what is under way from useCloudAccounts, and their presses go back to
 * the latter. Garmin takes a detour: its press opens the guide, and GarminLinkingSheets carries on
 * from there with the same garmin object.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id } from '#/backend/types';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useAccountRing } from '#/shell/chrome/deviceConnections';
import { DeviceConnectionsHub } from '../hub/DeviceConnectionsHub';
import { noRing } from '../ring/noRing';
import { ConnectionProviderRow } from './ConnectionProviderRow';
import { connectionApps } from './catalogue';
import { GarminLinkingSheets } from './GarminLinkingSheets';
import { useCloudAccounts } from './useCloudAccounts';
import { useLinkedAccounts } from './useLinkedAccounts';

/**
 * Filtered once, before the rows are counted, so that isLast falls on a visible row. Of the eleven
 * entries in the catalogue eight remain.
 */
const apps = connectionApps.filter(({ supported }) => supported);
/**
 * Fills the hub's account handlers: its list of apps is empty here, as the rows above deal with
 * accounts.
 */
const nothing = () => undefined;

/** Links the accounts and the ring of a user who has just signed up. */
export function RegisterConnectionsPanel({ userId }: { userId: Id }) {
  const theme = useXeltoTheme();
  const ring = useAccountRing() ?? noRing;
  const { linked, loading } = useLinkedAccounts();
  // A busyKey of polar disables all rows and gives Polar's the spinner; null frees them.
  const { busyKey, connect, disconnect, garmin } = useCloudAccounts(userId);
  const [guide, setGuide] = useState(false);

  // This return must stay below the hooks, since React needs the same hooks to run in every
  // render.
  if (loading) {
    return (
      <DataText style={[styles.loading, { color: theme.textMuted }]}>
        {t('native.nb4ad4b31d4f7')}
      </DataText>
    );
  }
  return (
    <View style={styles.panel}>
      {linked.garmin && (
        <View style={[styles.banner, { backgroundColor: theme.accentSoft }]}>
          <DataText kind="mediumLoose">{t('native.n53912bd73b5f')}</DataText>
        </View>
      )}
      <DSGlassSurface
        style={[
          styles.group,
          { backgroundColor: theme.surfaceRaised, borderColor: theme.glassBorder },
        ]}
      >
        {apps.map((app, index) => (
          <ConnectionProviderRow
            key={app.key}
            app={app}
            connected={Boolean(linked[app.key])}
            disabled={busyKey !== null}
            disconnecting={busyKey === app.key}
            isLast={index === apps.length - 1}
            onConnect={() => (app.key === 'garmin' ? setGuide(true) : connect(app.key))}
            onDisconnect={() => disconnect(app.key)}
          />
        ))}
      </DSGlassSurface>
      <DeviceConnectionsHub
        variant="onboarding"
        apps={[]}
        connectedApps={{}}
        ring={ring}
        onConnect={nothing}
        onDisconnect={nothing}
      />
      <GarminLinkingSheets garmin={garmin} guide={guide} onCloseGuide={() => setGuide(false)} />
    </View>
  );
}

/**
 * The hidden overflow cuts the rows off at the group's rounded corners.
 */
const styles = StyleSheet.create({
  panel: { gap: 16 },
  loading: { padding: 24, fontSize: 14, lineHeight: 23, textAlign: 'center' },
  banner: { padding: 14, borderRadius: 16 },
  group: { borderWidth: 1, borderRadius: 20, overflow: 'hidden' },
});
