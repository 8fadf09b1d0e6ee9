import { useState } from 'react';
import { View } from 'react-native';
import { useAuthStyles } from '#/accounts/authStyles';
import { useCooldown } from '#/accounts/cooldown';
import { CodeField, ErrorLine, MainButton, QuietButton, SmsButton } from '#/accounts/formParts';
import { MobileField } from '#/design/controls/MobileField';
import { XeltoField } from '#/design/controls/XeltoField';
import { ReplayMask } from '#/design/surfaces/replayMask';
import { DataText } from '#/design/text/DataText';
import { t } from '#/locale/translate';
import { createRecovery, newRecovery, type RecoveryState } from './recovery';

interface PasswordRecoveryFormProps {
  initialMobile: string;
  onBack: () => void;
  /** The user wants to sign in with the new password. */
  onComplete: (mobile: string) => void;
  onBusyChange: (busy: boolean) => void;
}

/** A new password for whoever gets the number's SMS. */
export function PasswordRecoveryForm({
  initialMobile,
  onBack,
  onComplete,
  onBusyChange,
}: PasswordRecoveryFormProps) {
  const { styles } = useAuthStyles();
  const [state, show] = useState(() => newRecovery(initialMobile));
  const [recovery] = useState(() => createRecovery(initialMobile, show, onBusyChange));
  const { phase, mobile, loading, error, cooldownUntil } = state;
  const waiting = useCooldown(cooldownUntil, (seconds) => seconds > 0);

  if (phase === 'done' || phase === 'uncertain') {
    return (
      <Outcome phase={phase} onSignIn={() => onComplete(mobile)} onRestart={recovery.restart} />
    );
  }
  const reset = phase === 'reset';
  return (
    <View style={styles.form}>
      <DataText accessibilityRole="header" style={styles.title}>
        {t('passwordRecovery.title')}
      </DataText>
      <ReplayMask>
        <DataText style={styles.body}>
          {reset ? t('passwordRecovery.codeIntro', { mobile }) : t('passwordRecovery.intro')}
        </DataText>
      </ReplayMask>
      {reset ? (
        <ResetFields state={state} recovery={recovery} />
      ) : (
        <MobileField
          autoFocus
          value={mobile}
          editable={!loading}
          onChangeText={recovery.typeMobile}
          onSubmitEditing={recovery.sendCode}
          returnKeyType="done"
        />
      )}
      <ErrorLine>{error}</ErrorLine>
      <MainButton
        label={t(reset ? 'passwordRecovery.save' : 'passwordRecovery.sendCode')}
        loading={loading}
        disabled={!reset && waiting}
        onPress={reset ? recovery.save : recovery.sendCode}
      />
      {(reset || waiting) && (
        <SmsButton
          until={cooldownUntil}
          label={t('authSms.resend')}
          disabled={loading}
          onPress={recovery.sendCode}
        />
      )}
      {reset && (
        <QuietButton
          label={t('native.nf55d8404bc23')}
          disabled={loading || waiting}
          onPress={recovery.restart}
        />
      )}
      <QuietButton label={t('passwordRecovery.back')} disabled={loading} onPress={onBack} />
    </View>
  );
}

interface ResetFieldsProps {
  state: RecoveryState;
  recovery: ReturnType<typeof createRecovery>;
}

function ResetFields({ state, recovery }: ResetFieldsProps) {
  const { code, newPassword, confirmation, loading } = state;
  const secret = {
    password: true,
    editable: !loading,
    autoComplete: 'new-password',
    textContentType: 'newPassword',
    autoCapitalize: 'none',
  } as const;
  return (
    <>
      <CodeField value={code} editable={!loading} onChangeText={recovery.typeCode} />
      <XeltoField
        {...secret}
        label={t('passwordRecovery.newPassword')}
        help={t('passwordRecovery.passwordHint')}
        value={newPassword}
        onChangeText={recovery.typePassword}
      />
      <XeltoField
        {...secret}
        label={t('passwordRecovery.confirmPassword')}
        value={confirmation}
        onChangeText={recovery.typeConfirmation}
        onSubmitEditing={recovery.save}
        returnKeyType="done"
      />
    </>
  );
}

interface OutcomeProps {
  phase: 'done' | 'uncertain';
  onSignIn: () => void;
  onRestart: () => void;
}

function Outcome({ phase, onSignIn, onRestart }: OutcomeProps) {
  const { styles } = useAuthStyles();
  const uncertain = phase === 'uncertain';
  return (
    <View style={styles.form}>
      <DataText accessibilityRole="header" style={styles.title}>
        {t(uncertain ? 'passwordRecovery.uncertainTitle' : 'passwordRecovery.successTitle')}
      </DataText>
      <DataText accessibilityRole={uncertain ? 'alert' : undefined} live style={styles.body}>
        {t(uncertain ? 'passwordRecovery.uncertainBody' : 'passwordRecovery.successBody')}
      </DataText>
      <MainButton
        label={t(uncertain ? 'passwordRecovery.checkLogin' : 'passwordRecovery.signIn')}
        onPress={onSignIn}
      />
      {uncertain && <QuietButton label={t('passwordRecovery.restart')} onPress={onRestart} />}
    </View>
  );
}
