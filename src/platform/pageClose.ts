/** Asks before the page around the app closes. A phone's app has none: what is open stays open. */
export function subscribePageClose(_mayClose: () => boolean): () => void {
  return () => undefined;
}
