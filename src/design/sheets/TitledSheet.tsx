/*
 * Shows a heading and the caller's children in a bottom sheet made by ModalBase. Visibility stays
 * with the caller: onClose only passes on the wish to close, and visible has to turn false for the
 * sheet to go.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Heading } from '../text/Heading';
import { useXeltoTheme } from '../theme/provider';
import { ModalBase } from './ModalBase';

interface TitledSheetProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  children: ReactNode;
}

/** A plain sheet for a list and the buttons below it. A press beside it closes it. */
export function TitledSheet({ visible, onClose, title, children }: TitledSheetProps) {
  const theme = useXeltoTheme();
  // Added to the usual padding of 20, so that the last button stays clear of the system's bar at
  // the screen's edge: an inset of 34 gives 54.
  const { bottom } = useSafeAreaInsets();
  return (
    <ModalBase
      visible={visible}
      presentation="bottom-sheet"
      animationType="slide"
      onRequestClose={onClose}
    >
      <View style={[styles.sheet, { backgroundColor: theme.surface, paddingBottom: 20 + bottom }]}>
        <Heading style={styles.title}>{title}</Heading>
        {children}
      </View>
    </ModalBase>
  );
}

const styles = StyleSheet.create({
  sheet: { flexShrink: 1, gap: 16, padding: 20 },
  title: { fontSize: 18, lineHeight: 28 },
});
