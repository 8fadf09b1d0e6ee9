/*
 * Shows on the home which watch is linked, with its latest recovery readings where it has any, or
 * invites the user to link one. The device is chosen from the state handed in, and title, icon and
 * spoken text all follow from that choice. Pressing the card leads to the connections screen in
 * either case.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { HomeOverviewSurface } from '../HomeOverviewSurface';
import { backHome } from '../useHomeWays';
import { type HomeDeviceState, homeDeviceName, recoveryReadings, WATCHES } from './homeDevices';

/** The watch that feeds the home, or the way to link one. */
export function HomeWatchConnection({ devices }: { devices: HomeDeviceState }) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const { open } = useScreen<'homeDashboard'>();
  // A ring has a card of its own.
  const source = devices.recovery?.provider === 'ring' ? undefined : devices.recovery;
  // The recovery device comes first. Only when there is none, or it is a ring, does the first
  // cycling entry from one of the WATCHES providers take its place; with neither, the card turns
  // into the invitation.
  const linked = source ?? devices.cycling.find(({ provider }) => WATCHES.includes(provider));
  // Readings belong to a recovery device alone. A watch found among the cycling entries gets its
  // name and the linked mark, but no tiles.
  const readings = source ? recoveryReadings(source) : [];
  const title = linked ? homeDeviceName(linked) : t('home.watch.connect');
  // The card is one press target, so the status and the readings are also passed as its value, in
  // the same words as are drawn. A reading without a value is given as MISSING in both places.
  return (
    <HomeOverviewSurface testID="home-watch-connection">
      <PressTarget
        accessibilityLabel={title}
        value={[
          t(linked ? 'home.watch.linked' : 'home.watch.reason'),
          ...readings.map(({ label, value = MISSING }) => `${label}: ${value}`),
        ]}
        onPress={() => open('connections', { connectionScope: 'account', ...backHome }, 'setting')}
        style={({ pressed }) => [styles.card, pressed && styles.pressed]}
      >
        <View style={[row, styles.top]}>
          <View style={[styles.badge, { backgroundColor: theme.control }]}>
            <Icon name="ion/watch-outline" size={22} color={theme.accentText} />
          </View>
          <View style={styles.words}>
            <DataText numberOfLines={2} kind="title" bold>
              {title}
            </DataText>
            <DataText kind="smallLoose" tone="muted">
              {t(linked ? 'home.watch.linked' : 'home.watch.reason')}
            </DataText>
          </View>
          <Icon
            name={linked ? 'ion/checkmark' : 'ion/add'}
            size={20}
            color={linked ? theme.successText : theme.accentText}
          />
        </View>
        {source && <Readings readings={readings} />}
      </PressTarget>
    </HomeOverviewSurface>
  );
}

/**
 * One tile for each reading, side by side and equally wide. The label is the key, so two readings
 * must not share one. The default for value steps in for undefined only.
 */
function Readings({ readings }: { readings: ReturnType<typeof recoveryReadings> }) {
  const theme = useXeltoTheme();
  return (
    <Row style={styles.tiles}>
      {readings.map(({ label, value = MISSING }) => (
        <View key={label} style={[styles.tile, { backgroundColor: theme.control }]}>
          <DataText kind="smallLoose" tone="muted">
            {label}
          </DataText>
          <DataText style={[styles.value, { color: theme.text }]}>{value}</DataText>
        </View>
      ))}
    </Row>
  );
}

/**
 * The minWidth of 0 on words lets a long device name shrink and wrap instead of pushing the icon
 * at the end out of the card.
 */
const styles = StyleSheet.create({
  card: { alignItems: 'stretch', gap: 12 },
  pressed: { opacity: 0.7 },
  top: { alignItems: 'center', gap: 12 },
  badge: {
    width: 44,
    height: 44,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, minWidth: 0 },
  tiles: { gap: 8 },
  tile: { flex: 1, padding: 10, borderRadius: 14 },
  value: { fontFamily: xeltoFonts.numberBold, fontSize: 16, lineHeight: 24 },
});
