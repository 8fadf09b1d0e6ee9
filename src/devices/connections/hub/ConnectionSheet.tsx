/*
 * Frames the details of one connection as a bottom sheet with a handle, a title, a cross and a
 * scrolling body. It holds no state: the parent decides by `visible` whether it shows, and both
 * the cross and the modal's own close request only call `onClose`. The title is also the key of
 * the scroll view, so another title mounts a new one that starts at the top, and state inside the
 * children starts afresh with it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { SheetCross } from '#/design/sheets/SheetCross';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DSFrostedSurface } from '#/design/surfaces/frosted';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

interface ConnectionSheetProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  children: ReactNode;
}

/** Everything about one connection. */
export function ConnectionSheet({ visible, onClose, title, children }: ConnectionSheetProps) {
  const theme = useXeltoTheme();
  // The larger of the inset and 16 pads the bottom: an inset of 34 gives 34, and an inset of 0
  // still leaves 16.
  const { bottom } = useSafeAreaInsets();
  return (
    <ModalBase
      visible={visible}
      presentation="bottom-sheet"
      animationType="slide"
      closeLabel={null}
      onRequestClose={onClose}
      style={styles.place}
    >
      <DSFrostedSurface
        style={[
          styles.sheet,
          { backgroundColor: theme.surface, paddingBottom: Math.max(bottom, 16) },
        ]}
      >
        <View style={[styles.handle, { backgroundColor: theme.textDisabled }]} />
        <Row style={styles.header}>
          <Heading style={styles.title}>{title}</Heading>
          <SheetCross label={t('connections.close')} onClose={onClose} style={styles.close} />
        </Row>
        <FormScrollView key={title} style={styles.body} contentContainerStyle={styles.content}>
          {children}
        </FormScrollView>
      </DSFrostedSurface>
    </ModalBase>
  );
}

/**
 * The sheet takes the height of its content up to 92%. Past that the body shrinks and scrolls,
 * while handle and header keep their place; with flexGrow 0 a short body doesn't stretch the
 * sheet.
 */
const styles = StyleSheet.create({
  place: { maxHeight: '92%' },
  sheet: {
    flexShrink: 1,
    borderRadius: 0,
    borderTopLeftRadius: 28,
    borderTopRightRadius: 28,
    borderWidth: 0,
  },
  handle: { alignSelf: 'center', width: 42, height: 5, marginTop: 12, borderRadius: 3 },
  header: { gap: 12, paddingHorizontal: 20, paddingTop: 8 },
  title: { flex: 1, fontSize: 19, lineHeight: 30 },
  close: { width: 44, height: 44 },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { gap: 14, paddingHorizontal: 20, paddingVertical: 12 },
});
