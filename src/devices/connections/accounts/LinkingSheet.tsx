/*
 * Frames its children as a bottom sheet with a scrim, a handle and a scrolling body. It keeps no
 * state: visible comes from the parent, and a request to close is merely passed on through
 * onClose.
 */
import type { ReactNode } from 'react';
import { type DimensionValue, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalBase } from '#/design/sheets/ModalBase';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { useXeltoTheme } from '#/design/theme/provider';

interface LinkingSheetProps {
  visible: boolean;
  onClose: () => void;
  /** What screen readers call a press beside the sheet. */
  closeLabel: string;
  /**
   * Limits the whole sheet, handle included; a percentage such as 78% is accepted as well as a
   * number.
   */
  maxHeight: DimensionValue;
  children: ReactNode;
}

/** What comes up before a Garmin account can be linked. */
export function LinkingSheet({
  visible,
  onClose,
  closeLabel,
  maxHeight,
  children,
}: LinkingSheetProps) {
  const theme = useXeltoTheme();
  // Added to the 20 of bottom padding, so an inset of 34 gives 54 and the last button can scroll
  // clear of the system's bar.
  const { bottom } = useSafeAreaInsets();
  return (
    <ModalBase
      visible={visible}
      presentation="bottom-sheet"
      animationType="slide"
      scrimColor="#0000008C"
      closeLabel={closeLabel}
      onRequestClose={onClose}
      style={{ maxWidth: 520, maxHeight }}
    >
      <DSGlassSurface style={[styles.sheet, { backgroundColor: theme.surface }]}>
        <View style={[styles.handle, { backgroundColor: theme.textDisabled }]} />
        <FormScrollView
          bounces={false}
          style={styles.body}
          contentContainerStyle={[styles.content, { paddingBottom: 20 + bottom }]}
        >
          {children}
        </FormScrollView>
      </DSGlassSurface>
    </ModalBase>
  );
}

/**
 * The body may shrink but not grow: a short sheet stays as low as its content, and one that
 * reaches maxHeight scrolls inside.
 */
const styles = StyleSheet.create({
  sheet: { flexShrink: 1, borderTopLeftRadius: 28, borderTopRightRadius: 28 },
  handle: { alignSelf: 'center', width: 42, height: 5, marginTop: 12, borderRadius: 3 },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { gap: 16, paddingHorizontal: 20, paddingTop: 16 },
});
