import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { readLinkedAccounts, takeLinkedPerson } from '#/devices/connections/accounts/linkedPerson';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { useScreen } from '#/shell/navigation/useScreen';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { readIntegrationResult } from './integrationCallback';

/**
 * Says how the linking of an account ended when its page leads back to the app. Whether it is
 * linked, the server's own record says; without that nothing is said.
 */
export function useIntegrationCallbacks(): void {
  const navigation = useNavigation();
  const { params } = useScreen<'setting'>();
  const result = readIntegrationResult(params);

  const tell = useEffectEvent(async () => {
    if (!result) return;
    const { param, key, name: p0, refused, message } = result;
    const isSameSession = captureAuthSessionScope();
    const personId = await takeLinkedPerson();
    // Any page of the web can lead here, and would have its words in the app.
    const text2 = personId === undefined ? undefined : message;
    const linked = await readLinkedAccounts(personId).catch((failure) => {
      void leaveEndedSession(failure);
    });
    navigation.setParams({ [param]: undefined } as never);
    if (!linked || !isSameSession()) return;
    if (!refused && linked[key]) {
      Toaster({ type: 'success', text1: t('connectionsHub.linked', { p0 }), text2 });
    } else Toaster({ type: 'error', text1: t('connectionsHub.notLinked', { p0 }), text2 });
  });
  const param = result && params?.[result.param];
  useEffect(() => {
    if (param) void tell();
  }, [param]);
}
