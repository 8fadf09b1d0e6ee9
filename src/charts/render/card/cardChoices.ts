import { createContext, useContext, useState } from 'react';

/** What was chosen in a card, by name. */
type CardChoices = Map<string, unknown>;

/** A list takes cards away while they are far out of sight: what was chosen in them is kept here meanwhile. */
export const KeptChoices = createContext<CardChoices | undefined>(undefined);

/** As `useState`, for what the user chooses in a card. The name is one that nothing else in the card has. */
export function useCardChoice<Value>(name: string, first: Value) {
  const kept = useContext(KeptChoices);
  const [value, setValue] = useState(() => (kept?.has(name) ? (kept.get(name) as Value) : first));
  const choose = (next: Value) => {
    kept?.set(name, next);
    setValue(next);
  };
  return [value, choose] as const;
}
