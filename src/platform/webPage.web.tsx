import { useEffect, useImperativeHandle, useRef } from 'react';
import { after } from './after';
import type { WebPageProps } from './webPage';

/** What the phone's view does by itself: texts go to the app, and its scripts run in the page. */
const CHANNEL = `<script>
window.ReactNativeWebView = { postMessage: (text) => parent.postMessage(text, '*') };
addEventListener('message', ({ source, data }) => {
  if (source !== parent) return;
  const script = document.createElement('script');
  script.text = data;
  document.head.append(script);
  script.remove();
});
document.documentElement.append(Object.assign(document.createElement('iframe'), { hidden: true }));
</script>`;

/** How many frames a page has is all that may be known of it from outside: this one has the one above. */
const isOwn = (page: Window | null): boolean => page?.length === 1;

/** Browsers tell that a page has loaded before they tell of its frames. */
const FRAMES_KNOWN_MS = 500;

/** A frame without an origin: neither the app's page nor what the browser keeps for it is in reach. */
export function WebPage({ html, label, onMessage, onLoad, ref }: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const page = html.replace('<head>', (head) => head + CHANNEL);

  useImperativeHandle(ref, () => ({
    run: (script) => frame.current?.contentWindow?.postMessage(script, '*'),
  }));
  useEffect(() => {
    const receive = ({ source, data }: MessageEvent) => {
      if (source && source === frame.current?.contentWindow && typeof data === 'string') {
        onMessage(data);
      }
    };
    window.addEventListener('message', receive);
    return () => window.removeEventListener('message', receive);
  }, [onMessage]);

  const stopLooking = useRef(() => {});
  useEffect(() => () => stopLooking.current(), []);
  const noteLoad = () => {
    onLoad?.();
    stopLooking.current();
    stopLooking.current = after(FRAMES_KNOWN_MS, () => {
      const view = frame.current;
      if (!view || isOwn(view.contentWindow)) return;
      // It tried to leave, which the app's own page forbids its frames: the same text puts it back.
      view.setAttribute('srcdoc', view.srcdoc);
    });
  };
  return (
    <iframe
      ref={frame}
      title={label}
      sandbox="allow-scripts"
      srcDoc={page}
      onLoad={noteLoad}
      style={{ flex: 1, width: '100%', minHeight: 0, border: 0, colorScheme: 'normal' }}
    />
  );
}
