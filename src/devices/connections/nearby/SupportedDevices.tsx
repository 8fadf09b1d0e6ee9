/*
 * Shows a sheet that lists which devices can be used and which can't, each with an icon, a name
 * and a short explanation. The list is fixed in the code and rebuilt on each render, with its
 * wording taken from the translations. The caller owns `visible`; both the sheet and the button at
 * the bottom report back through `onClose`.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { TitledSheet } from '#/design/sheets/TitledSheet';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { ActionButton } from './ActionButton';

interface Supported {
  icon: IconName;
  name: string;
  text: string;
  /**
   * Only the icon colour depends on this, so `text` has to say in words whether the device works.
   */
  works: boolean;
}

/**
 * Puts the common prefix before a key: `text('garmin')` looks up `nearby.supported.garmin`.
 */
const text = (key: KeyBelow<'nearby.supported'>) => t(`nearby.supported.${key}`);

/**
 * A function and not a constant, so that the texts are looked up when the sheet renders and not
 * when the module loads. The three bike computers in the inner array share the `igp` text. The
 * name also serves as the React key, so two entries must not have the same one.
 */
const devices = (): Supported[] => [
  { icon: 'mci/bike', name: 'Garmin', text: text('garmin'), works: true },
  ...['iGS800', 'iGS520', 'BSC100S'].map(
    (name): Supported => ({ icon: 'mci/bike', name, text: text('igp'), works: true }),
  ),
  { icon: 'mci/ring', name: text('rings'), text: text('ringsText'), works: true },
  { icon: 'ion/watch-outline', name: 'Apple Watch', text: text('appleWatch'), works: false },
  { icon: 'ion/fitness-outline', name: text('band'), text: text('bandText'), works: false },
];

export function SupportedDevices({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const theme = useXeltoTheme();
  return (
    <TitledSheet visible={visible} onClose={onClose} title={text('title')}>
      <ScrollView contentContainerStyle={styles.rows}>
        {devices().map((device) => (
          <Row key={device.name} style={styles.row}>
            <Icon
              name={device.icon}
              size={24}
              color={device.works ? theme.successText : theme.textSubtle}
            />
            <View style={styles.words}>
              <DataText style={{ color: theme.text, fontFamily: theme.fontBold }}>
                {device.name}
              </DataText>
              <DataText style={[styles.text, { color: theme.textMuted }]}>{device.text}</DataText>
            </View>
          </Row>
        ))}
      </ScrollView>
      <ActionButton id="nearby-supported-close" label={text('close')} onPress={onClose} />
    </TitledSheet>
  );
}

const styles = StyleSheet.create({
  rows: { gap: 14 },
  row: { gap: 12 },
  words: { flex: 1 },
  text: { fontSize: 13, lineHeight: 20 },
});
