import { useEffect, useEffectEvent, useState } from 'react';
import { getMe } from '#/backend/store/loaders';
import { dispatch, useAppSelector } from '#/backend/store/store';
import type { ConnectedApps } from '#/backend/types';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useAppReturn } from '#/shell/requests/useSignals';

const NONE: ConnectedApps = {};

/**
 * The signed-in user's accounts, asked for when the screen opens and whenever the user comes back,
 * as from a service's own page. Without an answer they stay as they were.
 */
export function useLinkedAccounts() {
  const linked = useAppSelector(({ Me }) => Me?.user?.connected_apps) ?? NONE;
  const [loading, setLoading] = useState(true);
  const reload = async (): Promise<void> => {
    await getMe(dispatch, false, { force: true }).catch(leaveEndedSession);
    setLoading(false);
  };
  const open = useEffectEvent(reload);
  useEffect(() => void open(), []);
  useAppReturn(() => void reload());
  return { linked, loading, reload };
}
