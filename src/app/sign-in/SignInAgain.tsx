import { useEffect, useState } from 'react';
import { holdRestart } from '#/backend/services/restartHolds';
import { getState } from '#/backend/store/store';
import { localMobile } from '#/design/controls/mobileNumber';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { t } from '#/locale/translate';
import type { Navigator } from '#/shell/navigation/navigate';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { finishSignInAgain } from './finishSignIn';
import { SignInForm } from './LoginRegister';
import { createSignIn, newSignIn } from './signIn';

interface SignInAgainProps {
  visible: boolean;
  onClose: () => void;
}

/** Stands over whatever was being done when the session ended, which is gone on with afterwards. */
export const SignInAgain = ({ visible, onClose }: SignInAgainProps) => (
  <DSBottomSheet
    visible={visible}
    onClose={onClose}
    title={t('signInAgain.title')}
    subtitle={t('signInAgain.body')}
  >
    <Form />
  </DSBottomSheet>
);

function Form() {
  const [state, show] = useState(newSignIn);
  const [signIn] = useState(() =>
    createSignIn(navigationRef as unknown as Navigator, show, finishSignInAgain),
  );
  useEffect(() => {
    const stops = [signIn.open(), holdRestart()];
    signIn.takeNumber(localMobile(getState().Me?.user?.mobile) ?? '', true);
    return () => {
      for (const stop of stops) stop();
    };
  }, [signIn]);
  const { step } = state;
  return step !== 'recovery' && <SignInForm again step={step} state={state} signIn={signIn} />;
}
