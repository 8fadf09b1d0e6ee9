import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

/** Says in place of a part of the screen, or above what it still shows, what couldn't be loaded. */
export function LoadFailure({ children, onRetry }: { children: string; onRetry: () => void }) {
  const { errorText, fontBold } = useXeltoTheme();
  return (
    <View style={styles.failure}>
      <DataText
        accessibilityRole="alert"
        style={[styles.text, { color: errorText, fontFamily: fontBold }]}
      >
        {children}
      </DataText>
      <DSButton size="sm" variant="neutral" label={t('common.retry')} onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({
  failure: { alignItems: 'center', gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  text: { fontSize: 12, lineHeight: 20, textAlign: 'center' },
});
