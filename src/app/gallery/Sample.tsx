import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';

interface SampleProps {
  title: string;
  /** Side by side, wrapping, in place of one below the other. */
  row?: boolean;
  children?: ReactNode;
}

/** One component of the gallery in its states, under its name. */
export function Sample({ title, row = false, children }: SampleProps) {
  const theme = useXeltoTheme();
  return (
    <View style={styles.sample}>
      <DataText style={[styles.title, { color: theme.textSubtle }]}>{title}</DataText>
      <View style={row ? styles.row : styles.column}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  sample: { gap: 8 },
  title: { fontSize: 11, textAlign: 'left' },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  column: { gap: 12 },
});
