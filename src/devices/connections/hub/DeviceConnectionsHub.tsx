/*
 * Lists linked accounts, services still to link, the ring and the sensors, and opens one shared
 * sheet for whichever account or ring is pressed. The props bring the data and do the linking; the
 * only state here is which sheet was chosen and whether it is open. `variant` and `allowBluetooth`
 * together decide between the full page, with hero and device panel, and a shorter list that shows
 * ring and sensors as plain rows. Pressing a row or tile goes through `openSheet`, and the sheet
 * then picks account or ring details by the chosen key.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ConnectedApps } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { wayOut } from '#/design/motion/waysOut';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { systemAlert } from '#/platform/alert';
import type { RingConnectionState } from '#/shell/chrome/deviceConnections';
import { IconTile } from '#/shell/page/IconTile';
import { ConnectionBrandLogo } from '../accounts/ConnectionBrandLogo';
import type { ConnectionApp } from '../accounts/catalogue';
import { ScannableDevicesPanel } from '../nearby/ScannableDevicesPanel';
import { useDeviceHub } from '../provider/deviceHub';
import { ConnectionScene } from './ConnectionScene';
import { ConnectionSheet } from './ConnectionSheet';
import { HubRow, LatinName, Note, SectionHeading, StatusLine } from './hubParts';
import { ProviderDetails } from './ProviderDetails';
import { percentText, RingDetails, RingStatus } from './RingDetails';

interface DeviceConnectionsHubProps {
  apps: readonly ConnectionApp[];
  /** The linked accounts of the person who is shown. */
  connectedApps: ConnectedApps;
  /** The account that is being linked or unlinked. */
  busyKey?: string | null;
  onConnect: (key: string) => void;
  onDisconnect: (key: string) => void;
  /** Explains how a Garmin account is linked. */
  onHelp?: (key: string) => void;
  /**
   * Without it no sensors row is shown, and Whoop's sheet has no button that leads to the sensors.
   */
  onManageSensors?: () => void;
  /**
   * Onboarding leaves out the hero, the device panel and the heading above the linked accounts.
   */
  variant?: 'settings' | 'onboarding';
  /**
   * Above zero the sensors row stands among the linked things; at zero its place depends on the
   * variant, see `sensorsCard`.
   */
  pairedSensorCount?: number;
  ring: RingConnectionState;
  onOpenRingTrends?: () => void;
  /** False for a coach who looks at an athlete's connections: the phone isn't the athlete's. */
  allowBluetooth?: boolean;
  /** The screen is in front. */
  autoSyncActive?: boolean;
  /** Come up while an account is being linked, also on top of its sheet. */
  linkingSheets?: ReactNode;
  /** Stands in Strava's sheet while that is linked. */
  stravaExports?: ReactNode;
  /**
   * Shown as a button in the hero only, so it has no effect where the hero is left out.
   */
  onBack?: () => void;
}

/** The accounts and devices that a person's workouts and health data come from. */
export function DeviceConnectionsHub({
  apps,
  connectedApps,
  busyKey = null,
  onConnect,
  onDisconnect,
  onHelp,
  onManageSensors,
  variant = 'settings',
  pairedSensorCount = 0,
  ring,
  onOpenRingTrends,
  allowBluetooth = true,
  autoSyncActive = false,
  linkingSheets,
  stravaExports,
  onBack,
}: DeviceConnectionsHubProps) {
  useLocale();
  /** An account's key or "ring"; the sheet keeps it while it leaves. */
  const [selected, setSelected] = useState('ring');
  // Kept apart from `selected`, so that closing doesn't swap the content of the sheet while it
  // slides away.
  const [open, setOpen] = useState(false);
  // Of one's own account all devices are shown; of others only what the server knows.
  const full = variant === 'settings' && allowBluetooth;
  useDeviceHub();

  // An app that isn't supported gets no row, tile or sheet, even if its account is linked.
  const supported = apps.filter((app) => app.supported);
  // Any truthy entry counts as linked. Both lists keep the order of `apps`, and each supported app
  // is in exactly one of them.
  const linked = supported.filter(({ key }) => connectedApps[key]);
  const unlinked = supported.filter(({ key }) => !connectedApps[key]);
  // Undefined for "ring", and that is what makes the sheet show the ring. No account may therefore
  // have the key "ring", and a chosen app that drops out of `supported` also falls back to the
  // ring.
  const app = supported.find(({ key }) => key === selected);

  // Every way out of the sheet comes through here, so a search for rings doesn't go on behind a
  // closed sheet. It asks for the stop after an account's sheet too, without checking whether a
  // search is running.
  const close = () => {
    ring.stopScan();
    setOpen(false);
  };
  const openSheet = (key: string) => {
    setSelected(key);
    setOpen(true);
  };
  const openRing = () => openSheet('ring');
  // The row stays pressable for a coach, who gets an explanation in place of the sensors screen.
  const manageSensors = () => {
    if (allowBluetooth) onManageSensors?.();
    else systemAlert(t('connections.title'), t('connections.ownerOnly'));
  };
  // Truthy when the sensors row belongs under the devices heading: during onboarding with no
  // sensor paired. With 2 paired it moves up among the linked things, on the full page it stands
  // there even at 0, and a coach sees no row at 0. The value can be the function itself, so use it
  // only as a condition.
  const sensorsCard = !full && allowBluetooth && pairedSensorCount === 0 && onManageSensors;

  /** For what leads from the sheet to another screen. */
  const leaveFor = (go: (() => void) | undefined) =>
    go &&
    (() => {
      // Closing comes first, so the search is stopped and the sheet told to leave before the other
      // screen is asked for. Without a `go` the result is undefined, and the details then leave
      // their button out.
      close();
      go();
    });

  // On the full page the panel is handed the ring, so the ring rows below are for the shorter list
  // only. Take onboarding with Garmin linked, no ring and no sensors: Garmin's row comes first
  // without a heading, then the remaining services as tiles, then the devices heading with the
  // ring row and the sensors row. `linkingSheets` is placed exactly once, inside the open sheet or
  // else beside it; opening or closing the sheet therefore mounts it anew.
  return (
    <View style={styles.page}>
      {full && <Hero onBack={onBack} />}
      {full && (
        <ScannableDevicesPanel
          ring={ring}
          onOpenRingTrends={onOpenRingTrends}
          autoSyncActive={autoSyncActive}
        />
      )}
      {variant === 'settings' && linked.length > 0 && (
        <SectionHeading>{t('connectionsHub.accounts')}</SectionHeading>
      )}
      {linked.map(({ key, label }) => (
        <HubRow
          key={key}
          accessibilityLabel={`${t('connections.manage')} ${label}`}
          mark={<ConnectionBrandLogo brand={key} />}
          onPress={() => openSheet(key)}
        >
          <LatinName>{label}</LatinName>
          <StatusLine label={t('connections.accountConnected')} positive />
        </HubRow>
      ))}
      {!full && ring.saved && (
        <HubRow
          accessibilityLabel={`${t('connections.manage')} ${ring.saved.name}`}
          mark={
            <View style={styles.scene}>
              <ConnectionScene />
            </View>
          }
          onPress={openRing}
        >
          <LatinName>{ring.saved.name}</LatinName>
          <RingStatus ring={ring} />
          {ring.connected && ring.battery && <Note>{percentText(ring.battery.level)}</Note>}
        </HubRow>
      )}
      {onManageSensors && (full || pairedSensorCount > 0) && (
        <SensorsRow count={pairedSensorCount} onPress={manageSensors} />
      )}
      {unlinked.length > 0 && (
        <SectionHeading>{t(full ? 'connectionsHub.services' : 'connections.apps')}</SectionHeading>
      )}
      {unlinked.length > 0 && (
        <Tiles
          apps={unlinked}
          onOpen={openSheet}
          label={(name) => `${t('connections.connect')} ${name}`}
        />
      )}
      {!full && (!ring.saved || sensorsCard) && (
        <SectionHeading>{t('connections.devices')}</SectionHeading>
      )}
      {!full && !ring.saved && (
        <HubRow
          accessibilityLabel={t('connections.ringTitle')}
          mark={<IconTile icon="ion/watch-outline" />}
          end="ion/add-outline"
          onPress={openRing}
        >
          <Title>{t('connections.ringTitle')}</Title>
          <Note>{t('connections.ringTag')}</Note>
        </HubRow>
      )}
      {sensorsCard && <SensorsRow count={0} onPress={manageSensors} />}
      <ConnectionSheet
        visible={open}
        title={app?.label ?? t('connections.ringTitle')}
        onClose={close}
      >
        {app ? (
          <ProviderDetails
            app={app}
            connected={Boolean(connectedApps[app.key])}
            busyKey={busyKey}
            onConnect={onConnect}
            onDisconnect={onDisconnect}
            onHelp={onHelp}
            stravaExports={stravaExports}
            onSensors={leaveFor(onManageSensors && manageSensors)}
          />
        ) : (
          <RingDetails
            ring={ring}
            allowBluetooth={allowBluetooth}
            onOpenTrends={leaveFor(onOpenRingTrends)}
          />
        )}
        {open && linkingSheets}
      </ConnectionSheet>
      {!open && linkingSheets}
    </View>
  );
}

/**
 * The back button lies over the hero by absolute position, at the left edge, or at the right one
 * in a language written from right to left.
 */
function Hero({ onBack }: { onBack?: () => void }) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const { chevronBackIcon } = useAppLayout();
  return (
    <View style={styles.hero}>
      <SectionHero wide section="connections" backgroundColor={theme.surface}>
        <Heading style={styles.heroTitle}>{t('connectionsHub.title')}</Heading>
        <DataText kind="medium" tone="muted">
          {t('connectionsHub.subtitle')}
        </DataText>
      </SectionHero>
      {onBack && (
        <PressTarget
          ref={wayOut}
          accessibilityLabel={t('headerParity.back')}
          onPress={onBack}
          style={[
            styles.back,
            isRtl ? { right: 0 } : { left: 0 },
            { backgroundColor: theme.surfaceRaised },
          ]}
        >
          <Icon name={`ion/${chevronBackIcon}`} size={22} color={theme.text} />
        </PressTarget>
      )}
    </View>
  );
}

function Title({ children }: { children: string }) {
  const theme = useXeltoTheme();
  return (
    <DataText style={[styles.title, { color: theme.text, fontFamily: theme.fontBold }]}>
      {children}
    </DataText>
  );
}

/**
 * Serves both places of the sensors row. A count of 3 puts the number before the text for saved
 * sensors; 0 shows a hint instead.
 */
function SensorsRow({ count, onPress }: { count: number; onPress: () => void }) {
  return (
    <HubRow
      accessibilityLabel={t('connections.sensorAction')}
      mark={<IconTile icon="ion/pulse-outline" />}
      onPress={onPress}
    >
      <Title>{t('connections.sensorTitle')}</Title>
      <Note>
        {count > 0 ? `${count} ${t('connections.sensorsSaved')}` : t('connections.sensorHint')}
      </Note>
    </HubRow>
  );
}

interface TilesProps {
  apps: readonly ConnectionApp[];
  onOpen: (key: string) => void;
  /**
   * Makes the spoken label of a tile from the app's name, since the tile itself shows just that
   * name and a plus sign.
   */
  label: (name: string) => string;
}

/**
 * `label` is renamed because each app has a `label` of its own in the loop below.
 */
function Tiles({ apps, onOpen, label: nameOf }: TilesProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  return (
    <View style={[row, styles.tiles]}>
      {apps.map(({ key, label }) => (
        <DSGlassSurface key={key} style={[styles.tile, { backgroundColor: theme.surfaceRaised }]}>
          <PressTarget
            accessibilityLabel={nameOf(label)}
            onPress={() => onOpen(key)}
            style={({ pressed }) => [styles.tileFace, { opacity: pressed ? 0.76 : 1 }]}
          >
            <View style={[row, styles.tileHead]}>
              <ConnectionBrandLogo brand={key} />
              <Icon name="ion/add-outline" size={20} color={theme.textSubtle} />
            </View>
            <LatinName>{label}</LatinName>
          </PressTarget>
        </DSGlassSurface>
      ))}
    </View>
  );
}

/**
 * A tile starts at 45%, so two fit in a row and a third wraps. They grow to fill the row, but the
 * limit of 48.4% keeps a last odd tile from taking the full width. The hero is pulled up by 16 and
 * the back button set down by 16, which puts the button level with the page's own top edge.
 */
const styles = StyleSheet.create({
  page: { gap: 12 },
  /** Begins at the top of the page. */
  hero: { marginTop: -16 },
  heroTitle: { fontSize: 26, lineHeight: 40 },
  back: { position: 'absolute', top: 16, width: 44, height: 44, borderRadius: 22 },
  title: { fontSize: 15, lineHeight: 23 },
  scene: {
    width: 64,
    height: 56,
    borderRadius: 14,
    backgroundColor: '#173D32',
    overflow: 'hidden',
  },
  tiles: { flexWrap: 'wrap', gap: 12 },
  tile: { flexGrow: 1, flexBasis: '45%', maxWidth: '48.4%', borderRadius: 20, overflow: 'hidden' },
  tileFace: { alignSelf: 'stretch', alignItems: 'stretch', gap: 10, padding: 12 },
  tileHead: { alignItems: 'center', justifyContent: 'space-between' },
});
