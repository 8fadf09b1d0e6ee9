/*
 * Lays out a full-screen modal in three bands: a header, a content area that takes the height left
 * over, and a footer. It holds no state of its own. `visible` opens and closes it, and `onBack`
 * only passes on the wish to leave, so the owner has to change `visible` before the screen goes
 * away.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  initialWindowMetrics,
  SafeAreaProvider,
  SafeAreaView,
} from 'react-native-safe-area-context';
import { Row } from '#/design/Row';
import { AppModal } from '#/design/sheets/AppModal';
import { DSGlassRoot } from '#/design/surfaces/DSGlassSurface';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { appLayoutDirection } from '#/locale/translate';
import { BackButton } from '#/shell/page/BackButton';

interface DeviceConnectionScreenProps {
  visible: boolean;
  title: string;
  backLabel: string;
  /**
   * Sets the order of the header row and the side of the title. The direction of the whole screen
   * comes from `appLayoutDirection`.
   */
  rtl: boolean;
  /** Asked for by the header's control and by the system's way back. */
  onBack: () => void;
  /** Stand at the end of the header. */
  headerActions?: ReactNode;
  /**
   * The band with its line and padding is drawn even when nothing is passed here.
   */
  footer?: ReactNode;
  children?: ReactNode;
}

/** A full screen over the app, with a way back and with its actions at the bottom. */
export function DeviceConnectionScreen({
  visible,
  title,
  backLabel,
  rtl,
  onBack,
  headerActions,
  footer,
  children,
}: DeviceConnectionScreenProps) {
  const theme = useXeltoTheme();
  const line = { borderColor: theme.hairline };
  // The modal's content gets its own safe-area provider and glass root. The initial metrics give
  // that provider its insets for the first render, before anything is measured.
  return (
    <AppModal visible={visible} animationType="slide" statusBarTranslucent onRequestClose={onBack}>
      <SafeAreaProvider initialMetrics={initialWindowMetrics}>
        <DSGlassRoot>
          <SafeAreaView
            testID="nearby-device-screen"
            style={[styles.screen, appLayoutDirection, { backgroundColor: theme.surface }]}
          >
            <View style={styles.page}>
              <Row rtl={rtl} style={[styles.header, line]}>
                <BackButton testID="nearby-back" label={backLabel} onPress={onBack} />
                <Heading
                  numberOfLines={2}
                  style={[styles.title, { textAlign: rtl ? 'right' : 'left' }]}
                >
                  {title}
                </Heading>
                {headerActions}
              </Row>
              <View style={styles.content}>{children}</View>
              <View testID="nearby-screen-actions" style={[styles.footer, line]}>
                {footer}
              </View>
            </View>
          </SafeAreaView>
        </DSGlassRoot>
      </SafeAreaProvider>
    </AppModal>
  );
}

const hairline = StyleSheet.hairlineWidth;

/**
 * On wide screens the page stops at 680 and is centred: a width of 1000 leaves 160 on either side.
 * The content may shrink to nothing, so a long scroll view inside it can't push the footer off the
 * page.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center' },
  page: { flex: 1, width: '100%', maxWidth: 680 },
  header: { minHeight: 72, paddingHorizontal: 12, gap: 12, borderBottomWidth: hairline },
  title: { flex: 1, fontSize: 20, lineHeight: 30 },
  content: { flex: 1, minHeight: 0 },
  footer: { gap: 10, paddingHorizontal: 20, paddingVertical: 14, borderTopWidth: hairline },
});
