/*
 * Draws the step that asks for a password, with the number of the account above the field. The
 * text goes to `signUp.typePassword`, and both the keyboard and the button submit through
 * `handlePasswordSubmit`. Its layout depends on the screen: the same footer either scrolls with
 * the content or stays below it.
 */
import { StyleSheet, View } from 'react-native';
import { XeltoField } from '#/design/controls/XeltoField';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { AuthHero } from '../AuthHero';
import { isPassword } from '../signUpAnswers';
import { useIsCompact, useSignUpStyles } from '../signUpStyles';
import { BackAction, StepButton, type StepProps, StepScroll, StepTitle } from './parts';

export function PasswordStep({ state, signUp }: StepProps) {
  const { palette, card, quiet, label, footer: footerStyle, fixed } = useSignUpStyles();
  // The arrow on the button means forward, so it points left in a right-to-left language; the one
  // in `BackAction` is turned the other way round.
  const { isRtl } = useLocale();
  const compact = useIsCompact();
  const { mobile, password, error } = state;
  // Drives only the tick beside the requirement. The button does not use it; `StepButton` asks
  // `isStepReady` about the whole state.
  const long = isPassword(password);
  // Built once and placed in one of two spots below: at the end of the scrolled content when
  // compact, otherwise as a sibling after the scroll view, so that it stays in sight. The footer
  // styles belong to the second spot; when compact, `style` is just `false`, which React Native
  // ignores.
  const footer = (
    <View style={!compact && [footerStyle, fixed]}>
      <StepButton
        state={state}
        signUp={signUp}
        onPress={signUp.handlePasswordSubmit}
        icon={
          <Icon
            name={isRtl ? 'mci/arrow-left' : 'mci/arrow-right'}
            color={brandAction.foreground}
          />
        }
      />
      <BackAction signUp={signUp} label="native.nf55d8404bc23" />
    </View>
  );
  // The error appears as the field's help, so no error line is drawn. `submit` keeps the field
  // focused after the next key, so a refused password can be corrected at once. A dash stands in
  // when there is no number.
  return (
    <>
      <StepScroll>
        <AuthHero variant="register" compact branded={false} />
        <StepTitle title="native.n0e2808d84c1c" subtitle="authWizard.passwordDescription" />
        <View style={card}>
          <Row style={styles.number}>
            <Icon name="mci/phone-outline" color={palette.textSubtle} />
            <DataText style={quiet}>{t('authWizard.accountPhone')}</DataText>
            <DataText style={[label, styles.leftToRight]}>{mobile || '—'}</DataText>
          </Row>
          <XeltoField
            password
            autoFocus
            size="lg"
            label={t('native.n9d135329ad4d')}
            placeholder={t('authWizard.passwordPlaceholder')}
            value={password}
            onChangeText={signUp.typePassword}
            onSubmitEditing={signUp.handlePasswordSubmit}
            autoComplete="new-password"
            textContentType="newPassword"
            autoCapitalize="none"
            autoCorrect={false}
            returnKeyType="next"
            submitBehavior="submit"
            help={error}
            state={error ? 'error' : 'default'}
          />
          <Row style={styles.requirement}>
            <Icon
              name={long ? 'mci/check-circle' : 'mci/check-circle-outline'}
              size={18}
              color={long ? palette.green : palette.textSubtle}
            />
            <DataText style={quiet}>{t('authWizard.passwordRequirement')}</DataText>
          </Row>
        </View>
        {compact && footer}
      </StepScroll>
      {!compact && footer}
    </>
  );
}

const styles = StyleSheet.create({
  number: { flexWrap: 'wrap', gap: 8 },
  leftToRight: { writingDirection: 'ltr' },
  requirement: { gap: 6 },
});
