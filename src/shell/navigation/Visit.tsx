import { useIsFocused, useNavigation, useRoute } from '@react-navigation/native';
import { Fragment, type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { isChoosingFiles } from '#/backend/files/ownFiles';
import { subscribeLaterDay } from '#/backend/services/appReturn';
import { sameId } from '#/backend/store/ids';
import { getState } from '#/backend/store/store';
import { isModalOpen } from '#/design/sheets/openModals';
import { athleteRecord, goOnWithAthlete } from '../chrome/athleteRecord';
import { movedEntry, typedFor } from './openedAgain';
import { screenOptions } from './screenOptions';
import { isTypingInScreen } from './unsavedForms';

/**
 * Stands around each screen. One that `beginsAnew` does so when it is opened again, unless something is
 * typed there: it only gets other params, and what it began with would stay. Left open, a new entry
 * moves on with the days, and what is typed for one athlete doesn't go to another.
 */
export function Visit({ children }: { children: ReactNode }) {
  const { key, name, params } = useRoute();
  const beginsAnew = screenOptions.get(name)?.beginsAnew === true;
  const [visit, setVisit] = useState({ params, count: 0 });
  if (visit.params !== params) {
    const isNew = beginsAnew && !isTypingInScreen(key);
    setVisit({ params, count: visit.count + Number(isNew) });
  }

  const navigation = useNavigation();
  const moveOn = useEffectEvent((seen: string, day: string) => {
    // An iPhone would keep a modal whose screen begins anew below it.
    if (!params || isTypingInScreen(key) || isModalOpen() || isChoosingFiles()) return;
    const moved = movedEntry(params, seen, day);
    if (moved) navigation.setParams(moved as never);
  });
  // Never before the user's eyes.
  useEffect(
    () => (beginsAnew ? subscribeLaterDay((...days) => moveOn(...days)) : undefined),
    [beginsAnew],
  );

  const focused = useIsFocused();
  const returnToAthlete = useEffectEvent(() => {
    const athlete = params && athleteRecord(getState(), typedFor(params, key));
    if (!athlete || sameId(athlete.id, getState().athlete?.id)) return;
    goOnWithAthlete(athlete.id, athlete, () => undefined);
  });
  // Another one may have been selected in a screen that lay on this one.
  useEffect(() => {
    if (focused && beginsAnew) returnToAthlete();
  }, [focused, beginsAnew]);
  return <Fragment key={visit.count}>{children}</Fragment>;
}
