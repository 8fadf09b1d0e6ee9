import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { Modal, type ModalProps, StyleSheet, View } from 'react-native';
import { useHeld } from '#/backend/store/held';
import { appLayoutDirection } from '#/locale/translate';
import { BlurScope } from '#/platform/Blur';
import { escapeKey, modalKeys, useFocusReturn, useModalView } from '#/platform/modalFocus';
import { isSystemViewOpen } from '#/platform/systemViews';
import { ReplayMask } from '../surfaces/replayMask';
import { FloatingBarSpace } from '../surfaces/SafeArea';
import { createInputPlace, InputPlaceContext, useUnsaved } from '../text/unsavedInput';
import { ModalPlace, ScreenInFront, useModalTurn } from './modalTurns';
import { useNoneMayStand, useOpenModal } from './openModals';

let open = 0;

/** Prompts that come up by themselves wait while this is true. */
export const isAppModalOpen = (): boolean => open > 0 || isSystemViewOpen();

/** Drawn once more in front of each open modal, which covers the app behind it: its messages. */
export const ModalFront = createContext<ReactNode>(null);

export interface AppModalProps extends ModalProps {
  /** It slides away by itself, and nothing in it waits to be saved any more. */
  leaving?: boolean;
}

/**
 * Everything that opens on top of a screen stands in one of these. Screen readers call it by the
 * heading in it; one without a heading takes an `accessibilityLabel`.
 *
 * Where one closes and another opens at once, the second waits on iPhones until the first has left.
 * What is to stand on top of an open modal belongs into it. Pickers and the like wait as well, and are
 * waited for.
 *
 * The system's way back asks first where something typed would go. Whatever else closes the modal
 * without a word of its own does so through `useLeavePlace`.
 */
export function AppModal({ children, leaving = false, ...modal }: AppModalProps) {
  const noneMayStand = useNoneMayStand();
  const wanted = modal.visible !== false && !noneMayStand;
  const { shown, came, left, onTop } = useModalTurn(wanted, leaving);
  useEffect(() => {
    if (!wanted) return undefined;
    open += 1;
    return () => {
      open -= 1;
    };
  }, [wanted]);
  const [place] = useState(createInputPlace);
  const unsaved = useHeld(place.unsaved);
  // It is lost with the screen below as well.
  useUnsaved(wanted && !leaving && unsaved);
  const { onRequestClose } = modal;
  const close = () => onRequestClose && place.leave(() => onRequestClose({} as never));
  useOpenModal(shown, onTop, () => {
    if (!leaving) close();
  });
  const front = useContext(ModalFront);
  const view = useModalView(shown);
  const giveFocusBack = useFocusReturn(shown);
  const onShow: ModalProps['onShow'] = (event) => {
    came();
    modal.onShow?.(event);
  };
  const onDismiss = () => {
    left();
    giveFocusBack();
    modal.onDismiss?.();
  };
  return (
    <Modal {...modal} visible={shown} onShow={onShow} onRequestClose={close} onDismiss={onDismiss}>
      <ReplayMask ofWindow style={styles.fill}>
        <View
          {...modalKeys}
          {...escapeKey(close)}
          ref={view}
          tabIndex={-1}
          onAccessibilityEscape={close}
          style={[styles.root, appLayoutDirection, (leaving || !wanted) && styles.deaf]}
        >
          <ModalPlace value={onTop}>
            <ScreenInFront value>
              {/* The tab bar lies beneath, whoever opened this. */}
              <FloatingBarSpace value={0}>
                {/* And so does the screen's background. */}
                <BlurScope behind={null}>
                  <InputPlaceContext value={place}>{children}</InputPlaceContext>
                </BlurScope>
              </FloatingBarSpace>
              {wanted && front}
            </ScreenInFront>
          </ModalPlace>
        </View>
      </ReplayMask>
    </Modal>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  root: { flex: 1, outlineStyle: 'solid', outlineWidth: 0 },
  /** What was pressed has closed it: a second press isn't meant for what stands there. */
  deaf: { pointerEvents: 'none' },
});
