type Handler = () => boolean;

const handlers = new Set<Handler>();

/** Browsers have no such button, but their own Back, and Escape for what is only open. */
export function subscribeBackButton(handler: Handler): () => void {
  const press = () => handler();
  const onKey = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && handler()) event.preventDefault();
  };
  handlers.add(press);
  globalThis.addEventListener?.('keydown', onKey);
  return () => {
    handlers.delete(press);
    globalThis.removeEventListener?.('keydown', onKey);
  };
}

/** The modal on top closes by Escape, if it may. Whether there is one, which keeps the press in any case. */
function pressInModal(): boolean {
  const view = document.querySelector('[aria-modal="true"]:not([inert] *) [role="group"]');
  view?.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape', bubbles: true }));
  return view !== null;
}

const AHEAD = 'ahead';
const isAhead = (): boolean => history.state === AHEAD;

/** Back can't be held up, but it may take away a step of the browser's history that leads nowhere. */
function stepAhead(): void {
  if (!isAhead()) history.pushState(AHEAD, '');
}

/**
 * Has the browser's own Back do what the button of a phone does: it closes what is open, else
 * `goBack` leads to the screen before, and where there is none the app is left.
 */
export function followBrowserBack(goBack: Handler): () => void {
  const onMove = () => {
    if (isAhead()) return;
    const isTaken = pressInModal() || [...handlers].reverse().some((press) => press()) || goBack();
    if (isTaken) stepAhead();
    else history.back();
  };
  // Browsers pass over steps that were added before the page was used.
  globalThis.addEventListener('click', stepAhead, true);
  globalThis.addEventListener('keydown', stepAhead, true);
  globalThis.addEventListener('popstate', onMove);
  return () => {
    globalThis.removeEventListener('click', stepAhead, true);
    globalThis.removeEventListener('keydown', stepAhead, true);
    globalThis.removeEventListener('popstate', onMove);
  };
}
