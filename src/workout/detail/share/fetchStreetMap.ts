import { BASE_HOST, STREET_MAP_HOSTS } from '#/backend/config';
import { contentOf } from '#/backend/files/ownFiles';
import { userFiles } from '#/backend/files/userFiles';
import { toBase64 } from '#/platform/base64';
import { platformName } from '#/platform/device';
import { download } from '#/platform/download';
import { steadyDownload } from '#/platform/steadyDownload';
import { isPng, pngDataUrl } from './page/messages';

const LONGEST_SILENCE_MS = 12_000;
const LARGEST_MAP = 10 * 1024 * 1024;

/** The web preview has its maps, as all else, from its own server. */
const originOf = (host: string): string => (platformName === 'web' ? BASE_HOST : `https://${host}`);

async function fetchMap(address: string, signal: AbortSignal): Promise<string> {
  const name = `xelto-share-map-${Date.now()}-${Math.random().toString(36).slice(2)}.png`;
  try {
    const file = await userFiles.put(name, name, async (path) => {
      const options = { signal, silence: LONGEST_SILENCE_MS };
      const { status, bytes, content } = await steadyDownload(download, address, path, options);
      if (status !== 200 || bytes > LARGEST_MAP) throw new Error(`Map HTTP ${status}`);
      return content;
    });
    const map = toBase64(await contentOf(file));
    if (!isPng(map)) throw new Error('Invalid map image');
    return pngDataUrl(map);
  } finally {
    // Where somebody trains, and often lives, is nothing to leave behind.
    await userFiles.remove(name).catch(() => undefined);
  }
}

/** The street map at an address of one of the hosts, from whichever of them has it first. */
export async function fetchStreetMap(url: string, signal: AbortSignal): Promise<string> {
  const query = url.replace(/^https:\/\/[^/]+/, '');
  const [first, second] = STREET_MAP_HOSTS;
  return fetchMap(originOf(first) + query, signal).catch((failure) => {
    if (signal.aborted) throw failure;
    return fetchMap(originOf(second) + query, signal);
  });
}
