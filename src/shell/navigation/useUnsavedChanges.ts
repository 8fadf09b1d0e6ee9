import { StackActions, usePreventRemove, useRoute } from '@react-navigation/native';
import { useCallback, useContext, useEffect, useRef } from 'react';
import { holdRestart } from '#/backend/services/restartHolds';
import { askToDiscard, InputPlaceContext } from '#/design/text/unsavedInput';
import { subscribePageClose } from '#/platform/pageClose';
import type { Navigator } from './navigate';
import { screenOptions } from './screenOptions';
import { holdAthlete, holdForm } from './unsavedForms';

type Leave = () => void;

/** The keys of the screens with nothing left to be asked about: what was in them is saved, or given up. */
let ending: readonly string[] = [];
/** For hooks that keep them: the compiler makes no copy of a variable. */
const endingNow = () => ending;

function endWith(screens: readonly string[], leave: Leave): void {
  const before = ending;
  ending = screens;
  leave();
  ending = before;
}

/** Takes away what lies on a screen, and with `itself` also the screen. */
function uncover(navigation: Navigator, routeKey: string, itself = false): void {
  const { type, routes = [] } = navigation.getState?.() ?? {};
  const first = routes.findIndex(({ key }) => key === routeKey) + Number(!itself);
  if (type !== 'stack' || first <= 0 || first === routes.length) return;
  // By its own name it would lead back to where it was opened from.
  const unnamed = { ...StackActions.pop(routes.length - first), source: undefined };
  navigation.dispatch(unnamed);
}

interface RemovingAction {
  payload?: { name?: string; routes?: { name: string }[] };
}

const leadsToSignIn = ({ payload }: RemovingAction): boolean =>
  [payload, ...(payload?.routes ?? [])].some(
    (route) => screenOptions.get(route?.name ?? '')?.signedOut,
  );

/**
 * Asks before a changed form is left, by whatever way: its own buttons, the phone's, a swipe,
 * another tab or, in a browser, the end of the page. `navigation` is the screen's own. A form
 * `ofAthlete` begins anew for each athlete selected in the header, which is asked about as well. One
 * that is `ofTab` fills a tab by itself, and stays there while others are open.
 */
export function useUnsavedChanges(
  navigation: Navigator,
  dirty: boolean,
  { ofAthlete = false, ofTab = false } = {},
) {
  const { key: routeKey, params } = useRoute();
  const place = useContext(InputPlaceContext);
  /** Once the user has agreed, until the form is clean again. */
  const allowed = useRef(false);
  const asking = useRef(false);
  useEffect(() => {
    if (!dirty) allowed.current = false;
  }, [dirty]);

  /** Leaves at once, or when the user has agreed to lose the changes. */
  const requestLeave = useCallback(
    (leave: Leave): void => {
      const settled = endingNow();
      const answer = (agreed: boolean) => {
        asking.current = false;
        // Its save has arrived, and the form is gone.
        if (allowed.current) return;
        allowed.current = agreed;
        if (agreed) endWith([...settled, routeKey], leave);
        // Nobody is to go on in what lies in front of it: it would be saved twice, or go unasked.
        else if (settled.length > 0) endWith(settled, () => uncover(navigation, routeKey));
      };
      if (!dirty || allowed.current || ending.includes(routeKey)) leave();
      else if (!asking.current) {
        asking.current = true;
        askToDiscard(answer);
      }
    },
    [dirty, routeKey, navigation],
  );

  /**
   * After a save, while the form still counts as changed: leaves without a question, also what is
   * left of it in the screen that it was begun in.
   */
  const leaveSaved = useCallback(
    (leave: Leave, begunIn?: string): void => {
      allowed.current = true;
      const { routes = [] } = navigation.getState?.() ?? {};
      const below = routes.slice(0, routes.findIndex(({ key }) => key === routeKey) + 1);
      const begun = below.findLast((route) => route.name === begunIn);
      endWith(begun ? [routeKey, begun.key] : [routeKey], leave);
    },
    [routeKey, navigation],
  );

  usePreventRemove(dirty, ({ data: { action } }) => {
    const goOn = () => navigation.dispatch(action);
    if (leadsToSignIn(action)) goOn();
    else requestLeave(goOn);
  });

  useEffect(
    () => (dirty && params ? holdAthlete(routeKey, params) : undefined),
    [dirty, routeKey, params],
  );

  useEffect(() => {
    if (!dirty) return undefined;
    const close = () => uncover(navigation, routeKey, true);
    const stops = [
      holdForm({ routeKey: ofTab ? undefined : routeKey, requestLeave, close, ofAthlete }),
      subscribePageClose(() => allowed.current),
      holdRestart(),
      place.holdForm(),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, [dirty, routeKey, requestLeave, navigation, ofAthlete, ofTab, place]);

  return { requestLeave, leaveSaved };
}
