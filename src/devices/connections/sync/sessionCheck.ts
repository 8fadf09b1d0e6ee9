import { getStoredAuthToken } from '#/backend/session/authSession';
import { cancelled } from '#/devices/protocols/wire/deviceRequest';

/** Fails once the caller has stopped or somebody else is signed in than at the beginning. */
export async function openSessionCheck(active: () => boolean, signal?: AbortSignal) {
  const token = await getStoredAuthToken();
  const check = async () => {
    if (!token) throw new Error('DEVICE_AUTH_REQUIRED');
    const same = (await getStoredAuthToken()) === token;
    if (!same || !active() || signal?.aborted) throw cancelled();
  };
  await check();
  return { token, check };
}
