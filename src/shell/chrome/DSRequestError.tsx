/*
 * Explains a failed load on a centred card and can offer one button. The error is first reduced to
 * a kind, and that kind picks the icon, the title and the body, so the raw error is never shown.
 * What the button does is up to the caller.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { uiErrorKind } from './uiErrorKind';

interface DSRequestErrorProps {
  error: unknown;
  /**
   * Without it the card has no button. It is called in both cases of back, which changes the label
   * only, so a caller that sets back must pass a function that really leads there.
   */
  tryAgain?: () => void;
  /** The button leads back to the sign-in instead. */
  back?: boolean;
}

/** Stands in place of content that could not be loaded. */
export function DSRequestError({ error, tryAgain, back = false }: DSRequestErrorProps) {
  const theme = useXeltoTheme();
  // The kind becomes part of the text keys: 'connection' reads uiStates.connectionTitle and
  // uiStates.connectionBody. Each kind that uiErrorKind can return needs both texts.
  const kind = uiErrorKind(error);
  // With taps set to "handled", a press on the button works at once while the keyboard is up,
  // where the default would spend the first tap on closing the keyboard.
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.scroll}
      contentContainerStyle={styles.page}
    >
      <DSGlassSurface tone="smoke" style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
        <View style={[styles.well, { backgroundColor: theme.surfaceSunken }]}>
          <Icon
            name={kind === 'connection' ? 'mci/wifi-off' : 'mci/alert-circle-outline'}
            size={28}
            color={theme.errorText}
          />
        </View>
        <Heading style={styles.title}>{t(`uiStates.${kind}Title`)}</Heading>
        <DataText
          accessibilityRole="alert"
          style={[styles.body, { color: theme.textMuted, fontFamily: theme.fontRegular }]}
        >
          {t(`uiStates.${kind}Body`)}
        </DataText>
        {tryAgain && (
          <DSButton
            variant="secondary"
            label={t(back ? 'native.n5a86e8979827' : 'native.n8ea79cd585d1')}
            onPress={tryAgain}
            style={styles.button}
          />
        )}
      </DSGlassSurface>
    </ScrollView>
  );
}

/**
 * flexGrow lets the page fill the scroll view, which centres a short card, while a card taller
 * than the view can still grow and scroll. Without it the card would stick to the top.
 */
const styles = StyleSheet.create({
  scroll: { flex: 1, minHeight: 240, alignSelf: 'stretch' },
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: 20 },
  card: {
    width: '100%',
    maxWidth: 400,
    borderRadius: 24,
    padding: 24,
    alignItems: 'center',
    gap: 16,
  },
  well: { width: 56, height: 56, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 20, lineHeight: 30, textAlign: 'center' },
  body: { width: '100%', fontSize: 14, lineHeight: 24, textAlign: 'center' },
  button: { width: '100%', marginTop: 4 },
});
