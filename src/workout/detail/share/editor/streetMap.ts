/*
 * Builds the address of the map around a route and has the app fetch the picture. A request goes
 * out as a message and its answer comes back as a window event, matched by id.
 */
import { mapBox, type Route } from './route';
import { share, tellApp } from './share';

const SIDE = 1280;

/** Asks the app for the picture behind an address; gives it as a data URL. */
export function __xeltoMap(url: string, signal: AbortSignal): Promise<string> {
  // Every waiting request hears every answer, so the id has to be its own.
  const id = `${Date.now()}${Math.random()}`;
  return new Promise((resolve, reject) => {
    // Both listeners go whichever way the request ends, so a late answer finds nobody.
    const end = () => {
      window.removeEventListener('xelto-map', receive);
      signal.removeEventListener('abort', abort);
    };
    const abort = () => {
      end();
      reject(new Error('Aborted'));
    };
    const receive = (event: Event) => {
      const { detail } = event as CustomEvent<{ id: string; dataUrl: string; error?: boolean }>;
      if (detail.id !== id) return;
      end();
      if (detail.error) reject(new Error('Map unavailable'));
      else resolve(detail.dataUrl);
    };
    // Listening begins before the app is asked, so that no answer can be missed.
    window.addEventListener('xelto-map', receive);
    signal.addEventListener('abort', abort, { once: true });
    tellApp({ type: 'map', id, url });
  });
}

export function mapUrl(route: Route): string {
  const { x, y, width, height } = mapBox(route);
  // Route y grows southwards but the box is given northwards, so the signs turn: the south edge is
  // -(y + height), the north edge -y.
  const query = new URLSearchParams({
    bbox: [x, -y - height, x + width, -y].map(Math.round).join(),
    bboxSR: '3857',
    imageSR: '3857',
    size: `${SIDE},${SIDE}`,
    dpi: '160',
    format: 'png',
    f: 'image',
  });
  return share.streetMap + query;
}
