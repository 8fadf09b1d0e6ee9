import { readAthleteDetails } from '#/backend/api/athleteDetails';
import { addToStorage, getFromStorage, removeFromStorage } from '#/backend/storage/durableStore';
import { PROFILE_SAVED } from '#/backend/store/actions';
import { sameId } from '#/backend/store/ids';
import { getMe } from '#/backend/store/loaders';
import { dispatch, getState } from '#/backend/store/store';
import type { ConnectedApps, Id } from '#/backend/types';

/** Survives the time in the browser, in which phones may end the app. */
const KEY = 'xelto_linking_for';

/** Whose account is being linked: the page that does it doesn't say so afterwards. */
export const noteLinking = (personId: Id): Promise<unknown> =>
  addToStorage({ key: KEY, value: personId }).catch(() => undefined);

/** The same once the page leads back, which ends the linking; nobody where none was under way. */
export async function takeLinkedPerson(): Promise<Id | undefined> {
  const personId = await getFromStorage<Id>({ key: KEY }).catch(() => null);
  await removeFromStorage({ key: KEY }).catch(() => undefined);
  return personId ?? undefined;
}

/** Asks the server which accounts of a person are linked; without a person, of the user. */
export async function readLinkedAccounts(personId?: Id): Promise<ConnectedApps> {
  const own = () => getState().Me?.user;
  if (personId === undefined || !own() || sameId(personId, own()?.id)) {
    await getMe(dispatch, true, { force: true });
    if (personId === undefined || sameId(personId, own()?.id)) return own()?.connected_apps ?? {};
  }
  const { id, connected_apps } = await readAthleteDetails(personId);
  if (connected_apps) dispatch({ type: PROFILE_SAVED, payload: { id, connected_apps } });
  return connected_apps ?? {};
}
