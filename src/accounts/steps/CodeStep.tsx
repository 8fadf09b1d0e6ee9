/*
 * Draws the step where the texted code is typed, below the number it was sent to. It keeps no
 * state: values come from `state`, and typing, sending, resending and going back are handed to
 * `signUp`. The keyboard's done key and the button call the same `handleCodeSubmit`.
 */
import { DataText } from '#/design/text/DataText';
import { t } from '#/locale/translate';
import { CodeField, SmsButton } from '../formParts';
import { useSignUpStyles } from '../signUpStyles';
import { BackAction, StepButton, StepError, type StepProps, StepScroll, StepTitle } from './parts';

/** Proves that the number is the user's. */
export function CodeStep({ state, signUp }: StepProps) {
  const { subtitle } = useSignUpStyles();
  // `cooldownUntil` and `busy` reach the resend button separately, since waiting and working are
  // different reasons to hold it; the step button reads `busy` from `state` itself.
  const { mobile, code, busy, error, cooldownUntil } = state;
  return (
    <StepScroll>
      <StepTitle title="authSms.codeLabel" subtitle="authSms.codeSent" />
      <DataText style={[subtitle, { writingDirection: 'ltr' }]}>{mobile}</DataText>
      <CodeField
        value={code}
        onChangeText={signUp.typeCode}
        onSubmitEditing={signUp.handleCodeSubmit}
        returnKeyType="done"
      />
      <StepError>{error}</StepError>
      <StepButton state={state} signUp={signUp} onPress={signUp.handleCodeSubmit} />
      <SmsButton
        until={cooldownUntil}
        label={t('authSms.resend')}
        disabled={busy}
        onPress={signUp.sendCode}
      />
      <BackAction signUp={signUp} />
    </StepScroll>
  );
}
