import { lazy, Suspense, useState } from 'react';
import { StyleSheet } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';

const DebugLogViewer = lazy(async () => ({
  default: (await import('./DebugLogViewer')).DebugLogViewer,
}));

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
  const [opened, setOpened] = useState(false);
  const open = () => {
    setOpened(true);
    setVisible(true);
  };
  return (
    <>
      <PressTarget
        aria-hidden
        tabIndex={-1}
        testID="log-viewer-target"
        onPress={() => tap() && open()}
        style={styles.corner}
      />
      {opened && (
        <Suspense fallback={null}>
          <DebugLogViewer visible={visible} onClose={() => setVisible(false)} />
        </Suspense>
      )}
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
