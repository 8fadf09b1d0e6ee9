/*
 * Renders the search part of the nearby panel from state that the panel hands in: a heading, an
 * optional notice that Bluetooth can't be used here, a spinner while the search runs, the devices
 * found so far and how it ended. It holds no state of its own, so each part appears or goes as the
 * `search`, `error` and `noBluetooth` values change. Pressing a found device hands that same
 * object to `panel.connect`.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { dsRadii } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { NearbyDevice } from '#/shell/chrome/deviceConnections';
import { deviceIcon } from './deviceIcon';
import { FailureNotice } from './FailureNotice';
import { Mark } from './Mark';
import type { Panel } from './usePanel';

/** What a search has found so far. */
export function SearchView({ panel }: { panel: Panel }) {
  const theme = useXeltoTheme();
  // `othersName` is a function that is asked once for each found device, while `noBluetooth` and
  // `error` are plain values that switch whole blocks on. The blocks don't exclude each other:
  // devices found before a failure stay listed above the failure notice.
  const { search, error, noBluetooth, connect, othersName } = panel;
  // `begun` keeps the "nothing found" text away until there has been a search. It needs begun =
  // true, running = false, an empty `found` and no `error`, so a failed search shows only its
  // failure and not both messages.
  const { running, begun, found } = search;
  // This is an array that is put inside further style arrays below. React Native flattens nested
  // arrays, and later entries win.
  const muted = [styles.text, { color: theme.textMuted }];
  return (
    <>
      <View style={styles.top}>
        <Mark icon="ion/bluetooth" />
        <Heading style={styles.title}>
          {t(running ? 'nearby.search.looking' : 'nearby.search.title')}
        </Heading>
        <DataText style={[muted, styles.centred]}>{t('nearby.search.hint')}</DataText>
      </View>
      {noBluetooth && (
        <Row style={[styles.notice, { backgroundColor: theme.surfaceSunken }]}>
          <Icon name="ion/phone-portrait-outline" size={24} color={theme.text} />
          <View style={styles.wide}>
            <DataText style={{ color: theme.text, fontFamily: theme.fontBold }}>
              {t('nearby.search.noBluetooth')}
            </DataText>
            <DataText style={muted}>{t('nearby.search.browser')}</DataText>
          </View>
        </Row>
      )}
      {running && (
        <Row style={styles.running}>
          <NmActivityIndicator />
          <DataText style={muted}>{t('nearby.search.running')}</DataText>
        </Row>
      )}
      {found.length > 0 && (
        <View style={styles.list}>
          <Heading style={styles.listTitle}>{t('nearby.search.found')}</Heading>
          {found.map((device) => (
            <FoundDevice
              key={device.id}
              device={device}
              othersName={othersName(device)}
              onPress={() => connect(device)}
            />
          ))}
        </View>
      )}
      {begun && !running && found.length === 0 && !error && (
        <DataText style={[muted, styles.centred]}>{t('nearby.search.nothing')}</DataText>
      )}
      {error && <FailureNotice code={error} kind={null} />}
    </>
  );
}

interface FoundDeviceProps {
  device: NearbyDevice;
  /**
   * Undefined leaves out the line that names another recipient.
   */
  othersName: string | undefined;
  onPress: () => void;
}

/**
 * The whole row is a single press target, so the "connect" words and the chevron at its end are
 * only visual cues. The accessibility label joins the connect text and the device name, while
 * `whose` is passed separately as the value.
 */
function FoundDevice({ device, othersName, onPress }: FoundDeviceProps) {
  const theme = useXeltoTheme();
  // `chevronForwardIcon` comes without its icon set, which is why `ion/` is put in front of it
  // below.
  const { row, chevronForwardIcon } = useAppLayout();
  // `kind` picks both the icon and the text key, so a new kind needs a text under `nearby.kind`. A
  // Garmin gets the Bluetooth icon here, because `deviceIcon` would give it the same bike as an
  // `igp` device.
  const { kind, name } = device;
  const whose = othersName && t('nearby.recipient', { name: othersName });
  return (
    <PressTarget
      accessibilityLabel={`${t('nearby.search.connect')} ${name}`}
      value={[whose]}
      onPress={onPress}
      style={[styles.device, row, { backgroundColor: theme.surfaceRaised }]}
    >
      <Icon
        name={kind === 'garmin' ? 'ion/bluetooth' : deviceIcon(kind)}
        size={24}
        color={theme.text}
      />
      <View style={styles.wide}>
        <DataText style={{ color: theme.text, fontFamily: theme.fontBold }}>{name}</DataText>
        <DataText style={[styles.text, { color: theme.textMuted }]}>
          {t(`nearby.kind.${kind}`)}
        </DataText>
        {whose && <DataText style={[styles.text, { color: theme.textMuted }]}>{whose}</DataText>}
      </View>
      <DataText style={{ color: theme.accentText, fontFamily: theme.fontBold }}>
        {t('nearby.search.connect')}
      </DataText>
      <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textMuted} />
    </PressTarget>
  );
}

/**
 * `wide` takes the space left between the icon and whatever follows, in the notice as well as in
 * the device rows.
 */
const styles = StyleSheet.create({
  top: { alignItems: 'center', gap: 10, paddingTop: 12 },
  title: { fontSize: 20, lineHeight: 30, textAlign: 'center' },
  text: { fontSize: 14, lineHeight: 22 },
  centred: { textAlign: 'center' },
  wide: { flex: 1 },
  notice: { gap: 12, padding: 16, borderRadius: dsRadii.r3 },
  running: { justifyContent: 'center', gap: 10 },
  list: { gap: 10 },
  listTitle: { fontSize: 16 },
  device: {
    minHeight: 68,
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: dsRadii.r3,
  },
});
