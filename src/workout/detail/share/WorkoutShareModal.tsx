/*
 * Shows a full-screen web page built from the workout, with a loading layer over it and a failure
 * text in its place if it can't be built or loaded. The page's text is made once after mounting,
 * and the web page is mounted only when that text is there. From then on a bridge carries messages
 * both ways: scripts run through the page's handle, and what the page posts goes to the bridge
 * along with the way to close the modal.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { holdRestart } from '#/backend/services/restartHolds';
import { DSButton } from '#/design/controls/DSButton';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { AppModal } from '#/design/sheets/AppModal';
import { NmLoadingOverlay } from '#/design/sheets/NmLoadingOverlay';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useAppThemePreference } from '#/design/theme/preference';
import { useXeltoTheme } from '#/design/theme/provider';
import { getLocale, t } from '#/locale/translate';
import { WebPage, type WebPageHandle } from '#/platform/webPage';
import type { ShareInput } from './loadShareInput';
import { connectSharePage } from './shareBridge';

interface WorkoutShareModalProps extends ShareInput {
  onClose: () => void;
}

/**
 * Starts as loading, which covers both building the text and loading it into the web page. Failure
 * takes the web page off the screen, and nothing here tries again.
 */
type SharePageState = 'loading' | 'loaded' | 'failed';

/** A page over the whole screen, in which the workout becomes a picture to share. */
export function WorkoutShareModal({ workout, streamRaw, onClose }: WorkoutShareModalProps) {
  const theme = useXeltoTheme(useAppThemePreference());
  const page = useRef<WebPageHandle>(null);
  const bridge = useRef<ReturnType<typeof connectSharePage>>(null);
  const [state, setState] = useState<SharePageState>('loading');
  const html = useSharePage({ workout, streamRaw }, theme.name === 'dark', () =>
    setState('failed'),
  );

  // Connected once for the life of the modal, before there is a web page. The handle is therefore
  // looked up each time a script is run, and a script that comes while no page is mounted is
  // dropped.
  useEffect(() => {
    const connected = connectSharePage((script) => page.current?.run(script));
    bridge.current = connected;
    return connected.disconnect;
  }, []);

  // The function is itself the effect: it runs on mounting, and what it returns is the cleanup on
  // unmounting.
  useEffect(holdRestart, []);

  // What Back means in the page is the page's to decide.
  const goBack = () => (state === 'loaded' ? bridge.current?.goBack() : onClose());
  // The web page has to be mounted beneath the loading layer, since its own load event is what
  // ends the loading. The close button lies above that layer, so a slow page can still be left.
  return (
    <AppModal
      visible
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      accessibilityLabel={t('workoutShareAndroid.title')}
      onRequestClose={goBack}
    >
      <SafeArea plain style={{ backgroundColor: theme.surface }}>
        <View style={styles.fill}>
          {state === 'failed' ? (
            <View style={styles.failure}>
              <DataText style={[styles.text, { color: theme.text }]}>
                {t('workoutShareAndroid.exportError')}
              </DataText>
              <DSButton label={t('workoutShareAndroid.close')} onPress={onClose} />
            </View>
          ) : (
            html && (
              <WebPage
                ref={page}
                html={html}
                label={t('workoutShareAndroid.title')}
                onMessage={(text) => void bridge.current?.receive(text, onClose)}
                onLoad={() => setState('loaded')}
                onError={() => setState('failed')}
              />
            )
          )}
          {state === 'loading' && (
            <>
              <NmLoadingOverlay />
              <Row ref={wayOut} style={styles.top}>
                <DSIconButton
                  variant="ghost"
                  accessibilityLabel={t('workoutShareAndroid.close')}
                  icon={<Icon name="ion/close" size={24} color={theme.text} />}
                  onPress={onClose}
                />
              </Row>
            </>
          )}
        </View>
      </SafeArea>
    </AppModal>
  );
}

/**
 * The page's text, once its code has loaded. It stays as it was built: a workout that is read again
 * meanwhile would take the user's design away.
 */
function useSharePage(input: ShareInput, dark: boolean, onFailure: () => void): string {
  // State ignores later initial values, so this keeps the input, theme and callback of the first
  // render. The effect below depends on it alone and so doesn't build again when the props or the
  // theme change.
  const [first] = useState({ ...input, dark, onFailure });
  const [html, setHtml] = useState('');
  useEffect(() => {
    const build = async () => {
      const { buildShareHtml } = await import('./page/buildShareHtml');
      setHtml(buildShareHtml(first.workout, first.streamRaw, getLocale(), first.dark));
    };
    // An async function turns a throw into a rejection, so this catches a failed import as well as
    // an error while building. Without it the modal would stay on its loading layer.
    build().catch(first.onFailure);
  }, [first]);
  return html;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  top: {
    position: 'absolute',
    top: 4,
    left: 8,
    right: 8,
    justifyContent: 'flex-end',
    zIndex: 101,
    elevation: 101,
    pointerEvents: 'box-none',
  },
  failure: { flex: 1, justifyContent: 'center', gap: 20, padding: 24 },
  text: { fontSize: 16, textAlign: 'center' },
});
