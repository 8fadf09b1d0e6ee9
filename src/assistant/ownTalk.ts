import { captureAuthSessionScope } from '#/backend/session/authSession';
import { subscribe } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { createTalk, type Talk } from './talk';

let held: { userId: string; talk: Talk } | undefined;

/** The user's talk with the assistant, which lasts as long as the session. */
export function ownTalk(userId: Id | null | undefined): Talk {
  const owner = String(userId);
  if (held?.userId === owner) return held.talk;
  const talk = createTalk();
  held = { userId: owner, talk };
  const isSameSession = captureAuthSessionScope();
  const stop = subscribe(() => {
    if (isSameSession()) return;
    stop();
    if (held?.talk === talk) held = undefined;
  });
  return talk;
}
