import { useEffect } from 'react';
import { Modal, type ModalProps, StyleSheet, View } from 'react-native';
import { appLayoutDirection } from '#/locale/translate';
import { modalKeys, namedByHeading, useFocusReturn } from '#/platform/modalFocus';

let open = 0;

/** Prompts that come up by themselves wait while this is true. */
export const isAppModalOpen = (): boolean => open > 0;

/**
 * Everything that opens on top of a screen stands in one of these. Screen readers call it by the
 * heading in it; one without a heading takes an `accessibilityLabel`.
 */
export function AppModal({ children, ...modal }: ModalProps) {
  const shown = modal.visible !== false;
  useEffect(() => {
    if (!shown) return undefined;
    open += 1;
    return () => {
      open -= 1;
    };
  }, [shown]);
  const giveFocusBack = useFocusReturn(shown);
  const onDismiss = () => {
    giveFocusBack();
    modal.onDismiss?.();
  };
  return (
    <Modal {...modal} onDismiss={onDismiss}>
      <View
        {...modalKeys}
        ref={namedByHeading}
        tabIndex={-1}
        onAccessibilityEscape={() => modal.onRequestClose?.({} as never)}
        style={[styles.root, appLayoutDirection]}
      >
        {children}
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({ root: { flex: 1, outlineStyle: 'solid', outlineWidth: 0 } });
