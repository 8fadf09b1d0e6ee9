/*
 * Draws a panel that slides up from the bottom edge, with a title row above a scrolling body. The
 * caller owns `visible`: the cross and the modal's own close request both just call `onClose`, and
 * the sheet stays until the caller passes `visible` as false.
 */
import { type ReactNode, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { contentColumn } from '../layout';
import { Row } from '../Row';
import { ModalBase } from '../sheets/ModalBase';
import { SheetCross } from '../sheets/SheetCross';
import { DSGlassSurface } from '../surfaces/DSGlassSurface';
import { FormScrollView } from '../surfaces/FormScrollView';
import { Copy } from './Copy';
import { useFeatureColors } from './useFeatureColors';

interface SheetProps {
  visible: boolean;
  onClose: () => void;
  title?: string;
  children?: ReactNode;
}

/** Only its own button and the system's way back close it. */
export function Sheet({ visible, onClose, title, children }: SheetProps) {
  const colors = useFeatureColors();
  // Read from the context itself, which is null when no provider stands above, so the inset falls
  // back to 0. It is added to the content's padding: an inset of 34 gives 20 + 34 = 54, which
  // keeps the last line clear of the system's bar.
  const bottomInset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  return (
    <ModalBase
      avoidKeyboard
      presentation="sheet"
      animationType="slide"
      scrimColor="#0008"
      visible={visible}
      closeLabel={null}
      onRequestClose={onClose}
      style={styles.frame}
    >
      <DSGlassSurface independent style={[styles.sheet, { backgroundColor: colors.bg }]}>
        <Row style={styles.header}>
          <View style={styles.title}>
            <Copy title>{title}</Copy>
          </View>
          <SheetCross size={26} color={colors.muted} onClose={onClose} style={styles.close} />
        </Row>
        <FormScrollView
          style={styles.body}
          contentContainerStyle={[styles.content, { paddingBottom: 20 + bottomInset }]}
        >
          {children}
        </FormScrollView>
      </DSGlassSurface>
    </ModalBase>
  );
}

/**
 * The body may shrink but not grow: short content leaves the sheet short, while long content
 * scrolls once the sheet reaches 88% of the height.
 */
const styles = StyleSheet.create({
  frame: { justifyContent: 'flex-end' },
  sheet: { maxHeight: '88%', borderTopLeftRadius: 24, borderTopRightRadius: 24 },
  header: { ...contentColumn, paddingHorizontal: 16, paddingTop: 12 },
  title: { flex: 1 },
  /** The cross stands where the lines below end, and its touch area reaches beyond. */
  close: { marginHorizontal: -11 },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { ...contentColumn, gap: 10, paddingHorizontal: 16, paddingTop: 8 },
});
