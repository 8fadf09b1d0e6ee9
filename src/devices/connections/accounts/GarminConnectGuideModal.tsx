/*
 * Shows a sheet of instructions to read before Garmin's page opens: a title, a warning, three
 * steps and the buttons. It keeps no state and starts no linking itself; the parent decides on
 * visible and acts on onContinue or onClose. LinkingSheet supplies the frame, the scrolling and
 * the closing from outside.
 */
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { LinkingSheet } from './LinkingSheet';

/** As Garmin's page calls it in every language. */
const HISTORY = 'Historical Data';

/**
 * Looked up by theme.name, so a further theme needs an entry here. The dark background is the text
 * colour with an alpha of hex 18, which is 24 of 255 or about 9 percent, so the sheet shows
 * through.
 */
const warning = {
  light: { backgroundColor: '#FFF4DF', color: '#9A5B00' },
  dark: { backgroundColor: '#F5B74018', color: '#F5B740' },
};

interface GarminConnectGuideModalProps {
  visible: boolean;
  /**
   * Without the later button the other one fills the row, and closing is left to the sheet itself.
   */
  showLater?: boolean;
  /**
   * Serves both the later button and the closing of the sheet, so the two can't be told apart.
   */
  onClose: () => void;
  onContinue: () => void;
}

/** Explains what is to be done on Garmin's page before it opens. */
export function GarminConnectGuideModal({
  visible,
  showLater = true,
  onClose,
  onContinue,
}: GarminConnectGuideModalProps) {
  const theme = useXeltoTheme();
  const { color, backgroundColor } = warning[theme.name];
  const text = [styles.text, { color: theme.text }];
  const bold = { fontFamily: theme.fontBold };
  // The spaces are added here because the bold words stand between two separately translated
  // halves and would otherwise touch them.
  const [before, after] = [`${t('native.n8b0779ff182d')} `, ` ${t('native.n437e1486b162')}`];
  return (
    <LinkingSheet
      visible={visible}
      onClose={onClose}
      closeLabel={t('native.nced9774aa654')}
      maxHeight="78%"
    >
      <View style={styles.titles}>
        <Heading style={styles.title}>{t('native.nfc58fad9f626')}</Heading>
        <DataText style={[styles.text, { color: theme.textMuted }]}>
          {t('native.n9d9335b58789')}
        </DataText>
      </View>
      <Row style={[styles.warning, { backgroundColor }]}>
        <Icon name="ion/alert-outline" size={22} color={color} />
        <DataText style={[styles.text, styles.wide, bold, { color }]}>
          {t('native.n4b6700249e3d')}
        </DataText>
      </Row>
      <View style={styles.steps}>
        <DataText style={text}>{t('native.n09dea2640bcb')}</DataText>
        <DataText style={text}>{t('native.n93c5c60480a0')}</DataText>
        <DataText style={text}>
          {before}
          <DataText style={[bold, { color: theme.accentText }]}>{HISTORY}</DataText>
          {after}
        </DataText>
      </View>
      <DataText kind="mediumLoose" tone="subtle">
        {t('native.n8389e5fe015a')}
      </DataText>
      <Row style={styles.buttons}>
        {showLater && (
          <DSButton
            variant="neutral"
            label={t('native.nbae3fdab589d')}
            onPress={onClose}
            style={styles.later}
          />
        )}
        <DSButton label={t('native.nf9505f6e1b51')} onPress={onContinue} style={styles.go} />
      </Row>
    </LinkingSheet>
  );
}

/**
 * The two buttons share the width left by the gap at 1 to 1.4: of 320, 308 remain, about 128 for
 * later and 180 for go. The wide style makes the warning wrap beside its icon.
 */
const styles = StyleSheet.create({
  titles: { gap: 6 },
  title: { fontSize: 20, lineHeight: 32 },
  text: { fontSize: 14, lineHeight: 25 },
  wide: { flex: 1 },
  warning: {
    gap: 10,
    padding: 14,
    borderWidth: 1,
    borderRadius: 16,
    borderColor: '#F0B45A',
  },
  steps: { gap: 10 },
  buttons: { gap: 12 },
  later: { flex: 1 },
  go: { flex: 1.4 },
});
