/** Makes the browser ask before the page is closed or loaded anew, unless it may close. */
export function subscribePageClose(mayClose: () => boolean): () => void {
  const onUnload = (event: BeforeUnloadEvent) => {
    if (mayClose()) return;
    event.preventDefault();
    // Older browsers ask only for this.
    event.returnValue = '';
  };
  globalThis.addEventListener?.('beforeunload', onUnload);
  return () => globalThis.removeEventListener?.('beforeunload', onUnload);
}
