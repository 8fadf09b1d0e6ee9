/*
 * Draws a small dot that is positioned absolutely, so it takes no room in its parent's layout and
 * presses pass through it.
 */
import { StyleSheet, View } from 'react-native';
import { localeValue } from '#/locale/translate';
import { selectionTabColors } from './selectionColors';

interface DSSelectionMarkerProps {
  /**
   * False only makes the dot transparent; the view stays mounted either way.
   */
  selected: boolean;
  dark: boolean;
}

/** The dot in the corner of what is chosen, where reading ends. */
export const DSSelectionMarker = ({ selected, dark }: DSSelectionMarkerProps) => (
  <View
    aria-hidden
    style={[
      styles.dot,
      localeValue({ left: 5 }, { right: 5 }),
      { backgroundColor: selectionTabColors(dark).indicator, opacity: selected ? 1 : 0 },
    ]}
  />
);

const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    top: 5,
    width: 6,
    height: 6,
    borderRadius: 3,
    pointerEvents: 'none',
  },
});
