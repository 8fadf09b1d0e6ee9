import { createContext, useContext, useEffect, useState } from 'react';
import { holdRestart } from '#/backend/services/restartHolds';
import { createHeld } from '#/backend/store/held';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';

type Stop = () => void;

/** Asks whether what isn't saved may go. */
export function askToDiscard(answer: (agreed: boolean) => void): void {
  systemAlert(t('auditFixes.unsavedTitle'), t('auditFixes.unsavedBody'), [
    { text: t('auditFixes.keepEditing'), cancel: true, onPress: () => answer(false) },
    { text: t('auditFixes.discard'), destructive: true, onPress: () => answer(true) },
  ]);
}

interface Input {
  /** Called when it is saved, though it goes on standing there. */
  onSaved?: () => void;
  /** It is being saved: nobody has to ask about it. */
  locked?: boolean;
}

/** A screen or a sheet: what isn't saved in it gets lost with it. */
export function createInputPlace() {
  const inputs = new Set<Input>();
  const forms = new Set<object>();
  const unsaved = createHeld(false);
  const tell = () => unsaved.set(forms.size === 0 && [...inputs].some(({ locked }) => !locked));
  const keep = <Item extends object>(items: Set<Item>, item: Item, end?: () => void): Stop => {
    items.add(item);
    tell();
    return () => {
      items.delete(item);
      end?.();
      tell();
    };
  };
  return {
    /** Whether somebody has to ask before the place closes. */
    unsaved,
    /** Something here isn't saved, until the answer is called. */
    hold: (input: Input = {}): Stop => keep(inputs, input),
    lock(input: Input, locked: boolean): void {
      input.locked = locked;
      tell();
    },
    /** A changed form asks by itself. Once it doesn't, all that was typed here is saved or given up. */
    holdForm: (): Stop =>
      keep(forms, {}, () => {
        for (const input of inputs) {
          if (!input.onSaved) continue;
          inputs.delete(input);
          input.onSaved();
        }
      }),
    /** Closes the place at once, or when the user has agreed to lose what was typed. */
    leave(close: () => void): void {
      if (unsaved.get()) askToDiscard((agreed) => agreed && close());
      else close();
    },
  };
}

export type InputPlace = ReturnType<typeof createInputPlace>;

/** Where there is no screen of the tabs, as before the sign-in, only a restart has to wait. */
const elsewhere: InputPlace = {
  ...createInputPlace(),
  hold: holdRestart,
  holdForm: () => () => undefined,
};

/** The place around whatever is drawn. */
export const InputPlaceContext = createContext(elsewhere);

/** Closes the screen or sheet around this, after a question where something typed would go. */
export const useLeavePlace = (): InputPlace['leave'] => useContext(InputPlaceContext).leave;

/** Holds what isn't typed into a field, or stays when its field has gone. */
export function useUnsaved(unsaved: boolean, input?: Input): void {
  const place = useContext(InputPlaceContext);
  useEffect(() => (unsaved ? place.hold(input) : undefined), [unsaved, place, input]);
}

/** Stands in a sheet in which more than texts is entered: `when` there is something to lose. */
export function Unsaved({ when }: { when: boolean }): null {
  useUnsaved(when);
  return null;
}

/** Holds what was typed over the text before, until it is saved, given up or as it was. */
export function useTypedText(text: string, losesNothing: boolean, locked: boolean) {
  const [before, setBefore] = useState<string>();
  const [input] = useState<Input>(() => ({ onSaved: () => setBefore(undefined) }));
  const place = useContext(InputPlaceContext);
  useEffect(() => place.lock(input, locked), [place, input, locked]);
  useUnsaved(!losesNothing && before !== undefined && text.trim() !== before.trim(), input);
  /** To be called with each change that the user makes. */
  return () => setBefore((known) => known ?? text);
}
