import { type ReactNode, useContext } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { DSButton } from '#/design/controls/DSButton';
import { ModalBase } from '#/design/sheets/ModalBase';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

interface DialogCardProps {
  title: string;
  onClose: () => void;
  onConfirm: () => void;
  confirmDisabled?: boolean;
  /** Comes up as a sheet and scrolls in it. */
  scrollable?: boolean;
  children?: ReactNode;
}

/** What the editors of a step open in: nothing counts before it is saved. */
export function DialogCard({
  title,
  onClose,
  onConfirm,
  confirmDisabled = false,
  scrollable = false,
  children,
}: DialogCardProps) {
  const theme = useXeltoTheme();
  const window = useWindowDimensions();
  const inset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  const size = scrollable
    ? { height: Math.min(540, window.height * 0.76), paddingBottom: 20 + inset }
    : { width: Math.min(480, window.width - 32), borderRadius: 20 };
  return (
    <ModalBase
      visible
      avoidKeyboard={scrollable}
      presentation={scrollable ? 'bottom-sheet' : 'dialog'}
      onRequestClose={onClose}
    >
      <View style={[styles.card, size, { backgroundColor: theme.surfaceRaised }]}>
        <Heading style={styles.title}>{title}</Heading>
        {scrollable ? (
          <FormScrollView nestedScrollEnabled keyboardDismissMode="on-drag" style={styles.body}>
            {children}
          </FormScrollView>
        ) : (
          children
        )}
        <View style={styles.buttons}>
          <DSButton
            variant="ghost"
            shape="rectangular"
            label={t('native.n8d4525dba8b6')}
            onPress={onClose}
            style={styles.button}
          />
          <DSButton
            shape="rectangular"
            label={t('native.n8cfe257aece4')}
            disabled={confirmDisabled}
            onPress={onConfirm}
            style={styles.button}
          />
        </View>
      </View>
    </ModalBase>
  );
}

const styles = StyleSheet.create({
  card: { gap: 16, padding: 20 },
  title: { fontSize: 16, lineHeight: 25 },
  body: { flex: 1 },
  /** In this order in every language. */
  buttons: { flexDirection: 'row', gap: 12 },
  button: { flex: 1 },
});
