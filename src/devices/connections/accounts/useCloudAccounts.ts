/*
 * Runs the linking and unlinking of accounts for one user and reports the results. Cloud accounts
 * go through work, which uses the request guard and notes the key in hand; linking Garmin is left
 * to useGarminConnection, while unlinking it shares the path of the others. Unlinking asks first,
 * then calls the server, corrects the stored profile and reloads the user. The returned busyKey
 * combines both sources of activity for the rows.
 */
import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { authorisationAddress } from '#/backend/api/readers';
import { PROFILE_SAVED } from '#/backend/store/actions';
import { getMe } from '#/backend/store/loaders';
import { dispatch, getState } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { expectAddress } from '#/platform/links';
import { athleteRecord } from '#/shell/chrome/athleteRecord';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import type { AnswerChecks } from '#/shell/requests/requestGuard';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { isCloudIntegrationProvider } from './cloudProviders';
import { noteLinking } from './linkedPerson';
import { useGarminConnection } from './useGarminConnection';

interface Unlinking {
  question: TextKey;
  done: TextKey;
  failed: TextKey;
}

const garminWords: Unlinking = {
  question: 'native.n2aaf50340dba',
  done: 'native.naac89abeb82f',
  failed: 'native.n6ba00129d0ec',
};

/**
 * Strava differs in its question alone; the words for success and failure are shared.
 */
const cloudWords = (key: string): Unlinking => ({
  question:
    key === 'strava' ? 'athleteSettings.connections.stravaDisconnect' : 'native.n2739a2e2ca21',
  done: 'native.n3f34278769b7',
  failed: 'native.n6161b34fc70f',
});

/** The reload that follows may fail, but the account is gone. */
function noteUnlinked(userId: Id, key: string): void {
  const user = athleteRecord(getState(), userId);
  // The whole set is sent with one entry changed: garmin and polar both true become garmin false,
  // polar true. Without a record it is just the one false entry.
  const connected_apps = { ...user?.connected_apps, [key]: false };
  dispatch({ type: PROFILE_SAVED, payload: { id: userId, connected_apps } });
}

/** Links and unlinks a user's accounts, one at a time, and says how that went. */
export function useCloudAccounts(userId: Id | null | undefined) {
  const { write, busy } = useRequestGuard(userId);
  // Not cleared when the work ends, so it has a meaning only while busy is true.
  const [working, setWorking] = useState<string>();
  const garmin = useGarminConnection(userId, (error) =>
    reportFailure(error, { isSameSession: () => true }, { title: 'native.n86f3126049c1' }),
  );

  const work = (key: string, task: (userId: Id, answer: AnswerChecks) => Promise<void>) =>
    write(async (answer) => {
      if (!userId) return;
      setWorking(key);
      await task(userId, answer);
    });

  const connect = (key: string): void => {
    // Noted before any page opens, because the page that leads back doesn't say whose account it
    // was; takeLinkedPerson reads it then.
    if (userId) void noteLinking(userId);
    if (key === 'garmin') void garmin.connect();
    // Ends the call for garmin, which has just been started, and for keys that can't be linked,
    // such as apple.
    if (!isCloudIntegrationProvider(key)) return;
    void work(key, async (id, answer) => {
      // Taken before the address is known, so each way out has to open or close it.
      const page = expectAddress();
      try {
        const address = authorisationAddress(await ApiService.getCloudIntegrationAuthUrl(key, id));
        // Caught just below, so a missing address closes the page and is reported like a failed
        // request.
        if (!address) throw new Error(t('native.n56918a01964d'));
        if (answer.isCurrent()) await page.open(address);
        else page.close();
      } catch (failure) {
        page.close();
        const p0 = key.toUpperCase();
        await reportFailure(failure, answer, { title: 'native.nb673b1960a47', p0 });
      }
    });
  };

  const unlink = (key: string) =>
    work(key, async (id, answer) => {
      const { done, failed } = key === 'garmin' ? garminWords : cloudWords(key);
      const p0 = key.toUpperCase();
      try {
        if (key === 'garmin') await ApiService.disconnectGarmin(id);
        else await ApiService.disconnectCloudIntegration(key, id);
        // Reached only when the server call didn't throw, so a refused unlinking leaves the
        // profile as it was.
        noteUnlinked(id, key);
        await getMe(dispatch, false, { force: true });
        if (answer.isSameSession()) Toaster({ type: 'success', text1: t(done, { p0 }) });
      } catch (failure) {
        await reportFailure(failure, answer, { title: failed, p0 });
      }
    });

  const disconnect = (key: string): void => {
    const isGarmin = key === 'garmin';
    // Drops a press during other work, and unknown keys, before any question appears.
    if (busy || !(isGarmin || isCloudIntegrationProvider(key))) return;
    // The title says Garmin for that account and the key in capitals for the rest, such as POLAR.
    const title = t('native.n13876aab128e', { p0: isGarmin ? 'Garmin' : key.toUpperCase() });
    const { question } = isGarmin ? garminWords : cloudWords(key);
    // False for Strava; the filter below then removes it, so the question stands without a
    // trailing space.
    const stops = key !== 'strava' && t('athleteSettings.connections.syncStops');
    // Nothing is unlinked until the destructive choice is pressed; the other one just closes the
    // question.
    systemAlert(title, [t(question), stops].filter(Boolean).join(' '), [
      { text: t('native.nfa7af603d430'), cancel: true },
      { text: t('native.nbd8fd596878d'), destructive: true, onPress: () => void unlink(key) },
    ]);
  };

  /** The account that is being linked or unlinked. */
  const busyKey = garmin.connecting ? 'garmin' : busy ? (working ?? null) : null;
  // Garmin's own attempt takes precedence in busyKey, whatever working still holds. The garmin
  // object is passed on so that the sheets act on the same attempt.
  return { busyKey, connect, disconnect, garmin };
}
