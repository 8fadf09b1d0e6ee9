import { choices, follow, refresh, route } from './choices';
import { loadPicture } from './draw/canvas';
import { type Streets, streetsOf } from './draw/streets';
import { __xeltoMap, mapUrl } from './streetMap';

/** The app asks two hosts, and gives each some time for both of its steps. */
const LONGEST_WAIT_MS = 60_000;

let streets: Streets | null = null;
let request: AbortController | null = null;
let failed = false;

export const streetsAround = (): Streets | null => streets;
export const isMapLoading = (): boolean => request !== null;
export const hasMapFailed = (): boolean => failed;

async function load(): Promise<void> {
  if (!route) return;
  const own = new AbortController();
  request = own;
  const giveUp = setTimeout(() => own.abort(), LONGEST_WAIT_MS);
  try {
    const map = await loadPicture(await __xeltoMap(mapUrl(route), own.signal));
    if (request === own) streets = streetsOf(map);
  } catch {
    failed = request === own;
  } finally {
    clearTimeout(giveUp);
    if (request === own) {
      request = null;
      refresh();
    }
  }
}

export function loadMapAgain(): void {
  failed = false;
  refresh();
}

/** Fetches the map once it is wanted, and gives up when it no longer is. */
export function followMap(): void {
  follow(() => {
    if (choices.route !== 'map') {
      const left = request;
      request = null;
      failed = false;
      left?.abort();
    } else if (!streets && !request && !failed) void load();
  });
}
