import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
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

/** An invisible corner above everything else; ten taps on it open the log viewer. */
export function LogViewerTarget() {
  const [tap] = useState(countTaps);
  const [visible, setVisible] = useState(false);
  return (
    <>
      <PressTarget
        aria-hidden
        tabIndex={-1}
        testID="log-viewer-target"
        onPress={() => tap() && setVisible(true)}
        style={styles.corner}
      />
      <DebugLogViewer visible={visible} onClose={() => setVisible(false)} />
    </>
  );
}

const styles = StyleSheet.create({
  // Smaller than what should be found: it must not take presses from what lies below.
  corner: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    minWidth: 36,
    minHeight: 36,
    zIndex: 1000,
  },
});
