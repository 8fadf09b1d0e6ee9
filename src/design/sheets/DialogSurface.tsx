import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Row } from '../Row';
import { Heading } from '../text/Heading';
import { useXeltoTheme } from '../theme/provider';

interface DialogSurfaceProps {
  title: string;
  /** Stand at the end of the last row. */
  buttons?: ReactNode;
  children?: ReactNode;
}

/** What a dialog in the middle of the screen is drawn on. */
export function DialogSurface({ title, buttons, children }: DialogSurfaceProps) {
  const theme = useXeltoTheme();
  return (
    <View style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <Heading style={styles.title}>{title}</Heading>
      {children}
      {buttons && <Row style={styles.buttons}>{buttons}</Row>}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    alignSelf: 'stretch',
    minWidth: 280,
    gap: 12,
    marginHorizontal: 16,
    padding: 20,
    borderRadius: 24,
  },
  title: { fontSize: 18 },
  buttons: { justifyContent: 'flex-end', gap: 12, marginTop: 8 },
});
