import { type ReactNode, useRef, useState } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { lateSheet } from '#/shell/late/lateSheet';

const DebugLogViewer = lateSheet(async () => (await import('./DebugLogViewer')).DebugLogViewer);

const TAPS = 10;
const LONGEST_PAUSE_MS = 3000;

/** Tells when the last of ten taps came, none of them long after the one before. */
export function countTaps(): () => boolean {
  let count = 0;
  let lastAt = 0;
  return () => {
    const now = performance.now();
    count = now - lastAt > LONGEST_PAUSE_MS ? 1 : count + 1;
    lastAt = now;
    if (count < TAPS) return false;
    count = 0;
    return true;
  };
}

const CORNER = 36;

/**
 * The whole app. Ten taps in its lower right corner open the log viewer; whatever lies there gets
 * them all the same.
 */
export function LogViewerTarget({ children }: { children: ReactNode }) {
  const [tap] = useState(countTaps);
  const [visible, setVisible] = useState(false);
  const size = useRef({ width: 0, height: 0 });
  const hear = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent): boolean => {
    const { width, height } = size.current;
    if (pageX >= width - CORNER && pageY >= height - CORNER && tap()) setVisible(true);
    return false;
  };
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => void (size.current = layout)}
      onStartShouldSetResponderCapture={hear}
      style={styles.app}
    >
      {children}
      <View aria-hidden testID="log-viewer-target" style={styles.corner} />
      <DebugLogViewer visible={visible} onClose={() => setVisible(false)} />
    </View>
  );
}

const styles = StyleSheet.create({
  app: { flex: 1 },
  corner: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: CORNER,
    height: CORNER,
    zIndex: 1000,
    pointerEvents: 'none',
  },
});
