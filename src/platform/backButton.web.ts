/** Browsers have no such button, but Escape closes what is open in the same way. */
export function subscribeBackButton(handler: () => boolean): () => void {
  const onKey = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && handler()) event.preventDefault();
  };
  globalThis.addEventListener?.('keydown', onKey);
  return () => globalThis.removeEventListener?.('keydown', onKey);
}
