/*
 * Draws an error message with a retry button beside it; the wording and what a retry does both
 * come from the caller, and no state is kept here.
 */
import { StyleSheet } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';

/** Says above what is shown that newer records couldn't be had. */
export function LoadFailure({ text, onRetry }: { text: string; onRetry: () => void }) {
  const theme = useXeltoTheme();
  return (
    <Row style={styles.row}>
      <ChartText
        accessibilityRole="alert"
        aria-live="polite"
        style={[styles.text, { color: theme.errorText }]}
      >
        {text}
      </ChartText>
      <DSButton size="sm" variant="secondary" label={t('common.retry')} onPress={onRetry} />
    </Row>
  );
}

/**
 * With flex: 1 the message takes the width that the button leaves and wraps there, so a long text
 * doesn't push the button out of the row.
 */
const styles = StyleSheet.create({
  row: { alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  text: { flex: 1, fontFamily: xeltoFonts.bold, fontSize: 13, lineHeight: 22, textAlign: 'center' },
});
