/*
 * Shows what stands in place of a ring's readings while there are none: a picture, a title, a text
 * and one button. All of it follows from the ring's connection state, and the view keeps none of
 * its own. While the ring connects or syncs, the text asks for patience and the button is gone, so
 * a second attempt can't be started from here.
 */
import { StyleSheet, View } from 'react-native';
import artwork from '#/assets/Images/ring-wearables.webp';
import { DSButton } from '#/design/controls/DSButton';
import { OtaImage } from '#/design/surfaces/OtaImage';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { RingSyncProgress } from '#/devices/connections/ring/RingSyncProgress';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import type { RingConnectionState } from '#/shell/chrome/deviceConnections';

interface RingConnectViewProps {
  ring: RingConnectionState;
  /**
   * Used only when the ring is neither connected nor saved; the other two actions go straight to
   * the ring.
   */
  onConnect?: () => void;
}

/** Invites to the first readings of a ring: to connect one, or to sync it. */
export function RingConnectView({ ring, onConnect }: RingConnectViewProps) {
  const theme = useXeltoTheme();
  useLocale();
  const { connected, saved } = ring;
  // Connecting holds null when no attempt is running, so it is compared with null and not tested
  // for truth.
  const isBusy = ring.connecting !== null || ring.syncing;

  const body = () => {
    if (isBusy) return t('ring.waiting');
    return t(connected ? 'ring.noDataBody' : 'ring.connectBody');
  };
  // The order matters: a connected ring may be saved as well, and then it must be synced, not
  // connected again. The promises are dropped with void; what comes of them shows through the
  // ring's own fields, such as error.
  const action = () => {
    if (connected) return { label: t('ring.sync'), onPress: () => void ring.syncHistory() };
    if (saved) return { label: t('ring.reconnectAction'), onPress: () => void ring.connect(saved) };
    return { label: t('ring.connectAction'), onPress: onConnect };
  };

  return (
    <>
      <View aria-hidden style={styles.scene}>
        <View style={[styles.halo, { backgroundColor: theme.accentText }]} />
        <OtaImage
          source={artwork}
          otaAssetPath="drawable-mdpi/src_assets_images_readinesswearables.png"
          resizeMode="contain"
          style={styles.picture}
        />
      </View>
      <Heading style={styles.title}>
        {t(connected ? 'ring.noDataTitle' : 'ring.connectTitle')}
      </Heading>
      <DataText style={[styles.text, { color: theme.textMuted }]}>{body()}</DataText>
      <RingSyncProgress connection={ring} />
      {!isBusy && <DSButton {...action()} />}
      {ring.error && (
        <DataText accessibilityRole="alert" style={[styles.text, { color: theme.errorText }]}>
          {t('ring.failed')}
        </DataText>
      )}
    </>
  );
}

/**
 * The halo's radius of 80 is half its side of 160, which makes it a circle. Its absolute position
 * takes it out of the layout, so the picture lies over it.
 */
const styles = StyleSheet.create({
  scene: { height: 170, alignItems: 'center', justifyContent: 'center' },
  halo: { position: 'absolute', width: 160, height: 160, borderRadius: 80, opacity: 0.08 },
  picture: { width: '100%', height: 170 },
  title: { fontSize: 18, lineHeight: 30, textAlign: 'center' },
  text: { fontSize: 14, lineHeight: 24, textAlign: 'center' },
});
