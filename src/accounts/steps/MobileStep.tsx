/*
 * Draws the step that asks for the mobile number, with a link for those who already have an
 * account. Typing goes to `signUp.typeMobile`, and both the keyboard's next key and the button
 * call `handleMobileSubmit`. The link leaves through `goToSignIn`.
 */
import { MobileField } from '#/design/controls/MobileField';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import { AuthHero } from '../AuthHero';
import { useIsCompact, useSignUpStyles } from '../signUpStyles';
import { StepButton, type StepProps, StepScroll, StepTitle } from './parts';

export function MobileStep({ state, signUp }: StepProps) {
  const { palette, link } = useSignUpStyles();
  const { textAlign } = useAppLayout();
  // The error is shown as the field's own help text, so this step has no separate error line.
  // While `busy` is set, the field and the sign-in link are locked, so the number can't change
  // under a running request.
  const { mobile, busy, error } = state;
  // One constant serves both the visible link and its accessibility label.
  const signIn = t('native.nda5f4544057a');
  return (
    <StepScroll>
      <AuthHero variant="register" branded={false} compact={useIsCompact()} />
      <StepTitle title="native.ne10e8f1a4057" subtitle="native.n5686b3f04cbf" />
      <MobileField
        leading={<Icon name="mci/phone-outline" color={palette.textSubtle} />}
        value={mobile}
        editable={!busy}
        onChangeText={signUp.typeMobile}
        onSubmitEditing={signUp.handleMobileSubmit}
        returnKeyType="next"
        inputStyle={{ textAlign }}
        help={error}
        state={error ? 'error' : 'default'}
      />
      <StepButton state={state} signUp={signUp} onPress={signUp.handleMobileSubmit} />
      <PressTarget
        accessibilityRole="link"
        accessibilityLabel={signIn}
        disabled={busy}
        onPress={signUp.goToSignIn}
        style={{ alignSelf: 'center', paddingHorizontal: 16 }}
      >
        <DataText style={[link, { textAlign: 'center' }]}>{signIn}</DataText>
      </PressTarget>
    </StepScroll>
  );
}
