import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { connectionApps } from '#/devices/connections/accounts/catalogue';
import { GarminLinkingSheets } from '#/devices/connections/accounts/GarminLinkingSheets';
import { useCloudAccounts } from '#/devices/connections/accounts/useCloudAccounts';
import { useLinkedAccounts } from '#/devices/connections/accounts/useLinkedAccounts';
import { DeviceConnectionsHub } from '#/devices/connections/hub/DeviceConnectionsHub';
import { noRing } from '#/devices/connections/ring/noRing';
import { t } from '#/locale/translate';
import { loadPairedSensors } from '#/recording/live/pairedSensors';
import { useAccountRing } from '#/shell/chrome/deviceConnections';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { RingAnalyticsSheet } from '#/wellness/ring/RingAnalyticsSheet';
import { isAthleteUser } from '#/workout-model/role';
import { useProfileId } from './account/useProfileForm';
import { StravaConnectionExports } from './strava/StravaConnectionExports';

/** The accounts and devices of the signed-in user, or the accounts of the athlete in view. */
export function Connections() {
  const { params } = useScreen<'connections'>();
  const userId = useAppSelector(({ Me }) => Me?.user?.id);
  const inView = useProfileId(false);
  const id = params?.connectionScope === 'profile' ? inView : userId;
  const own = id === undefined || sameId(id, userId);
  return <PersonConnections key={own ? 'own' : id} id={id} own={own} />;
}

function PersonConnections({ id, own }: { id: Id | undefined; own: boolean }) {
  const { open, back } = useScreen<'connections'>();
  const isAthlete = useAppSelector(({ Me }) => isAthleteUser(Me?.user));
  const sensors = useAppSelector(({ recording }) => recording.pairedSensors.length);
  const { linked, reload } = useLinkedAccounts(own ? undefined : id);
  const { busyKey, connect, disconnect, garmin } = useCloudAccounts(id);
  useEffect(() => void loadPairedSensors(), []);
  const [guide, setGuide] = useState(false);
  const [trends, setTrends] = useState(false);
  const ownRing = useAccountRing() ?? noRing;
  const ring = own ? ownRing : noRing;

  return (
    <Page
      title={own ? undefined : t('athleteSettings.menu.connections')}
      icon="ion/link-outline"
      whose={id}
      onRefresh={reload}
    >
      {!own && <OthersNotice onLeave={() => open('connections', { connectionScope: 'account' })} />}
      <DeviceConnectionsHub
        apps={connectionApps}
        connectedApps={linked}
        busyKey={busyKey}
        ring={ring}
        pairedSensorCount={own ? sensors : 0}
        allowBluetooth={own}
        onConnect={connect}
        onDisconnect={disconnect}
        onHelp={() => setGuide(true)}
        onManageSensors={() => open('sensorPair')}
        onOpenRingTrends={isAthlete && ring.history ? () => setTrends(true) : undefined}
        autoSyncActive={useIsFocused()}
        linkingSheets={
          <GarminLinkingSheets garmin={garmin} guide={guide} onCloseGuide={() => setGuide(false)} />
        }
        stravaExports={
          own && id !== undefined && <StravaConnectionExports key={id} userId={Number(id)} />
        }
        onBack={back}
      />
      {trends && <RingAnalyticsSheet ring={ring} onClose={() => setTrends(false)} />}
    </Page>
  );
}

/** The phone's devices are the coach's own, whoever is in view. */
function OthersNotice({ onLeave }: { onLeave: () => void }) {
  const theme = useXeltoTheme();
  return (
    <DSGlassSurface style={[styles.notice, { backgroundColor: theme.surfaceRaised }]}>
      <DataText style={[styles.text, { color: theme.textMuted }]}>
        {t('settingsHub.othersConnections')}
      </DataText>
      <DSButton variant="ghost" label={t('settingsHub.myDevices')} onPress={onLeave} />
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({
  notice: { gap: 8, padding: 16, borderRadius: 20 },
  text: { fontSize: 14, lineHeight: 23 },
});
