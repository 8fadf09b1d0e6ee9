/*
 * Draws one toast: an icon, up to two texts and a cross. The tone picks the icon, its colour and
 * whether the card is announced as an alert. It keeps no state of its own; a press on the texts
 * and one on the cross go to the two callbacks of its owner.
 */
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { shadow } from '#/design/theme/shadow';
import { t } from '#/locale/translate';
import type { ToastMessage } from './toastSurface';

/**
 * The colours are names of theme entries, looked up at render so that they follow the theme. `as
 * const` keeps them exact enough to index it.
 */
const tones = {
  success: { icon: 'ion/checkmark-circle-outline', color: 'successText' },
  error: { icon: 'ion/alert-circle-outline', color: 'errorText' },
  info: { icon: 'ion/information-circle-outline', color: 'accentText' },
} as const;

interface AppToastCardProps {
  tone: ToastMessage['type'];
  /**
   * A text that is missing or empty draws nothing, not even a blank line.
   */
  text1?: string;
  text2?: string;
  onPress?: () => void;
  hide: () => void;
}

export function AppToastCard({ tone, text1, text2, onPress, hide }: AppToastCardProps) {
  const theme = useXeltoTheme();
  // The card leaves 24 of the window's width free and stops at 440: a window of 390 gives 366, one
  // of 800 gives 440.
  const { width } = useWindowDimensions();
  const { icon, color } = tones[tone];
  // An error takes the alert role. On the web its texts then aren't live as well, while on a phone
  // they are; other tones are live everywhere.
  const urgent = tone === 'error';
  // In browsers an alert is live by itself, with all that is in it.
  const live = !urgent || Platform.OS !== 'web';

  return (
    <Row
      accessibilityRole={urgent ? 'alert' : undefined}
      style={[
        styles.card,
        {
          width: Math.min(width - 24, 440),
          backgroundColor: theme.surfaceRaised,
          borderColor: theme.hairline,
        },
        shadow({ color: theme.depthShadow, x: 0, y: 6, opacity: 0.16, radius: 20, elevation: 5 }),
      ]}
    >
      <View style={[styles.well, { backgroundColor: theme.surfaceSunken }]}>
        <Icon name={icon} size={26} color={theme[color]} />
      </View>
      {/* The cross beside it is the same to the keyboard. */}
      <PressTarget accessibilityRole="none" tabIndex={-1} onPress={onPress} style={styles.texts}>
        {text1 ? (
          <DataText live={live} numberOfLines={4} style={[styles.title, { color: theme.text }]}>
            {text1}
          </DataText>
        ) : null}
        {text2 ? (
          <DataText
            live={live}
            numberOfLines={4}
            style={[styles.detail, { color: theme.textMuted }]}
          >
            {text2}
          </DataText>
        ) : null}
      </PressTarget>
      <PressTarget
        accessibilityLabel={t('dailyCheckin.close')}
        hitSlop={4}
        onPress={hide}
        style={styles.close}
      >
        <Icon name="ion/close" size={20} color={theme.textMuted} />
      </PressTarget>
    </Row>
  );
}

/**
 * `texts` takes the width left between the icon and the cross, so long words wrap instead of
 * pushing the cross out. The cross is at least 36 by 44, and its `hitSlop` of 4 on each side makes
 * that 44 by 52 to the finger.
 */
const styles = StyleSheet.create({
  card: {
    gap: 10,
    padding: 12,
    borderRadius: 18,
    borderWidth: StyleSheet.hairlineWidth,
  },
  well: { width: 38, height: 38, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, alignItems: 'stretch' },
  title: { fontFamily: 'IRANSansX-Bold', fontSize: 14, lineHeight: 23 },
  detail: { fontFamily: 'IRANSansX-Medium', fontSize: 12, lineHeight: 21 },
  close: { minWidth: 36, minHeight: 44 },
});
