import { isAppActive, subscribeAppActive } from './appState';
import { monotonicNow } from './device';

/**
 * Puts up an alert. `close` is called once, when it has been answered or another one has taken its
 * place, with what is to be done then.
 */
type PutUp = (close: (then?: () => void) => void) => void;

interface Shown {
  putUp: PutUp;
  since: number;
  dropped?: boolean;
}

/** The system knows sooner than the script that the app has left the front. */
const UNSURE_MS = 1000;

const waiting: PutUp[] = [];
let open: Shown | undefined;
let isFollowing = false;

function show(putUp: PutUp): void {
  const shown: Shown = { putUp, since: monotonicNow() };
  open = shown;
  putUp((then) => {
    if (shown.dropped) return;
    if (open === shown) open = undefined;
    then?.();
    showNext();
  });
}

function showNext(): void {
  if (open || !isAppActive()) return;
  const next = waiting.shift();
  if (next) show(next);
}

function follow(active: boolean): void {
  if (active) showNext();
  else if (open && monotonicNow() - open.since < UNSURE_MS) {
    // Nobody may have seen it.
    open.dropped = true;
    waiting.unshift(open.putUp);
    open = undefined;
  }
}

/**
 * Android has one alert at a time: the next takes its place. What comes while the app isn't in front is
 * lost there, so it waits here, and of several each for the answer to the one before.
 */
export function showInTurn(putUp: PutUp): void {
  if (!isFollowing) subscribeAppActive(follow);
  isFollowing = true;
  if (isAppActive()) show(putUp);
  else waiting.push(putUp);
}
