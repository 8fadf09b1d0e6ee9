import { useRef, useState } from 'react';
import { isAnyTabRecording } from '#/backend/services/restartHolds';
import { clearAuthSession } from '#/backend/session/authSession';
import { dispatch } from '#/backend/store/store';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { resetStack } from '../navigation/navigate';
import { navigationRef } from '../navigation/navigationRef';

/** The way out of the account, for every button that leads there. */
export function useSignOut() {
  const [leaving, setLeaving] = useState(false);
  const left = useRef(false);

  const signOut = async () => {
    if (left.current) return;
    left.current = true;
    setLeaving(true);
    try {
      await clearAuthSession(dispatch);
    } catch {
      // Nothing could be removed: the user is still in, and can try again.
      left.current = false;
      setLeaving(false);
      return;
    }
    void resetStack(navigationRef, 'splash');
  };

  /** Only without a recording: its controls are behind the sign-in. */
  const unlessRecording = (go: () => void) => async () => {
    if (await isAnyTabRecording()) {
      systemAlert(t('recorder.leave.title'), t('recorder.leave.signOut'));
    } else go();
  };
  const ask = () =>
    systemAlert(t('native.nbf5696ba3389'), t('native.ncbe6dcc85547'), [
      { text: t('native.nfa7af603d430'), cancel: true },
      { text: t('native.n39db927c23ae'), destructive: true, onPress: () => void signOut() },
    ]);
  return {
    leaving,
    ask: unlessRecording(ask),
    /** Without a question. */
    leave: unlessRecording(() => void signOut()),
  };
}
