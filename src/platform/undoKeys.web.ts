const isWriting = ({ target }: KeyboardEvent): boolean =>
  target instanceof HTMLElement && target.matches('input, textarea, select');

/** The letter on the key; keyboards of other scripts have the Latin ones in the same places. */
const letterOf = ({ key, code }: KeyboardEvent): string =>
  /^[a-z]$/i.test(key) ? key.toLowerCase() : code.replace(/^Key/, '').toLowerCase();

/** Calls back on Ctrl+Z and ⌘Z. In a field the keys undo what was typed. */
export function watchUndoKeys(undo: () => void): () => void {
  function onKey(event: KeyboardEvent): void {
    const pressed = (event.ctrlKey || event.metaKey) && !event.shiftKey && !event.altKey;
    if (!pressed || letterOf(event) !== 'z' || event.defaultPrevented || isWriting(event)) return;
    event.preventDefault();
    undo();
  }
  globalThis.addEventListener('keydown', onKey);
  return () => globalThis.removeEventListener('keydown', onKey);
}
