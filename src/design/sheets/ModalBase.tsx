import { type ReactNode, useEffect, useRef } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { PressTarget } from '../motion/PressTarget';
import { DSGlassRoot } from '../surfaces/DSGlassSurface';
import { KeyboardRoom } from '../surfaces/keyboardRoom';
import { useLeavePlace } from '../text/unsavedInput';
import { useXeltoTheme } from '../theme/provider';
import { uiRoles } from '../theme/uiRoles';
import { AppModal, type AppModalProps } from './AppModal';

export interface ModalBaseProps extends Pick<AppModalProps, 'animationType' | 'leaving'> {
  visible: boolean;
  /** Asked for by a press beside the content and by the system's way back. */
  onRequestClose?: () => void;
  /** "sheet" leaves the whole frame to the content, which covers the scrim. */
  presentation?: 'dialog' | 'bottom-sheet' | 'sheet';
  /** Makes room for the keyboard on Android too. */
  avoidKeyboard?: boolean;
  scrimColor?: string;
  /** What screen readers call a press beside the content; null where that has a button to close it. */
  closeLabel?: string | null;
  /** The modal's name, where it has no heading. */
  accessibilityLabel?: string;
  /** Of the box around the content. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A second press so soon was meant for what opened the modal. */
const DOUBLE_PRESS_MS = 350;

/** A dimmed screen with something on top of it. */
export function ModalBase({
  visible,
  onRequestClose,
  presentation = 'dialog',
  animationType,
  leaving,
  avoidKeyboard = false,
  scrimColor,
  closeLabel = t('coachRoster.close'),
  accessibilityLabel,
  style,
  children,
}: ModalBaseProps) {
  const theme = useXeltoTheme();
  const openedAt = useRef(0);
  useEffect(() => {
    if (visible) openedAt.current = performance.now();
  }, [visible]);
  return (
    <AppModal
      transparent
      visible={visible}
      animationType={animationType}
      leaving={leaving}
      accessibilityLabel={accessibilityLabel}
      onRequestClose={() => onRequestClose?.()}
    >
      <KeyboardRoom
        active={avoidKeyboard || Platform.OS === 'ios'}
        style={[styles.frame, presentation !== 'dialog' && styles.atBottom]}
      >
        <Scrim
          label={closeLabel}
          color={scrimColor ?? uiRoles(theme).modalScrim}
          onPress={() => {
            if (performance.now() - openedAt.current > DOUBLE_PRESS_MS) onRequestClose?.();
          }}
        />
        {/* In browsers the modal around it says so. */}
        <View aria-modal={Platform.OS !== 'web' || undefined} style={[styles[presentation], style]}>
          <DSGlassRoot>{children}</DSGlassRoot>
        </View>
      </KeyboardRoom>
    </AppModal>
  );
}

interface ScrimProps {
  label: string | null;
  color: string;
  onPress: () => void;
}

/** What is beside the content. */
function Scrim({ label, color, onPress }: ScrimProps) {
  const leave = useLeavePlace();
  return (
    <PressTarget
      accessibilityLabel={label ?? undefined}
      aria-hidden={label === null}
      tabIndex={-1}
      onPress={() => leave(onPress)}
      style={[StyleSheet.absoluteFill, styles.scrim, { backgroundColor: color }]}
    />
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  atBottom: { justifyContent: 'flex-end' },
  scrim: { borderRadius: 0, outlineStyle: 'solid', outlineWidth: 0 },
  dialog: { maxWidth: '100%', maxHeight: '94%' },
  'bottom-sheet': {
    width: '100%',
    maxWidth: 560,
    maxHeight: '85%',
    borderTopLeftRadius: 28,
    borderTopRightRadius: 28,
    overflow: 'hidden',
  },
  sheet: { flex: 1, alignSelf: 'stretch' },
});
