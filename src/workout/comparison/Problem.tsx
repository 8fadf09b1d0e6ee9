import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

/** Says in place of a part of the screen what couldn't be loaded. */
export function Problem({ children, onRetry }: { children: string; onRetry: () => void }) {
  const { errorText } = useXeltoTheme();
  return (
    <View style={styles.problem}>
      <DataText accessibilityRole="alert" style={[styles.text, { color: errorText }]}>
        {children}
      </DataText>
      <DSButton size="sm" variant="neutral" label={t('common.retry')} onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({
  problem: { alignItems: 'center', gap: 8 },
  text: { fontSize: 12, lineHeight: 20, textAlign: 'center' },
});
