import { useEffect, useEffectEvent, useRef } from 'react';
import { MapView } from '#/platform/map';
import type { MapStyle, MapViewProps } from '#/platform/mapParts';
import type { Place } from '#/workout-model/places';
import { isTileThere, tileAddress } from './mapPlaces';

interface AttemptMapProps extends Omit<MapViewProps, 'mapStyle'> {
  mapStyle: MapStyle;
  /** Whose tile tells whether there are any. */
  place: Place;
}

/** A map that is ready once it is drawn and a tile of its service has come, whichever is later. */
export function AttemptMap({ place, onReady, onFailed, ...map }: AttemptMapProps) {
  const seen = useRef({ map: false, tile: false });
  const address = tileAddress(map.mapStyle, place);
  const note = useEffectEvent((what: 'map' | 'tile') => {
    seen.current[what] = true;
    if (seen.current.map && seen.current.tile) onReady?.();
  });
  const noteFailure = useEffectEvent(() => onFailed?.());
  useEffect(() => {
    const request = new AbortController();
    seen.current.tile = false;
    void isTileThere(address, request.signal).then((there) => {
      if (request.signal.aborted) return;
      if (there) note('tile');
      else noteFailure();
    });
    return () => request.abort();
  }, [address]);
  const noteDrawn = () => {
    seen.current.map = true;
    if (seen.current.tile) onReady?.();
  };
  return <MapView {...map} onReady={noteDrawn} onFailed={onFailed} />;
}
