import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerRecord, recordsOf } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import type { AtpWeek, Id } from '#/backend/types';
import { useAppReturn } from '#/shell/requests/useSignals';

const NO_WEEKS: AtpWeek[] = [];

/**
 * The weeks of an athlete's annual plan, read whenever the screen or the app is looked at again; nothing
 * before the first answer. A failure leaves those that are known.
 */
export function useAnnualWeeks(
  userId: Id | undefined,
  refreshing: boolean,
): readonly AtpWeek[] | undefined {
  const focused = useIsFocused();
  const [returns, setReturns] = useState(0);
  useAppReturn(() => setReturns((count) => count + 1));
  const [read, setRead] = useState<{ owner: Id; weeks: AtpWeek[] }>();
  const known = read && sameId(read.owner, userId) ? read.weeks : undefined;
  const fail = useEffectEvent((owner: Id) => setRead({ owner, weeks: known ?? NO_WEEKS }));
  // biome-ignore lint/correctness/useExhaustiveDependencies: each return asks anew
  useEffect(() => {
    if (userId === undefined || !focused || refreshing) return undefined;
    let current = true;
    ApiService.getAtpForUser(userId).then(
      (answer) => {
        const plan = answerRecord(answer);
        const weeks = plan?.atp ? recordsOf(plan.weeks) : NO_WEEKS;
        if (current) setRead({ owner: userId, weeks });
      },
      () => current && fail(userId),
    );
    return () => {
      current = false;
    };
  }, [userId, focused, refreshing, returns]);
  return known;
}
