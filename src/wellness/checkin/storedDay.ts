import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { addToStorage, getFromStorage, removeFromStorage } from '#/backend/storage/durableStore';
import { checkinKey, OWNER_KEY, readStoredCheckins } from './storedCheckins';

/** The same as at any sign-out, for one that was cut short: by then nobody's check-in is open. */
async function forgetStoredDay(): Promise<void> {
  const owner = Number(await getFromStorage({ key: OWNER_KEY }));
  if (!owner) return;
  const key = checkinKey(owner);
  const stored = readStoredCheckins(await getFromStorage({ key }), owner);
  if (stored?.today) await addToStorage({ key, value: { ...stored, today: undefined } });
  await removeFromStorage({ key: OWNER_KEY });
}

registerSignOutStep('files', forgetStoredDay);
