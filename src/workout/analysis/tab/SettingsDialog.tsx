import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { CentredPanel } from '#/design/sheets/CentredPanel';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { Heading } from '#/design/text/Heading';

interface SettingsDialogProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  children: ReactNode;
}

/** Settings in the middle of the screen, where a press beside them is enough to go on. */
export const SettingsDialog = ({ visible, onClose, title, children }: SettingsDialogProps) => (
  <CentredPanel visible={visible} onRequestClose={onClose} style={styles.panel}>
    <FormScrollView contentContainerStyle={styles.body}>
      <Heading style={styles.title}>{title}</Heading>
      {children}
    </FormScrollView>
  </CentredPanel>
);

const styles = StyleSheet.create({
  panel: { maxHeight: '85%' },
  body: { gap: 14, padding: 18 },
  title: { fontSize: 16, lineHeight: 26 },
});
