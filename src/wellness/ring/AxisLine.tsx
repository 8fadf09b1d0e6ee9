import { StyleSheet, View } from 'react-native';
import { PMC_PLOT_INSET } from '#/charts/render/line/PmcLineChart';
import { DataText } from '#/design/text/DataText';

interface AxisLineProps {
  labels: readonly string[];
  /** The chart has its values beside it, which the labels leave free. */
  besideValues?: boolean;
}

/** Below a chart, which runs from left to right in every language. */
export function AxisLine({ labels, besideValues = false }: AxisLineProps) {
  return (
    <View style={[styles.axis, besideValues && styles.besideValues]}>
      {labels.map((label, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same day may stand at both ends
        <DataText key={at} kind="small" tone="muted">
          {label}
        </DataText>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  axis: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 8 },
  besideValues: { paddingLeft: PMC_PLOT_INSET.left, paddingRight: PMC_PLOT_INSET.right },
});
