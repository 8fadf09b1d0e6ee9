/*
 * Shows the route on the bundled map style, and swaps that map for a plain drawing once it reports
 * a failure.
 */
import { type ComponentProps, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { graphite } from '#/design/theme/tokens';
import { Drawing } from '#/platform/Drawing';
import { MapView } from '#/platform/map';
import type { Place } from '#/workout-model/places';
import { routePath } from './mapPlaces';
import { BUNDLED_MAP_STYLE } from './mapStyles';

interface GroundMapProps extends Omit<ComponentProps<typeof MapView>, 'mapStyle' | 'onFailed'> {
  route: readonly Place[];
}

/** A map without tiles; where none can be drawn at all, the route is a plain drawing. */
export function GroundMap({ route, ...map }: GroundMapProps) {
  const { height, width } = useWindowDimensions();
  // Nothing here sets it back to true; a new attempt needs a new mount, which WorkoutGpsMap brings
  // about by a new key.
  const [drawable, setDrawable] = useState(true);
  if (drawable) {
    return <MapView {...map} mapStyle={BUNDLED_MAP_STYLE} onFailed={() => setDrawable(false)} />;
  }
  // Children go to MapView alone, so markers aren't drawn here. A window of 400 by 800 gives a
  // side of 352.
  return (
    <View style={styles.centred}>
      <Drawing
        size={Math.min(width - 48, height / 2)}
        units={100}
        paths={[routePath(route)]}
        stroke={graphite.accent}
        strokeWidth={1}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  centred: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
