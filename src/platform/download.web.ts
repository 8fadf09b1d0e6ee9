/*
 * Fetches an address piece by piece, tells the progress after each, and gives the body as a Blob.
 */
import type { Download } from './download';

export const download: Download = async (url, _path, { headers, signal, onProgress } = {}) => {
  const answer = await fetch(url, { headers, signal });
  // A missing length becomes 0 and then -1, for a total that isn't known.
  const total = Number(answer.headers.get('content-length')) || -1;
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  let bytes = 0;
  const reader = answer.body?.getReader();
  for (let piece = await reader?.read(); piece?.value; piece = await reader?.read()) {
    pieces.push(piece.value);
    bytes += piece.value.length;
    onProgress?.(bytes, total);
  }
  return { status: answer.status, bytes, content: new Blob(pieces) };
};
