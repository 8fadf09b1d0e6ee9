/*
 * Runs a download under a timer that a gain in bytes starts anew. When it runs out, the transfer
 * is aborted and the promise rejected; the end of the download stops it.
 */
import type { Download } from '#/platform/download';
import type { DownloadOptions } from '#/platform/files';
import { after } from './after';

const LONGEST_SILENCE_MS = 60_000;

/** A download that fails once nothing has arrived for a minute, however long it takes in all. */
export function steadyDownload(
  download: Download,
  url: string,
  path: string,
  { headers, onProgress }: Omit<DownloadOptions, 'signal'>,
  wait = after,
): ReturnType<Download> {
  return new Promise((resolve, reject) => {
    const stalled = new AbortController();
    const watch = () =>
      wait(LONGEST_SILENCE_MS, () => {
        stalled.abort();
        // Rejects by itself, since the download might not settle on the abort; later results
        // change nothing.
        reject(new Error('The download stalled'));
      });
    let stopWatching = watch();
    let received = 0;
    download(url, path, {
      headers,
      signal: stalled.signal,
      onProgress(bytes, total) {
        if (stalled.signal.aborted) return;
        // 500 bytes reported twice count as silence.
        if (bytes > received) {
          received = bytes;
          stopWatching();
          stopWatching = watch();
        }
        onProgress?.(bytes, total);
      },
    })
      .then(resolve, reject)
      .finally(() => stopWatching());
  });
}
