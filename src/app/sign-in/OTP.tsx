/*
 * Asks for the code that was sent by SMS and signs the user in with it. There is no button to
 * submit: each change of the field goes to `otp.type`, together with the number. The object from
 * `createOtp` holds the rules and publishes state through `show`, from which the field, the error,
 * the countdown and the loading overlay are drawn. Restarts of the app are held off for as long as
 * the screen stands.
 */
import { useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useCooldown } from '#/accounts/cooldown';
import { codeAutofill, ErrorLine } from '#/accounts/formParts';
import pattern from '#/assets/Images/Back_Pattern.webp';
import { holdRestart } from '#/backend/services/restartHolds';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { ReplayMask } from '#/design/surfaces/replayMask';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { DataText } from '#/design/text/DataText';
import { DataTextInput } from '#/design/text/DataTextInput';
import { ResFont } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { colors } from '#/design/theme/legacy';
import { useXeltoTheme } from '#/design/theme/provider';
import { clockText } from '#/locale/clockText';
import { t } from '#/locale/translate';
import type { Navigator } from '#/shell/navigation/navigate';
import { AnimatedBrandLogo } from './AnimatedBrandLogo';
import { createOtp, newOtp } from './otp';

/** Signs in with the code that was sent to the number in the route. */
export function OTP() {
  const navigation = useNavigation() as unknown as Navigator;
  // The number may arrive as text or as a number; from here on it is text, which is empty when the
  // route has none.
  const { mobile: number } = (useRoute().params ?? {}) as { mobile?: string | number };
  const mobile = String(number ?? '');
  const theme = useXeltoTheme();
  const feature = useFeatureColors();
  // Margins are shares of the window, so they follow a rotation or a resized browser: at a width
  // of 400 the sides get 400 × 0.075 = 30.
  const { width, height } = useWindowDimensions();
  const [{ code, error, loading, resending, cooldownUntil }, show] = useState(newOtp);
  // Made once per screen and without the number. That is why `type` and `resend` are handed
  // `mobile` at each call, and so get the one now in the route.
  const [otp] = useState(() => createOtp(navigation, show));
  // As `otp` stays the same object, this opens it once when the screen appears; what `open`
  // returns serves as the cleanup.
  useEffect(() => otp.open(), [otp]);
  // `holdRestart` is itself the effect, and the function it returns lets go when the screen is
  // left. Unlike the first sign-in screen, this one holds from the start, since a code is already
  // on its way.
  useEffect(holdRestart, []);

  // The error shows in three places: as the field's hint for screen readers, in the colour of its
  // line and as text below. Signing in locks the field, while resending does not; both bring up
  // the overlay and disable "resend". The back button comes after the scrolling form, so it lies
  // above it and stays put while the form scrolls.
  return (
    <SafeArea plain recordable style={{ backgroundColor: feature.bg }}>
      <Image aria-hidden source={pattern} resizeMode="cover" style={styles.pattern} />
      <FormScrollView
        contentContainerStyle={{ paddingHorizontal: width * 0.075, paddingTop: height * 0.22 }}
      >
        <AnimatedBrandLogo style={{ alignSelf: 'center', marginBottom: height * 0.05 }} />
        <DataText
          accessibilityRole="header"
          style={{ color: feature.text, fontFamily: theme.fontBold, fontSize: ResFont(2.7) }}
        >
          {t('native.n8181479e50cf')}
        </DataText>
        <ReplayMask>
          <DataText style={{ color: feature.muted, fontSize: ResFont(2.4) }}>
            {sentTo(mobile)}
          </DataText>
        </ReplayMask>
        <DataTextInput
          {...codeAutofill}
          autoFocus
          accessibilityLabel={t('auditFixes.otpLabel')}
          accessibilityHint={error}
          editable={!loading}
          value={code}
          onChangeText={(text) => otp.type(text, mobile)}
          style={[
            styles.code,
            { color: feature.text, borderColor: error ? theme.errorText : feature.accent },
          ]}
        />
        <View style={styles.error}>
          <ErrorLine>{error}</ErrorLine>
        </View>
        <Resend
          until={cooldownUntil}
          disabled={loading || resending}
          onPress={() => otp.resend(mobile)}
        />
      </FormScrollView>
      <View style={[styles.back, { top: height * 0.025, left: width * 0.05 }]}>
        <BackButton navigation={navigation} />
      </View>
      <ModalBase
        visible={loading || resending}
        onRequestClose={otp.hideOverlay}
        accessibilityLabel={t('dsControls.loading')}
      >
        <NmActivityIndicator size="large" color={colors.primaryWhite} />
      </ModalBase>
    </SafeArea>
  );
}

/** The number stands inside the sentence, or at its end. */
function sentTo(mobile: string): string {
  // The part after the number differs by language. If it is a single character, such as a full
  // stop, it follows the number directly; if it is longer, a space goes between them.
  const rest = t('native.ne47a2e66d235');
  return `${t('native.nb66c826884a6')} ${mobile}${rest.length > 1 ? ' ' : ''}${rest}`;
}

interface ResendProps {
  /**
   * The moment when the wait ends, not its length.
   */
  until: number;
  disabled: boolean;
  onPress: () => void;
}

/**
 * Shows either the running wait or the offer to send again, in the same place.
 */
function Resend({ until, disabled, onPress }: ResendProps) {
  const feature = useFeatureColors();
  // The hook lets the caller reshape the time left; handing it back unchanged gives plain seconds,
  // of which both the test and the clock below are made.
  const seconds = useCooldown(until, (left) => left);
  const waiting = seconds > 0;
  const clock = clockText(seconds);
  // The button keeps its spoken name during the wait, when the clock takes the place of its
  // visible text, so a screen reader still says what it is for.
  return (
    <Row style={styles.resend}>
      <DataText style={{ color: feature.text }}>
        {t(waiting ? 'native.n56518b7e63d1' : 'native.n3df185043f56')}
      </DataText>
      <PressTarget
        accessibilityLabel={t('native.n757f38ce8bc0')}
        disabled={disabled || waiting}
        onPress={onPress}
      >
        <DataText style={{ color: waiting ? feature.muted : feature.accent }}>
          {waiting ? clock : t('native.n757f38ce8bc0')}
        </DataText>
      </PressTarget>
    </Row>
  );
}

/**
 * Does nothing when no screen lies beneath, as when this one was opened first; `goBack` would have
 * nowhere to go.
 */
function BackButton({ navigation }: { navigation: Navigator }) {
  const theme = useXeltoTheme();
  // Width, height and radius all take this value. A radius of at least half the side makes the
  // square a circle.
  const size = ResFont(6);
  // The dark theme brings its own colour for controls; otherwise the fixed one from the older
  // palette is used.
  const backgroundColor = theme.name === 'dark' ? theme.control : colors.backback;
  return (
    <PressTarget
      accessibilityLabel={t('common.back')}
      onPress={() => navigation.canGoBack() && navigation.goBack()}
    >
      <View
        style={[styles.circle, { width: size, height: size, borderRadius: size, backgroundColor }]}
      >
        <Icon name="entypo/chevron-thin-left" size={ResFont(3)} color={theme.textSubtle} />
      </View>
    </PressTarget>
  );
}

/**
 * The code is written from left to right in every language, so its digits keep their order where
 * the text runs the other way. The outline width of 0 removes the browser's focus ring; the
 * coloured line below the field remains. The pattern is placed absolutely and so takes no room
 * from the form.
 */
const styles = StyleSheet.create({
  pattern: { position: 'absolute', width: '100%', height: '100%' },
  code: {
    width: '100%',
    minHeight: 56,
    marginTop: 24,
    borderBottomWidth: 2,
    fontSize: 28,
    letterSpacing: 16,
    textAlign: 'center',
    writingDirection: 'ltr',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  error: { alignItems: 'center', marginTop: 12 },
  resend: { alignItems: 'center', justifyContent: 'center', gap: 8, marginTop: 12 },
  back: { position: 'absolute' },
  circle: { alignItems: 'center', justifyContent: 'center' },
});
