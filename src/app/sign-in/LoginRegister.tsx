/*
 * Draws signing in as one screen that moves through steps: number, password, code by SMS, or
 * recovery of the password. The rules of these steps live in the object from `createSignIn`, which
 * gets `show` to publish each new state; the components here only draw that state and pass presses
 * and typed text back. The form is a component of its own, so that a sheet can ask a known user to
 * sign in again with the same fields.
 */
import { useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StatusBar, View } from 'react-native';
import { AuthHero } from '#/accounts/AuthHero';
import { useAuthStyles } from '#/accounts/authStyles';
import { CodeField, ErrorLine, MainButton, QuietButton, SmsButton } from '#/accounts/formParts';
import { holdRestart } from '#/backend/services/restartHolds';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { MobileField } from '#/design/controls/MobileField';
import { XeltoField } from '#/design/controls/XeltoField';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { ReplayMask } from '#/design/surfaces/replayMask';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { DataText } from '#/design/text/DataText';
import { t } from '#/locale/translate';
import type { Navigator } from '#/shell/navigation/navigate';
import { PasswordRecoveryForm } from './PasswordRecoveryForm';
import { createSignIn, newSignIn, type SignInState } from './signIn';

/**
 * Taken from the factory, so the form's props follow whatever `createSignIn` returns.
 */
type SignIn = ReturnType<typeof createSignIn>;

/**
 * The keys also define which steps `SignInForm` can draw. `recovery` is left out because it has a
 * form of its own; a further step needs an entry here and in `actions`.
 */
const titles = {
  mobile: 'native.n8aa589b7af0f',
  password: 'native.nbcbb9b59cc95',
  otp: 'authSms.codeTitle',
} as const;
/**
 * The label of the main button for each step; pressing it calls the same `submit` in all of them.
 */
const actions = {
  mobile: 'native.n4c1f73ed8563',
  password: 'native.n1a55098b7972',
  otp: 'authSms.verify',
} as const;

/** What signing up leaves behind when it leads here. */
interface LoginRouteParams {
  /**
   * When this is missing, the screen starts without a number from the route.
   */
  mobile?: string;
  hasAccount?: boolean;
}

/** Where a visitor signs in, or begins an account. */
export function LoginRegister() {
  const navigation = useNavigation() as unknown as Navigator;
  const { theme, styles } = useAuthStyles();
  const [state, show] = useState(newSignIn);
  // Made in the initializer, so one object lasts as long as the screen. Made anew on each render,
  // it would restart the effects that depend on it.
  const [signIn] = useState(() => createSignIn(navigation, show));
  // What `open` returns becomes the effect's cleanup. This effect stands before the one that takes
  // the number, and React runs them in that order, so the object is open by then.
  useEffect(() => signIn.open(), [signIn]);
  const { step, mobile, busy, offerSignUp } = state;

  // The screen can be opened without params; then no number is known and `hasAccount` is false.
  const { mobile: known, hasAccount = false } = (useRoute().params ?? {}) as LoginRouteParams;
  useEffect(() => {
    // Runs again when the route brings another number or another `hasAccount`, but not when the
    // user types.
    if (known !== undefined) signIn.takeNumber(known, hasAccount);
  }, [signIn, known, hasAccount]);
  useEffect(() => {
    // Most will go on there; whoever has an account never loads it.
    if (offerSignUp) import('#/accounts/Register').catch(() => undefined);
  }, [offerSignUp]);

  // On the first step with an empty field there is nothing to lose. One typed digit, or any later
  // step, counts as begun.
  const begun = step !== 'mobile' || mobile !== '';
  // The function that `holdRestart` returns is the cleanup: the hold ends when the screen goes or
  // the field is emptied again. The effect depends on `begun` and not on the number, so typing a
  // second digit neither drops the hold nor takes a new one.
  useEffect(() => (begun ? holdRestart() : undefined), [begun]);

  // The segment stays on `login` because the other choice calls `signUp` and changes nothing here.
  // Pressing `login` itself leads back to the number from wherever the user is.
  return (
    <SafeArea recordable style={styles.safeArea}>
      <StatusBar barStyle={theme.name === 'dark' ? 'light-content' : 'dark-content'} />
      <FormScrollView>
        <View testID="auth-container" style={styles.container}>
          <AuthHero variant="login" compact={step !== 'mobile'} />
          <View style={styles.content}>
            <DSSegmented
              value="login"
              options={[
                { value: 'login', label: t('native.n1a55098b7972'), disabled: busy },
                { value: 'register', label: t('native.naa49220b14ff'), disabled: busy },
              ]}
              onChange={(choice) =>
                choice === 'register' ? signIn.signUp() : signIn.goTo('mobile')
              }
            />
            {step === 'recovery' ? (
              <PasswordRecoveryForm
                initialMobile={mobile}
                onBusyChange={signIn.setBusy}
                onBack={signIn.leaveRecovery}
                onComplete={signIn.completeRecovery}
              />
            ) : (
              <SignInForm step={step} state={state} signIn={signIn} />
            )}
          </View>
        </View>
      </FormScrollView>
    </SafeArea>
  );
}

interface SignInFormProps {
  /**
   * Given apart from `state`, whose own step may also be `recovery`; the caller rules that out
   * first, and the type keeps it so.
   */
  step: keyof typeof titles;
  state: SignInState;
  signIn: SignIn;
  /** In a sheet with a title of its own, for a user who is known: nothing leads to another number. */
  again?: boolean;
}

/**
 * The step chooses the field, and the buttons below follow from step and `again`. At `password`,
 * for instance, the screen offers a code by SMS, recovery and another number; in the sheet only
 * the code remains. At `otp` the sheet keeps both resending and the way back to the password.
 */
export function SignInForm({ step, state, signIn, again = false }: SignInFormProps) {
  const { styles } = useAuthStyles();
  const { mobile, password, code, busy, error, offerSignUp, cooldownUntil } = state;
  // These are called without their object, here and as handlers below, so the functions of
  // `createSignIn` must not rely on `this`.
  const { submit, goTo } = signIn;
  // The screen around it holds up restarts.
  const field = {
    losesNothing: true,
    onSubmitEditing: submit,
    // Who is refused types again: the keyboard stays, which a phone would take from a locked field.
    submitBehavior: 'submit',
  } as const;
  // Shared by the SMS buttons of the password and code steps, so a wait that began with the first
  // code also holds back "resend".
  const sms = { until: cooldownUntil, disabled: busy, onPress: signIn.sendCode };
  return (
    <View style={styles.form}>
      {!again && (
        <DataText accessibilityRole="header" style={styles.title}>
          {t(titles[step])}
        </DataText>
      )}
      {step !== 'mobile' && (
        <ReplayMask>
          <DataText style={styles.mobile}>{mobile}</DataText>
        </ReplayMask>
      )}
      {step === 'mobile' && (
        <MobileField
          {...field}
          value={mobile}
          onChangeText={signIn.typeMobile}
          returnKeyType="next"
        />
      )}
      {step === 'password' && (
        <XeltoField
          {...field}
          password
          autoFocus
          label={t('native.n9d135329ad4d')}
          value={password}
          onChangeText={signIn.typePassword}
          autoComplete="current-password"
          textContentType="password"
          autoCapitalize="none"
          returnKeyType="done"
        />
      )}
      {step === 'otp' && (
        <>
          <DataText style={styles.body}>{t('authSms.codeSent')}</DataText>
          <CodeField {...field} value={code} onChangeText={signIn.typeCode} returnKeyType="done" />
        </>
      )}
      <ErrorLine>{error}</ErrorLine>
      <MainButton label={t(actions[step])} loading={busy} onPress={submit} />
      {step === 'password' && <SmsButton {...sms} label={t('authSms.useOtp')} />}
      {step !== 'otp' && !again && (
        <QuietButton
          label={t('passwordRecovery.open')}
          disabled={busy}
          onPress={() => goTo('recovery')}
        />
      )}
      {step === 'otp' && (
        <>
          <SmsButton {...sms} label={t('authSms.resend')} />
          <QuietButton
            label={t('authSms.usePassword')}
            disabled={busy}
            onPress={() => goTo('password')}
          />
        </>
      )}
      {step !== 'mobile' && !again && (
        <QuietButton
          label={t('native.nf55d8404bc23')}
          disabled={busy}
          onPress={() => goTo('mobile')}
        />
      )}
      {offerSignUp && !again && (
        <QuietButton label={t('native.na63393130c5a')} disabled={busy} onPress={signIn.signUp} />
      )}
    </View>
  );
}
