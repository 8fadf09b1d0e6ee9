import { holdRestart } from '#/backend/services/restartHolds';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { subscribe } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { subscribePageClose } from '#/platform/pageClose';
import { createTalk, type Talk } from './talk';

let held: { userId: string; talk: Talk } | undefined;

/** What is typed outlives the screen, but neither a restart nor the end of the page. */
function holdTyped({ text }: Talk): () => void {
  let stops: (() => void)[] = [];
  const letGo = () => {
    for (const stop of stops) stop();
    stops = [];
  };
  const unsubscribe = text.subscribe(() => {
    if (text.get() === '') letGo();
    else if (stops.length === 0) stops = [holdRestart(), subscribePageClose(() => false)];
  });
  return () => {
    unsubscribe();
    letGo();
  };
}

/** The user's talk with the assistant, which lasts as long as the session. */
export function ownTalk(userId: Id | null | undefined): Talk {
  const owner = String(userId);
  if (held?.userId === owner) return held.talk;
  const talk = createTalk();
  held = { userId: owner, talk };
  const letGo = holdTyped(talk);
  const isSameSession = captureAuthSessionScope();
  const stop = subscribe(() => {
    if (isSameSession()) return;
    stop();
    letGo();
    if (held?.talk === talk) held = undefined;
  });
  return talk;
}
