import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { useAppSelector } from '#/backend/store/store';
import { connectionApps } from '#/devices/connections/accounts/catalogue';
import { GarminLinkingSheets } from '#/devices/connections/accounts/GarminLinkingSheets';
import { useCloudAccounts } from '#/devices/connections/accounts/useCloudAccounts';
import { useLinkedAccounts } from '#/devices/connections/accounts/useLinkedAccounts';
import { DeviceConnectionsHub } from '#/devices/connections/hub/DeviceConnectionsHub';
import { noRing } from '#/devices/connections/ring/noRing';
import { useAccountRing } from '#/shell/chrome/deviceConnections';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { RingAnalyticsSheet } from '#/wellness/ring/RingAnalyticsSheet';
import { isAthleteUser } from '#/workout-model/role';

/** The accounts and devices of the signed-in user. */
export function Connections() {
  const { open, back } = useScreen<'connections'>();
  const user = useAppSelector(({ Me }) => Me?.user);
  const sensors = useAppSelector(({ recording }) => recording.pairedSensors.length);
  const { linked, reload } = useLinkedAccounts();
  const { busyKey, connect, disconnect, garmin } = useCloudAccounts(user?.id);
  const [guide, setGuide] = useState(false);
  const [trends, setTrends] = useState(false);
  const [refreshing, setRefreshing] = useState(false);
  const ring = useAccountRing() ?? noRing;

  const refresh = async () => {
    setRefreshing(true);
    await reload();
    setRefreshing(false);
  };

  return (
    <Page refreshing={refreshing} onRefresh={() => void refresh()}>
      <DeviceConnectionsHub
        apps={connectionApps}
        connectedApps={linked}
        busyKey={busyKey}
        ring={ring}
        pairedSensorCount={sensors}
        onConnect={connect}
        onDisconnect={disconnect}
        onHelp={() => setGuide(true)}
        onManageSensors={() => open('sensorPair')}
        onOpenRingTrends={isAthleteUser(user) && ring.history ? () => setTrends(true) : undefined}
        autoSyncActive={useIsFocused()}
        linkingSheets={
          <GarminLinkingSheets garmin={garmin} guide={guide} onCloseGuide={() => setGuide(false)} />
        }
        onBack={back}
      />
      {trends && <RingAnalyticsSheet ring={ring} onClose={() => setTrends(false)} />}
    </Page>
  );
}
