import { useEffect, useEffectEvent, useState } from 'react';
import { useAppSelector } from '#/backend/store/store';
import type { ConnectedApps, Id } from '#/backend/types';
import { athleteRecord } from '#/shell/chrome/athleteRecord';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useAppReturn } from '#/shell/requests/useSignals';
import { readLinkedAccounts } from './linkedPerson';

const NONE: ConnectedApps = {};

/**
 * The accounts of a person, or of the user, asked for when the screen opens and whenever the user
 * comes back, as from a service's own page. Without an answer they stay as they were.
 */
export function useLinkedAccounts(personId?: Id) {
  const linked =
    useAppSelector((state) => athleteRecord(state, personId ?? state.Me?.user?.id))
      ?.connected_apps ?? NONE;
  const [loading, setLoading] = useState(true);
  const reload = async (): Promise<void> => {
    await readLinkedAccounts(personId).catch(leaveEndedSession);
    setLoading(false);
  };
  const open = useEffectEvent(reload);
  useEffect(() => void open(), []);
  useAppReturn(() => void reload());
  return { linked, loading, reload };
}
