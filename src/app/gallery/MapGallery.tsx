/*
 * Shows the route map in three situations: a finished route with a selection and a hover mark, a
 * ride that is still being recorded, and a route without a usable place. The finished map gets
 * everything through props from MapGallery's state. The ride goes another way: RideSample feeds
 * the same route into the shared routePreview, and MapContent draws what useRecorderMap returns.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { MapContent } from '#/recording/map/MapContent';
import { routePreview } from '#/recording/map/routePreview';
import { useRecorderMap } from '#/recording/map/useRecorderMap';
import type { LatLng } from '#/workout/analysis/map/mapPlaces';
import type { MapStyleName } from '#/workout/analysis/map/mapStyles';
import { WorkoutGpsMap } from '#/workout/analysis/map/WorkoutGpsMap';
import { Sample } from './Sample';

/** Two hours round a lake, with what a device sends while it looks for satellites. */
const route: LatLng[] = Array.from({ length: 7200 }, (_, second) => {
  // One full turn over the 7200 points; far swings between 0.75 and 1.25 three times on the way,
  // which gives the shore its bays.
  const angle = (second / 7200) * 2 * Math.PI;
  const far = 1 + 0.25 * Math.sin(3 * angle);
  return [35.75 + 0.03 * far * Math.sin(angle), 51.22 + 0.045 * far * Math.cos(angle)];
});
// Both pairs go in at index 3000 without replacing anything, so the route has 7202 entries and
// later ones move up by two.
route.splice(3000, 0, [180, 180], [0, 0]);

const styles: MapStyleName[] = ['street', 'light', 'outdoor', 'dark'];

/** The recorder's map during a ride that is ten times as fast. */
function RideSample() {
  const map = useRecorderMap({ status: 'recording', gpsHasFix: true });
  useEffect(() => {
    let second = 0;
    const timer = setInterval(() => {
      // Past the end, slice returns an empty array, so the timer keeps ticking without adding
      // points.
      for (const [latitude, longitude] of route.slice(second, second + 10)) {
        routePreview.add(latitude, longitude);
      }
      second += 10;
    }, 1000);
    // routePreview outlives this component, so without clear the next mount would add its ride to
    // the old points.
    return () => {
      clearInterval(timer);
      routePreview.clear();
    };
  }, []);
  return (
    <View style={{ height: 400 }}>
      <MapContent map={map} />
    </View>
  );
}

export function MapGallery() {
  const [style, setStyle] = useState<MapStyleName>('street');
  const [focus, setFocus] = useState(0);
  // Zero means no hover. The second press reaches index 3000, which is the [180, 180] entry.
  const [hover, setHover] = useState(0);
  return (
    <>
      <DSSegmented
        direction="ltr"
        options={styles.map((name) => ({ value: name, label: name }))}
        value={style}
        onChange={setStyle}
      />
      <Sample title="WorkoutGpsMap">
        <WorkoutGpsMap
          gpsRoute={route}
          gpsSelection={focus ? route.slice(1000, 1600) : null}
          hoverPosition={hover ? route[hover] : null}
          mapStyle={style}
          focusToken={focus}
        />
        <DSButton label="select" size="sm" onPress={() => setFocus(focus + 1)} />
        <DSButton label="hover" size="sm" onPress={() => setHover(hover + 1500)} />
      </Sample>
      <Sample title="MapContent">
        <RideSample />
      </Sample>
      <Sample title="WorkoutGpsMap without a place">
        <WorkoutGpsMap gpsRoute={[[180, 180]]} />
      </Sample>
    </>
  );
}
