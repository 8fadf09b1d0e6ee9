import { createDownloadResumable, FileSystemSessionType } from 'expo-file-system/legacy';
import { type DownloadOptions, files } from './files';

export interface DownloadResult {
  status: number;
  bytes: number;
  /** What came, in browsers: they have no file to write it to. */
  content?: Blob;
}

/** Writes what an address answers into a file, whatever the status of the answer. */
export type Download = (
  url: string,
  path: string,
  options?: DownloadOptions,
) => Promise<DownloadResult>;

/**
 * The system's own transfer: nothing passes through the script, and in a release build a redirect
 * to plain http fails. The newer interface of the same package doesn't tell the status.
 */
export const download: Download = async (url, path, { headers, signal, onProgress } = {}) => {
  signal?.throwIfAborted();
  // In the background, an iPhone would go on trying for as long as the server is down.
  const sessionType = FileSystemSessionType.FOREGROUND;
  const task = createDownloadResumable(url, path, { headers, sessionType }, (progress) =>
    onProgress?.(progress.totalBytesWritten, progress.totalBytesExpectedToWrite),
  );
  const stop = () => void task.cancelAsync().catch(() => undefined);
  signal?.addEventListener('abort', stop);
  try {
    const answer = await task.downloadAsync();
    if (!answer) throw new Error('The download was stopped');
    return { status: answer.status, bytes: await files.size(path) };
  } finally {
    signal?.removeEventListener('abort', stop);
    // The task listens for its progress until it is cancelled, even when it is over.
    stop();
  }
};
