import {
  Camera,
  type CameraRef,
  type CameraStop,
  GeoJSONSource,
  type InitialViewState,
  Layer,
  Marker,
  Map as NativeMap,
  type ViewStateChangeEvent,
} from '@maplibre/maplibre-react-native';
import { type ReactNode, useImperativeHandle, useRef } from 'react';
import { type NativeSyntheticEvent, StyleSheet } from 'react-native';
import { platformName } from './device';
import {
  linePaint,
  lineThrough,
  type MapLineProps,
  type MapMarkerProps,
  type MapViewProps,
  ROUND_LINE,
  readSight,
  readStyle,
} from './mapParts';

/** Android calls the app's own moves the user's as well, and tells them apart by being animated. */
const isByHand = ({ userInteraction, animated }: ViewStateChangeEvent): boolean =>
  userInteraction && !(animated && platformName === 'android');

/** A map that fills its parent. Load what draws one when it is needed. */
export function MapView(props: MapViewProps) {
  const { mapStyle, ground, start, label, onReady, onFailed, onMoved, ref, children } = props;
  const camera = useRef<CameraRef>(null);
  useImperativeHandle(ref, () => ({
    show(sight, duration = 0) {
      const stop = { ...readSight(sight), duration, ...(duration > 0 && { easing: 'ease' }) };
      // A map that is just leaving turns nowhere.
      camera.current?.setStop(stop as CameraStop).catch(() => undefined);
    },
  }));
  const noteMove = ({ nativeEvent }: NativeSyntheticEvent<ViewStateChangeEvent>) => {
    if (isByHand(nativeEvent)) onMoved?.(nativeEvent.zoom);
  };
  return (
    <NativeMap
      mapStyle={readStyle(mapStyle, ground)}
      style={[StyleSheet.absoluteFill, { backgroundColor: ground }]}
      accessibilityLabel={label}
      // Android draws the other kind over its neighbours while a page scrolls.
      androidView="texture"
      logo={false}
      attribution={false}
      compass={false}
      touchRotate={false}
      touchPitch={false}
      onDidFinishRenderingMapFully={onReady}
      onDidFailLoadingMap={onFailed}
      onRegionWillChange={noteMove}
      onRegionDidChange={noteMove}
    >
      <Camera ref={camera} initialViewState={readSight(start) as InitialViewState} />
      {children}
    </NativeMap>
  );
}

export const MapLine = ({ id, places, ...look }: MapLineProps): ReactNode => (
  <GeoJSONSource id={id} data={lineThrough(places)}>
    <Layer id={`${id}Line`} {...ROUND_LINE} paint={linePaint(look)} />
  </GeoJSONSource>
);

export const MapMarker = ({ id, at, children }: MapMarkerProps): ReactNode => (
  <Marker id={id} lngLat={[...at]}>
    {children}
  </Marker>
);
