import { StyleSheet, View } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';

/** Below a chart, which runs from left to right in every language. */
export function AxisLine({ labels }: { labels: readonly string[] }) {
  const theme = useXeltoTheme();
  return (
    <View style={styles.axis}>
      {labels.map((label, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same day may stand at both ends
        <DataText key={at} style={[styles.label, { color: theme.textMuted }]}>
          {label}
        </DataText>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  axis: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 8 },
  label: { fontSize: 12, lineHeight: 19 },
});
