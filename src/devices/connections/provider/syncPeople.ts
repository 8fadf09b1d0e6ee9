import { useMemo } from 'react';
import { useAppSelector } from '#/backend/store/store';
import type { SyncRecipient } from '#/shell/chrome/deviceConnections';
import { positiveNumber } from '#/workout-model/numbers';
import { isAthleteUser } from '#/workout-model/role';

export interface SyncPeople {
  /** Whose devices they are. */
  owner: number | null;
  isAthlete: boolean;
  /** Whom new files are uploaded for: the owner, or the athlete whom a coach has selected. */
  recipient: SyncRecipient | undefined;
}

export function useSyncPeople(): SyncPeople {
  const user = useAppSelector(({ Me }) => Me?.user);
  const selected = useAppSelector(({ athlete }) => athlete);
  const isAthlete = isAthleteUser(user);
  const source = !isAthlete && selected?.id ? selected : user;
  const id = positiveNumber(source?.id);
  const name =
    source?.full_name || [source?.first_name, source?.last_name].filter(Boolean).join(' ');
  const recipient = useMemo(() => (id ? { id, name } : undefined), [id, name]);
  return { owner: positiveNumber(user?.id), isAthlete, recipient };
}

/** What starts by itself sends nothing into another person's calendar. */
export const isOwnSync = ({ owner, recipient }: SyncPeople): boolean =>
  owner !== null && recipient?.id === owner;
