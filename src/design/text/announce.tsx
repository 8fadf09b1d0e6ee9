import { AccessibilityInfo, Platform, StyleSheet } from 'react-native';
import { createHeld, useHeld } from '#/backend/store/held';
import { after } from '#/platform/after';
import { DataText } from './DataText';

const news = createHeld('');

/** Until readers have taken it up: whoever reads the page to its end doesn't meet it again. */
const KEPT_MS = 4000;
let forget = () => {};

/** Has screen readers say what stands nowhere on the screen, such as where a row has come to lie. */
export function announce(text: string): void {
  if (Platform.OS !== 'web') {
    AccessibilityInfo.announceForAccessibility(text);
    return;
  }
  forget();
  // The same words once more would be no change.
  news.set(text === news.get() ? `${text}\u00A0` : text);
  forget = after(KEPT_MS, () => news.set(''));
}

/** Where browsers find what is announced: it stands there before there is anything to say. */
export function Announcements() {
  const text = useHeld(news);
  if (Platform.OS !== 'web') return null;
  return (
    <DataText live style={styles.unseen}>
      {text}
    </DataText>
  );
}

const styles = StyleSheet.create({
  unseen: {
    position: 'absolute',
    width: 1,
    height: 1,
    overflow: 'hidden',
    opacity: 0,
    pointerEvents: 'none',
  },
});
