/*
 * Takes text messages from the share page and answers them with window events, raised by scripts
 * that it runs there. A message is parsed, its type picks an entry of `answers`, and the outcome
 * returns through `raise`. One abort signal is shared by all of it: after `disconnect` no event is
 * raised and street map requests are told to stop. Photos and exports each run one at a time,
 * while maps may overlap and are told apart by their id.
 */
import { contentOf, discardFiles, pickPhotos } from '#/backend/files/ownFiles';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { fromBase64, toBase64 } from '#/platform/base64';
import { shareFile } from '#/platform/share';
import { fetchStreetMap } from './fetchStreetMap';
import {
  isEsriShareUrl,
  isPngDataUrl,
  LONGEST_MESSAGE,
  pngContent,
  serializeSharePayload,
} from './page/messages';
import { keepPicture } from './sharedPictures';

/** What the page asks for. */
interface ShareBridgeMessage {
  /**
   * The fields are unknown because they come from parsed text; each answer checks what it uses.
   */
  type?: unknown;
  id?: unknown;
  url?: unknown;
  data?: unknown;
}

/** What the page is told. */
type ShareBridgeEvent = 'xelto-photo' | 'xelto-map' | 'xelto-export-done' | 'xelto-share-back';

const LARGEST_PHOTO = 20 * 1024 * 1024;
const LONGEST_ID = 80;

function readMessage(text: string): ShareBridgeMessage {
  // Text that is too long, malformed or `null` becomes an empty message, whose type reads
  // "undefined" and matches no answer.
  if (text.length > LONGEST_MESSAGE) return {};
  try {
    return JSON.parse(text) ?? {};
  } catch {
    return {};
  }
}

const tell = (key: TextKey): void => systemAlert(t('workoutShareAndroid.title'), t(key));

/** Does for the page what it can't do itself, until it is gone; `run` runs a script in it. */
export function connectSharePage(run: (script: string) => void) {
  const gone = new AbortController();
  const { signal } = gone;
  let picking = false;
  let exporting = false;

  function raise(event: ShareBridgeEvent, detail?: object): void {
    if (signal.aborted) return;
    const options = detail ? `,{detail:${serializeSharePayload(detail)}}` : '';
    run(`window.dispatchEvent(new CustomEvent('${event}'${options}))`);
  }

  async function pickPhoto(): Promise<void> {
    const [photo] = await pickPhotos();
    if (!photo) return;
    const { type, name, size } = photo;
    try {
      const data = toBase64(await contentOf(photo));
      // Caught in `photo`, which alerts the user; the file is discarded on the way out.
      if (!data || size > LARGEST_PHOTO) throw new Error('Photo unavailable');
      raise('xelto-photo', {
        dataUrl: `data:${type};base64,${data}`,
        name: name || t('workoutShareAndroid.photoName'),
      });
    } finally {
      await discardFiles([photo]);
    }
  }

  async function sharePicture(data: string): Promise<void> {
    const picture = await keepPicture(fromBase64(pngContent(data)));
    // The page may have gone while the picture was being written: then no share sheet opens and
    // the file is removed.
    if (signal.aborted) await discardFiles([picture]);
    else await shareFile(picture, t('workoutShareAndroid.title'));
  }

  const answers: Record<string, (message: ShareBridgeMessage) => Promise<void>> = {
    async photo() {
      // The flag is set before the first await, so a second request that arrives meanwhile finds
      // it and is dropped.
      if (picking) return;
      picking = true;
      try {
        await pickPhoto();
      } catch {
        if (!signal.aborted) tell('workoutShareAndroid.photoError');
      } finally {
        picking = false;
      }
    },
    async map({ id, url }) {
      if (!isEsriShareUrl(url) || typeof id !== 'string' || id.length > LONGEST_ID) return;
      try {
        raise('xelto-map', { id, dataUrl: await fetchStreetMap(url, signal) });
      } catch {
        raise('xelto-map', { id, error: true });
      }
    },
    async png({ data }) {
      if (exporting) return;
      // Refused before `exporting` is set, so there is no flag to put back.
      if (!isPngDataUrl(data)) return raise('xelto-export-done', { error: true });
      exporting = true;
      try {
        await sharePicture(data);
        raise('xelto-export-done', {});
      } catch {
        raise('xelto-export-done', { error: true });
        if (!signal.aborted) tell('workoutShareAndroid.exportError');
      } finally {
        exporting = false;
      }
    },
  };

  return {
    async receive(text: string, close: () => void): Promise<void> {
      const message = readMessage(text);
      const type = String(message.type);
      if (type === 'close') close();
      else if (Object.hasOwn(answers, type)) await answers[type]?.(message);
    },
    goBack: () => raise('xelto-share-back'),
    disconnect: () => gone.abort(),
  };
}
