import { after, afterSilence } from './after';
import type { Download } from './download';
import type { DownloadOptions } from './files';

const LONGEST_SILENCE_MS = 60_000;
/** Whoever answers must not fill the phone: nothing that the app fetches comes near it. */
const LARGEST = 512 * 1024 * 1024;

interface SteadyOptions extends DownloadOptions {
  /** How long nothing may arrive, in milliseconds; a minute without it. */
  silence?: number;
}

const stopped = (message: string, code: string): Error =>
  Object.assign(new Error(message), { code });

/** A download that fails once nothing has arrived for a while, however long it takes in all. */
export function steadyDownload(
  download: Download,
  url: string,
  path: string,
  { headers, signal, onProgress, silence = LONGEST_SILENCE_MS }: SteadyOptions,
  wait = after,
): ReturnType<Download> {
  return new Promise((resolve, reject) => {
    const transfer = new AbortController();
    const stop = (reason: Error) => {
      transfer.abort();
      reject(reason);
    };
    const stall = () => stop(stopped('The download stalled', 'ECONNABORTED'));
    const watch = afterSilence(silence, stall, wait);
    const cancel = () => stop(stopped('The download was cancelled', 'ERR_CANCELED'));
    if (signal?.aborted) cancel();
    signal?.addEventListener('abort', cancel);
    let received = 0;
    download(url, path, {
      headers,
      signal: transfer.signal,
      onProgress(bytes, total) {
        if (transfer.signal.aborted) return;
        if (Math.max(bytes, total) > LARGEST) {
          return stop(stopped('The download is too large', 'E2BIG'));
        }
        if (bytes > received) {
          received = bytes;
          watch.hear();
        }
        onProgress?.(bytes, total);
      },
    })
      .then(resolve, reject)
      .finally(() => {
        watch.stop();
        signal?.removeEventListener('abort', cancel);
      });
  });
}
