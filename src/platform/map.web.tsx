/*
 * Draws a map in the browser, with a library that is fetched on demand and then shared by all
 * maps. `MapView` makes the map once in an effect and, when its style has loaded, hands it down
 * through a context. Lines and markers wait for that context, then add themselves to the map and
 * take themselves off again. The props reach the long-lived map through effect events, so a new
 * callback doesn't make a new map.
 */
import type { Map as DrawnMap, GeoJSONSource, Marker } from 'maplibre-gl';
import {
  createContext,
  useContext,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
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

type Library = typeof import('maplibre-gl');

let loading: Promise<Library> | undefined;

/** A megabyte, fetched when the first map is shown. */
function loadLibrary(): Promise<Library> {
  // Maps that mount while the library is under way share one promise.
  loading ??= import('maplibre-gl').then(
    (library) => {
      library.setWorkerUrl('/map-worker.js');
      return library;
    },
    (error) => {
      // A failed fetch is forgotten, so the next map that mounts tries again instead of getting
      // the same rejection.
      loading = undefined;
      throw error;
    },
  );
  return loading;
}

/** A map that has its style, for what lies on it. */
interface Shown {
  library: Library;
  map: DrawnMap;
  /**
   * Set just before the map is destroyed; a line that cleans up later must not touch the map then.
   */
  removed: boolean;
}

const ShownMap = createContext<Shown | undefined>(undefined);

const FILL = { position: 'absolute', inset: 0 } as const;

export function MapView(props: MapViewProps) {
  const { ground, ref, children } = props;
  const box = useRef<HTMLDivElement>(null);
  const drawn = useRef<DrawnMap>(undefined);
  const [shown, setShown] = useState<Shown>();

  // Reads the props as they are when the library arrives; later changes of style or start don't
  // reach the map.
  const draw = useEffectEvent((library: Library, container: HTMLElement): DrawnMap => {
    const sight = readSight(props.start);
    const map = new library.Map({
      container,
      ...('bounds' in sight
        ? { bounds: sight.bounds, fitBoundsOptions: { padding: sight.padding } }
        : sight),
      style: readStyle(props.mapStyle, ground),
      attributionControl: false,
      dragRotate: false,
      pitchWithRotate: false,
      touchPitch: false,
      scrollZoom: props.wheelZoom ?? true,
      locale: { 'Map.Title': props.label },
    });
    map.touchZoomRotate.disableRotation();
    map.keyboard.disableRotation();
    // What the package's style sheet would say.
    Object.assign(map.getCanvas().style, FILL);
    map.getCanvasContainer().style.touchAction = 'none';
    return map;
  });
  const noteReady = useEffectEvent(() => props.onReady?.());
  const noteFailure = useEffectEvent(() => props.onFailed?.());
  const noteMove = useEffectEvent((zoom: number) => props.onMoved?.(zoom));

  useEffect(() => {
    let made: Shown | undefined;
    let left = false;
    const begin = (library: Library) => {
      // The view may have gone while the library was loading.
      if (left || !box.current) return;
      const map = draw(library, box.current);
      const current = { library, map, removed: false };
      made = current;
      drawn.current = map;
      // Sources and layers can't be added before the style has loaded, so the children get the map
      // no earlier.
      map.once('style.load', () => setShown(current));
      map.once('idle', () => noteReady());
      // Every tile that doesn't come is an error too: whether there are any is for others to find out.
      map.on('error', () => undefined);
      for (const moment of ['movestart', 'moveend'] as const) {
        // Moves made through `show` carry no original event, so just those that come from the
        // user's input are told.
        map.on(moment, ({ originalEvent }) => originalEvent && noteMove(map.getZoom()));
      }
    };
    // A browser that can't draw maps fails as well.
    loadLibrary()
      .then(begin)
      .catch(() => !left && noteFailure());
    return () => {
      left = true;
      drawn.current = undefined;
      if (!made) return;
      made.removed = true;
      made.map.remove();
    };
  }, []);

  // Before the map is made, and after it is removed, `show` does nothing.
  useImperativeHandle(ref, () => ({
    show(wanted, duration = 0) {
      const sight = readSight(wanted);
      if ('bounds' in sight) {
        drawn.current?.fitBounds(sight.bounds, { padding: sight.padding, duration });
      } else drawn.current?.easeTo({ ...sight, duration });
    },
  }));
  return (
    <div style={{ ...FILL, background: ground, direction: 'ltr' }}>
      <div ref={box} style={{ ...FILL, overflow: 'hidden' }} />
      <ShownMap value={shown}>{children}</ShownMap>
    </div>
  );
}

export function MapLine({ id, places, colour, width, opacity }: MapLineProps) {
  const shown = useContext(ShownMap);
  const layer = `${id}Line`;
  // Must stay the first effect: the two below fill the source and paint the layer that this one
  // adds. It starts empty, so new places or colours don't rebuild the layer.
  useEffect(() => {
    if (!shown) return undefined;
    const { map } = shown;
    map.addSource(id, { type: 'geojson', data: lineThrough([]) });
    map.addLayer({ id: layer, source: id, ...ROUND_LINE });
    return () => {
      if (shown.removed) return;
      // The layer goes first, as a source that a layer still uses can't be removed.
      map.removeLayer(layer);
      map.removeSource(id);
    };
  }, [shown, id, layer]);
  useEffect(() => {
    void shown?.map.getSource<GeoJSONSource>(id)?.setData(lineThrough(places));
  }, [shown, id, places]);
  useEffect(() => {
    const paint = Object.entries(linePaint({ colour, width, opacity }));
    for (const [name, value] of paint)
      shown?.map.setPaintProperty(layer, name as 'line-width', value as number);
  }, [shown, layer, colour, width, opacity]);
  return null;
}

export function MapMarker({ at, children }: MapMarkerProps) {
  const shown = useContext(ShownMap);
  const [marker, setMarker] = useState<Marker>();
  const [longitude, latitude] = at;
  // A marker needs its place before it is added, yet a new place must not make a new marker.
  const place = useEffectEvent((made: Marker) => made.setLngLat([longitude, latitude]));
  useEffect(() => {
    if (!shown) return undefined;
    const element = document.createElement('div');
    Object.assign(element.style, { position: 'absolute', left: 0, top: 0 });
    const made = new shown.library.Marker({ element });
    place(made).addTo(shown.map);
    setMarker(made);
    return () => void made.remove();
  }, [shown]);
  useEffect(() => void marker?.setLngLat([longitude, latitude]), [marker, longitude, latitude]);
  // The children are drawn by React into the marker's own element, so they keep their state and
  // context while the map moves it.
  return marker ? createPortal(children, marker.getElement()) : null;
}
