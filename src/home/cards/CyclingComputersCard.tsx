/*
 * Draws one pressable row that tells which cycling devices are linked, or invites the athlete to
 * link one, and leads to the connections screen in both cases. Whether the joined device names are
 * empty decides the wording throughout: title, spoken label, brand line and the note on syncing.
 * It loads nothing itself; the list of devices comes from the parent.
 */
import { StyleSheet, View } from 'react-native';
import picture from '#/assets/Images/cycling-computers-v1.png';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { OtaImage } from '#/design/surfaces/OtaImage';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { HomeOverviewSurface } from '../HomeOverviewSurface';
import { backHome } from '../useHomeWays';
import { type HomeDeviceEntry, homeDeviceName } from './homeDevices';

/**
 * Brand names, so they aren't translated; they show as examples while no device is linked.
 */
const KNOWN = 'Garmin · Wahoo';

/** What brings the athlete's rides, or the way to link something that does. */
export function CyclingComputersCard({ computers }: { computers: readonly HomeDeviceEntry[] }) {
  const theme = useXeltoTheme();
  const { row, textAlign, chevronForwardIcon } = useAppLayout();
  const { open } = useScreen<'homeDashboard'>();
  // Two devices named A and B give "A · B"; an empty list gives an empty string, which the next
  // line takes as not linked.
  const device = computers.map(homeDeviceName).join(' · ');
  // Either the translated sentence with the names in it or the empty string. The empty string is
  // falsy, so each "connected ||" below falls back to the invitation, and t isn't called with no
  // device to name.
  const connected = device && t('readinessWearables.connectedTo', { device });
  const small = [styles.text, { color: theme.textMuted, textAlign }];
  return (
    <HomeOverviewSurface testID="home-cycling-computers">
      <PressTarget
        accessibilityLabel={connected || t('readinessWearables.connectCycling')}
        onPress={() => open('connections', backHome, 'setting')}
        style={({ pressed }) => [row, styles.card, pressed && styles.pressed]}
      >
        <OtaImage
          source={picture}
          otaAssetPath="drawable-mdpi/src_assets_images_cyclingcomputersv1.png"
          resizeMode="contain"
          style={styles.picture}
        />
        <View style={styles.words}>
          <DataText kind="large" bold>
            {connected || t('readinessWearables.cyclingDevices')}
          </DataText>
          {!connected && <DataText style={small}>{KNOWN}</DataText>}
          <DataText style={small}>
            {t(connected ? 'readinessWearables.syncActive' : 'readinessWearables.syncActivities')}
          </DataText>
        </View>
        <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textMuted} />
      </PressTarget>
    </HomeOverviewSurface>
  );
}

/**
 * The words take the width that the picture and the arrow leave over; minWidth 0 lets them shrink
 * to it, so that long device names wrap instead of pushing the arrow out of the row.
 */
const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: 12 },
  pressed: { opacity: 0.7 },
  picture: { width: 108, height: 84 },
  words: { flex: 1, minWidth: 0 },
  text: { fontSize: 12, lineHeight: 20 },
});
