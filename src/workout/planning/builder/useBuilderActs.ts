/*
 * Holds the screen state of the builder: the open dialog, the selection, the keys of the blocks
 * and the views of the cards. The rows get one acts object that stays the same between renders and
 * reaches the current data through a ref. Cards register their views by key, which showCard later
 * uses to scroll to one.
 */
import { useContext, useEffect, useRef, useState } from 'react';
import type { HostInstance } from 'react-native';
import { FormScrollContext, scrollToView } from '#/design/surfaces/FormScrollView';
import type { WorkoutBuilderProps } from '../formPieces';
import { createBlockKeys } from './blockKeys';
import type { BuilderActs, BuilderDialog, BuilderSelection } from './builderContext';

/** What the rows of the builder do, and what follows from it on the screen. */
export function useBuilderActs(
  { data, onChange }: Pick<WorkoutBuilderProps, 'data' | 'onChange'>,
  noteRemoval: () => void,
) {
  const [dialog, open] = useState<BuilderDialog>();
  const [selection, setSelection] = useState<BuilderSelection>({ dragging: false });
  const [keys] = useState(createBlockKeys);
  // Runs during the render, so that keyOf can answer for the blocks about to be drawn.
  keys.show(data);

  const latest = useRef({ data, onChange, noteRemoval });
  // Has no dependencies on purpose: it renews the ref after every render, or acts would go on
  // editing the data of the first one.
  useEffect(() => {
    latest.current = { data, onChange, noteRemoval };
  });
  const [cards] = useState(() => new Map<string, HostInstance>());
  // Made once in state, so rows that receive it see no new object when the data changes.
  const [acts] = useState<BuilderActs>(() => {
    const edit: BuilderActs['edit'] = (change) =>
      latest.current.onChange(change(latest.current.data));
    return {
      edit,
      remove(change) {
        // The note belongs to the change that follows and has to be given along with it.
        latest.current.noteRemoval();
        edit(change);
      },
      open,
      // Merges into the newest selection, so a part that sets the card leaves dragging alone.
      select: (part) => setSelection((now) => ({ ...now, ...part(now) })),
      keyOf: keys.keyOf,
      keepCard(key, view) {
        // A missing view means that the card is gone, and its entry goes with it.
        if (view) cards.set(key, view as HostInstance);
        else cards.delete(key);
      },
    };
  });

  const page = useContext(FormScrollContext)?.view;
  const frame = useRef(0);
  useEffect(() => () => cancelAnimationFrame(frame.current), []);
  const showCard = (card: string) => {
    acts.select(() => ({ card }));
    // Of several requests within one frame, the last one wins.
    cancelAnimationFrame(frame.current);
    // By then the card is drawn as the chosen one.
    frame.current = requestAnimationFrame(() => {
      const view = cards.get(card);
      // The card may have been removed before the frame came.
      if (view) scrollToView(page?.current ?? null, view);
    });
  };
  return { acts, dialog, close: () => open(undefined), selection, showCard };
}
