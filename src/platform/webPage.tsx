import { type Ref, useImperativeHandle, useMemo, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';

export interface WebPageProps {
  /**
   * The whole page, with a `<head>`. It has neither storage nor files, can't leave and sends texts
   * by `window.ReactNativeWebView.postMessage`.
   */
  html: string;
  /** What screen readers call it. */
  label: string;
  onMessage: (text: string) => void;
  onLoad?: () => void;
  /** The page couldn't be shown, or the phone gave it up for want of memory. */
  onError?: () => void;
  ref?: Ref<WebPageHandle>;
}

export interface WebPageHandle {
  /** Runs a short script in the page. */
  run(script: string): void;
}

const OWN_ADDRESS = 'about:blank';
// What this list lacks would be opened by the phone instead: the page's own rule refuses it.
const EVERY_ORIGIN = ['*'];

export function WebPage({ html, label, onMessage, onLoad, onError, ref }: WebPageProps) {
  const view = useRef<WebView<object>>(null);
  const source = useMemo(() => ({ html }), [html]);
  useImperativeHandle(ref, () => ({
    run: (script) => view.current?.injectJavaScript(`${script};true;`),
  }));
  return (
    <WebView<object>
      ref={view}
      source={source}
      accessibilityLabel={label}
      originWhitelist={EVERY_ORIGIN}
      onShouldStartLoadWithRequest={({ url }) => url === OWN_ADDRESS}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
      onLoad={onLoad}
      onError={onError}
      onRenderProcessGone={onError}
      onContentProcessDidTerminate={onError}
      domStorageEnabled={false}
      allowFileAccess={false}
      thirdPartyCookiesEnabled={false}
      mixedContentMode="never"
      setSupportMultipleWindows={false}
      overScrollMode="never"
      bounces={false}
      style={styles.page}
    />
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: 'transparent' } });
