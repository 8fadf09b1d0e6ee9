/*
 * Keeps the zoom, the follow flag and the style of the recorder's map, and moves its camera
 * through a shared ref. State tells the map how to be drawn, while single jumps go straight to the
 * ref, which is passed over as long as it is null. The start of a recording and a new GPS fix turn
 * following on, and a reported move by hand turns it off. Outside a recording, recentring looks
 * for a position itself and may ask for access first.
 */
import { type RefObject, useEffect, useRef, useState } from 'react';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { clamp } from '#/platform/clamp';
import { askLocationAccess, findPosition, locationAccess } from '#/platform/locationAccess';
import type { MapHandle, MapStyle } from '#/platform/mapParts';
import { BUNDLED_MAP_STYLE, mapTypeToRasterStyle } from '#/workout/analysis/map/mapStyles';
import type { RecordingStatus } from '../types';
import { offerLocationSettings } from './offerLocationSettings';
import { routePreview } from './routePreview';

export const FARTHEST = 3;
export const NEAREST = 20;
const START_ZOOM = 15;

/** What the record screen keeps of its map while other pages are in front. */
export interface RecorderMapState {
  camera: RefObject<MapHandle | null>;
  zoom: number;
  /** The map stays with the athlete until it is moved by hand. */
  following: boolean;
  /** The second view, seen from the air. */
  otherStyle: MapStyle | string;
  noteFailure: () => void;
  noteMove: (zoom: number) => void;
  zoomBy: (steps: 1 | -1) => void;
  recentre: () => void;
}

interface Recording {
  status: RecordingStatus;
  gpsHasFix: boolean;
}

export function useRecorderMap({ status, gpsHasFix }: Recording): RecorderMapState {
  const camera = useRef<MapHandle>(null);
  const [zoom, setZoom] = useState(START_ZOOM);
  const [following, setFollowing] = useState(true);
  const [otherStyle, setOtherStyle] = useState<MapStyle | string>(() => mapTypeToRasterStyle(3));
  const underWay = status === 'recording' || status === 'paused';

  useEffect(() => {
    // Going from recording to paused and back leaves underWay true, so a map moved by hand in
    // between isn't pulled back to the athlete.
    if (underWay) setFollowing(true);
  }, [underWay]);
  useEffect(() => {
    if (!gpsHasFix) return;
    setFollowing(true);
    setZoom(START_ZOOM);
    // Read when the fix arrives and not watched: later points of the route don't run this effect
    // again.
    const centre = routePreview.newest;
    if (centre) camera.current?.show({ centre, zoom: START_ZOOM }, 600);
  }, [gpsHasFix]);

  async function recentre() {
    // During a recording the flag is enough. Otherwise the camera is moved here, to the newest
    // known point or to a place asked of the phone.
    if (underWay) return setFollowing(true);
    const centre = routePreview.newest ?? (await findPlace());
    if (centre) camera.current?.show({ centre, zoom }, 350);
  }
  return {
    camera,
    zoom,
    following,
    otherStyle,
    noteFailure: () => setOtherStyle(BUNDLED_MAP_STYLE),
    noteMove(next) {
      setFollowing(false);
      // The map may report a fraction: 14.6 is kept as 15, and 21.2 as 20.
      setZoom(clamp(Math.round(next), FARTHEST, NEAREST));
    },
    zoomBy(steps) {
      // At zoom 20 a further step in stays at 20. Following is left as it was, unlike after a move
      // by hand.
      const next = clamp(zoom + steps, FARTHEST, NEAREST);
      setZoom(next);
      camera.current?.show({ zoom: next });
    },
    recentre: () => void recentre(),
  };
}

/** Where the phone is, or a word to the user about why nobody knows. */
async function findPlace() {
  const isAllowed = (access: string) => access === 'precise' || access === 'approximate';
  // The question is put to the user only when access isn't there yet, and an approximate place is
  // good enough.
  if (!isAllowed(await locationAccess()) && !isAllowed(await askLocationAccess())) {
    offerLocationSettings();
    return undefined;
  }
  const found = await findPosition({ timeoutMs: 8000, maxAgeMs: 5000 });
  // Longitude comes first, the order in which the camera gets its centre.
  if (found) return [found.lng, found.lat] as const;
  systemAlert(t('native.nc16edba1d316'), t('native.n4d466b822c99'));
  return undefined;
}
