import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerRecord, recordsOf } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import type { AtpWeek, Id } from '#/backend/types';

const NO_WEEKS: AtpWeek[] = [];

/**
 * The weeks of an athlete's annual plan, read whenever the screen is looked at again; nothing before
 * the first answer.
 */
export function useAnnualWeeks(
  userId: Id | undefined,
  refreshing: boolean,
): readonly AtpWeek[] | undefined {
  const focused = useIsFocused();
  const [read, setRead] = useState<{ owner: Id; weeks: AtpWeek[] }>();
  useEffect(() => {
    if (userId === undefined || !focused || refreshing) return undefined;
    let current = true;
    const show = (weeks: AtpWeek[]) => {
      if (current) setRead({ owner: userId, weeks });
    };
    ApiService.getAtpForUser(userId).then(
      (answer) => {
        const plan = answerRecord(answer);
        show(plan?.atp ? recordsOf(plan.weeks) : NO_WEEKS);
      },
      () => show(NO_WEEKS),
    );
    return () => {
      current = false;
    };
  }, [userId, focused, refreshing]);
  return read && sameId(read.owner, userId) ? read.weeks : undefined;
}
