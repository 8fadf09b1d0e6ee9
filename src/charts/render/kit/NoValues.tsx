import { StyleSheet } from 'react-native';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';

/** Says so in place of a drawing. */
export function NoValues({ children }: { children: string }) {
  const { textMuted } = useXeltoTheme();
  return <ChartText style={[styles.text, { color: textMuted }]}>{children}</ChartText>;
}

const styles = StyleSheet.create({ text: { padding: 24, fontSize: 13, textAlign: 'center' } });
