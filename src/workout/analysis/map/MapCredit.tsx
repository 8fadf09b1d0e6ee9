/*
 * Lays a small line of credit over the lower right corner of a map.
 */
import { StyleSheet, Text } from 'react-native';
import type { MapStyle } from '#/platform/mapParts';
import { mapCredit } from './mapStyles';

/** Names those who drew the tiles, as they demand. */
export function MapCredit({ mapStyle }: { mapStyle: MapStyle | string }) {
  const credit = mapCredit(mapStyle);
  // A style given as an address has an empty credit, so nothing is drawn for it.
  return credit ? <Text style={styles.credit}>{credit}</Text> : null;
}

const styles = StyleSheet.create({
  credit: {
    position: 'absolute',
    bottom: 0,
    right: 0,
    maxWidth: '100%',
    paddingHorizontal: 14,
    fontSize: 7,
    lineHeight: 10,
    textAlign: 'left',
    writingDirection: 'ltr',
    color: '#333333',
    backgroundColor: '#FFFFFFB3',
    pointerEvents: 'none',
  },
});
