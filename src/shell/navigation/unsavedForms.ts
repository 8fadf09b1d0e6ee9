import { sameId } from '#/backend/store/ids';
import { getState, subscribe } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { focusedTab, screenInFront, tabsState } from './navigationRef';

/** A form whose changes aren't saved. */
interface UnsavedForm {
  /** Of the screen that holds it; none where that keeps its form while another tab is open. */
  routeKey?: string;
  /** Goes on at once, or when the user has agreed to lose the changes. */
  requestLeave(leave: () => void): void;
  /** What it holds is for the athlete selected in the header, and gone with another one. */
  ofAthlete: boolean;
  /** Takes the screen, and what lies on it, from its stack. */
  close(): void;
}

const forms = new Set<UnsavedForm>();

/** The answer lets go of the form. */
export function holdForm(form: UnsavedForm): () => void {
  forms.add(form);
  return () => void forms.delete(form);
}

/** Whether something typed goes with a screen, or with this one, were another record to take its place. */
export const isTypingInScreen = (key?: string): boolean =>
  [...forms].some(({ routeKey }) => (key ? routeKey === key : routeKey !== undefined));

/** Goes on in a screen, after a question where something typed there goes with what it shows. */
export function leaveInScreen(key: string, go: () => void): void {
  const lost = [...forms].find(({ routeKey }) => routeKey === key);
  if (lost) lost.requestLeave(go);
  else go();
}

/**
 * Goes to a tab, after a question for each unsaved form that is lost on the way: those of the tab
 * that is left and, when the new one returns to its first screen, those that lie there, from the top
 * down. Screens hear nothing of either, so nobody else could ask.
 */
export function leaveForTab(tab: string, returns: boolean, go: () => void): void {
  const screens = tabsState()?.routes.flatMap(({ key, name, state }) =>
    (name === tab ? returns : name === focusedTab())
      ? [key, ...(state?.routes ?? []).map((route) => route.key)]
      : [],
  );
  const top = screens?.findLast((screen) => isTypingInScreen(screen));
  const lost = [...forms].find(({ routeKey }) => top && routeKey === top);
  if (!lost) {
    go();
    return;
  }
  lost.requestLeave(() => {
    forms.delete(lost);
    lost.close();
    leaveForTab(tab, returns, go);
  });
}

const selectedAthlete = (): Id | undefined => getState().athlete?.id;

const typed = new Set<{ params: object; athleteId: Id | undefined }>();

/**
 * Something is typed in the screen with this key and these params, until the answer is called: for the
 * selected athlete, or for another one who is selected while the screen is in front.
 */
export function holdAthlete(key: string, params: object): () => void {
  const entry = { params, athleteId: selectedAthlete() };
  typed.add(entry);
  const stop = subscribe(() => {
    const isOpen = screenInFront() === key || entry.athleteId === undefined;
    if (isOpen) entry.athleteId = selectedAthlete();
  });
  return () => {
    stop();
    typed.delete(entry);
  };
}

/** For whom something is typed in the screen with these params. Until then it is for who is selected. */
export function athleteOfForm(params: object): Id | undefined {
  const entry = [...typed].find((each) => each.params === params);
  return entry ? entry.athleteId : selectedAthlete();
}

/** An unsaved form that is lost when this athlete is selected. */
export function formLostFor(athleteId: Id): UnsavedForm | undefined {
  // Until an athlete is selected, it is the user.
  const stays = sameId(athleteId, selectedAthlete() ?? getState().Me?.user?.id);
  return stays ? undefined : [...forms].find(({ ofAthlete }) => ofAthlete);
}

/** Selects an athlete, after a question for each form that is lost with the one of before. */
export function leaveForAthlete(athleteId: Id, go: () => void): void {
  const lost = formLostFor(athleteId);
  if (!lost) {
    go();
    return;
  }
  lost.requestLeave(() => {
    forms.delete(lost);
    leaveForAthlete(athleteId, go);
  });
}
