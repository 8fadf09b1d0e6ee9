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
  const note = (what: 'map' | 'tile') => {
    seen.current[what] = true;
    if (seen.current.map && seen.current.tile) onReady?.();
  };
  const noteAnswer = useEffectEvent((there: boolean) => (there ? note('tile') : onFailed?.()));
  useEffect(() => {
    const request = new AbortController();
    seen.current.tile = false;
    void isTileThere(address, request.signal).then((there) => {
      if (!request.signal.aborted) noteAnswer(there);
    });
    return () => request.abort();
  }, [address]);
  return <MapView {...map} onReady={() => note('map')} onFailed={onFailed} />;
}
