/*
 * Lays out the sheet of the library: a header, a fixed area, a scrolling body and a footer with
 * the problem and the main button. It holds no state and leaves what to show to its caller.
 * Changing view replaces the scrolling part, while the header and footer stay mounted.
 */
import { type ReactNode, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { Copy } from '#/design/feature/Copy';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { contentColumn } from '#/design/layout';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { ChartText } from '#/design/text/ChartText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { localeValue, t } from '#/locale/translate';

interface LibraryPanelProps {
  /**
   * Handed on to the modal, which stays rendered while closed and can therefore animate both ways.
   */
  visible: boolean;
  /** Nothing closes it for the moment. */
  locked: boolean;
  /**
   * Also called when the system asks to close, for instance with Android's back button. The locked
   * flag disables just the close button, so this function itself must do nothing while closing is
   * not allowed.
   */
  close: () => void;
  /** What it shows: each view begins at its top. */
  view: string;
  title: string;
  subtitle: string;
  /**
   * Without it there is no back button, and the titles take up its room.
   */
  onBack?: () => void;
  /** Stands still above what scrolls. */
  top: ReactNode;
  /**
   * Stands in the footer next to the button that caused it, so it is in view however far the body
   * is scrolled. Its alert role lets screen readers announce it.
   */
  problem?: string;
  action: ReactNode;
  children: ReactNode;
}

/** A sheet almost as high as the screen, with what stands still around what scrolls. */
export function LibraryPanel({
  visible,
  locked,
  close,
  view,
  title,
  subtitle,
  onBack,
  top,
  problem,
  action,
  children,
}: LibraryPanelProps) {
  // The panel's background comes from the feature colours, whereas the colour of the problem comes
  // from the theme.
  const { bg } = useFeatureColors();
  const { errorText } = useXeltoTheme();
  // Reads the context directly because it is null without a provider, in which case the inset is
  // 0; the library's own hook would throw. The inset is added to the footer's padding, so an inset
  // of 34 gives 12 + 34 = 46.
  const bottomInset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  // The key on the scroll view is what starts a view at its top: a new value mounts a new scroll
  // view, whose offset is 0. The children are mounted anew with it, so state they hold does not
  // outlast a change of view.
  return (
    <ModalBase
      avoidKeyboard
      presentation="sheet"
      animationType="slide"
      visible={visible}
      onRequestClose={close}
      style={styles.frame}
    >
      <DSGlassSurface independent style={[styles.panel, { backgroundColor: bg }]}>
        <Row ref={wayOut} style={styles.header}>
          {onBack && (
            <HeaderButton
              icon={localeValue('ion/arrow-forward', 'ion/arrow-back')}
              label={t('charts.library.all')}
              onPress={onBack}
            />
          )}
          <View style={styles.titles}>
            <Copy title>{title}</Copy>
            <Copy muted>{subtitle}</Copy>
          </View>
          <HeaderButton
            icon="ion/close"
            label={t('charts.library.close')}
            disabled={locked}
            onPress={close}
          />
        </Row>
        <View style={styles.top}>{top}</View>
        <FormScrollView key={view} style={styles.body} contentContainerStyle={styles.content}>
          {children}
        </FormScrollView>
        <View style={[styles.footer, { paddingBottom: 12 + bottomInset }]}>
          {problem && (
            <ChartText accessibilityRole="alert" style={[styles.problem, { color: errorText }]}>
              {problem}
            </ChartText>
          )}
          {action}
        </View>
      </DSGlassSurface>
    </ModalBase>
  );
}

interface HeaderButtonProps {
  icon: IconName;
  /**
   * The button shows an icon alone, so this is the one text that screen readers have for it.
   */
  label: string;
  disabled?: boolean;
  onPress: () => void;
}

function HeaderButton({ icon, label, disabled, onPress }: HeaderButtonProps) {
  const { text } = useXeltoTheme();
  return (
    <DSIconButton
      variant="ghost"
      accessibilityLabel={label}
      disabled={disabled}
      icon={<Icon name={icon} size={22} color={text} />}
      onPress={onPress}
    />
  );
}

/**
 * The panel has a fixed share of the height and the body takes what the header, top and footer
 * leave, so a short list does not shrink the sheet and a long one scrolls inside it. The frame
 * pushes the panel to the bottom edge. Header, top, content and footer share contentColumn, which
 * keeps them aligned with each other.
 */
const styles = StyleSheet.create({
  frame: { justifyContent: 'flex-end' },
  panel: { height: '92%', borderTopLeftRadius: 22, borderTopRightRadius: 22 },
  header: { ...contentColumn, gap: 8, paddingHorizontal: 12, paddingTop: 12 },
  titles: { flex: 1 },
  top: { ...contentColumn, gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  body: { flex: 1 },
  content: { ...contentColumn, gap: 16, paddingHorizontal: 16, paddingBottom: 16 },
  footer: { ...contentColumn, gap: 8, paddingHorizontal: 16, paddingTop: 12 },
  problem: { fontSize: 12, lineHeight: 20, textAlign: 'center' },
});
