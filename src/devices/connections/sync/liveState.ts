import { createHeld } from '#/backend/store/held';

export interface LiveState<State> {
  get(): State;
  set(changes: Partial<State>): void;
  subscribe(listener: () => void): () => void;
}

/** A record that screens can follow; each change makes a new one. */
export function createLiveState<State extends object>(first: State): LiveState<State> {
  const held = createHeld(first);
  return { ...held, set: (changes) => held.set({ ...held.get(), ...changes }) };
}
