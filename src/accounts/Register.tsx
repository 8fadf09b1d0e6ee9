/*
 * Leads through the sign-up by drawing the component of the current step. The answers live in one
 * state; `signUp`, made once, holds the actions and changes that state through `show`, and each
 * step gets both. Around the steps this screen keeps the logo, progress and backdrop, holds off
 * restarts once something is entered, fetches coming pictures and turns the system's ways back
 * into steps back. The permission sheet appears over it only when asked for and with a user known.
 */
import { useNavigation, usePreventRemove, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Image, Platform, StyleSheet, View } from 'react-native';
import { holdRestart } from '#/backend/services/restartHolds';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { isAppModalOpen } from '#/design/sheets/AppModal';
import { BrandMark } from '#/design/surfaces/BrandMark';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { DataText } from '#/design/text/DataText';
import { XeltoThemeProvider } from '#/design/theme/provider';
import { localeValue, t } from '#/locale/translate';
import { subscribeBackButton } from '#/platform/backButton';
import { Gradient } from '#/platform/Gradient';
import type { Navigator } from '#/shell/navigation/navigate';
import type { RegisterRouteParams } from '#/shell/navigation/routeParams';
import { ScreenStatusBar } from '#/shell/navigation/ScreenStatusBar';
import { NotificationPermissionSheet } from './NotificationPermissionSheet';
import { SignUpProgress } from './SignUpProgress';
import { createSignUp, newSignUp, type SignUp, type SignUpStep } from './signUp';
import { useSignUpStyles } from './signUpStyles';
import { BaselineStep } from './steps/BaselineStep';
import { CodeStep } from './steps/CodeStep';
import { ConnectionsStep } from './steps/ConnectionsStep';
import { GoalBackdrop, GoalStep } from './steps/GoalStep';
import { MobileStep } from './steps/MobileStep';
import { pictures } from './steps/options';
import { PasswordStep } from './steps/PasswordStep';
import { PersonalStep } from './steps/PersonalStep';
import { RoleStep } from './steps/RoleStep';
import { SportStep } from './steps/SportStep';

/**
 * Each of these takes the same two props, `state` and `signUp`, since one element below draws them
 * all.
 */
const steps = {
  mobile: MobileStep,
  password: PasswordStep,
  personal: PersonalStep,
  role: RoleStep,
  sport: SportStep,
  goal: GoalStep,
  baseline: BaselineStep,
  code: CodeStep,
  connections: ConnectionsStep,
};

/** What the step after this one shows: fetched while the user is busy here. */
const nextPictures: Partial<Record<SignUpStep, (keyof typeof pictures)[]>> = {
  password: ['goal'],
  personal: ['runner', 'coach'],
  role: ['cyclist', 'swimmer'],
};

function fetchPictures(step: SignUpStep): void {
  // Phones have them.
  if (Platform.OS !== 'web') return;
  // A step without an entry has nothing to fetch.
  for (const name of nextPictures[step] ?? []) {
    const { uri } = pictures[name] as { uri?: string };
    // A failure is ignored, as this only fetches ahead: the step itself still asks for its
    // picture.
    if (uri) Image.prefetch(uri).catch(() => undefined);
  }
}

/** Takes a new user from a mobile number to an account, one question at a time. */
export function Register() {
  const navigation = useNavigation() as unknown as Navigator;
  const params = (useRoute().params ?? {}) as RegisterRouteParams;
  const [state, show] = useState(() => newSignUp(params));
  // Kept in state and made only on the first render, so its functions stay the same and the back
  // button isn't subscribed anew each time. Later changes of `params` have no effect.
  const [signUp] = useState(() => createSignUp(navigation, params, show));
  const { palette, screen, column } = useSignUpStyles();
  const { step, userId, askingPermission } = state;
  const Step = steps[step];
  // The goal has a dark picture behind it, so the brand and progress take the dark theme and the
  // status bar light signs.
  const onPicture = step === 'goal';

  // True from the first character of the number. Going back and emptying the field makes it false
  // again, and the effect then runs the cleanup that `holdRestart` returned.
  const begun = step !== 'mobile' || state.mobile !== '';
  useEffect(() => (begun ? holdRestart() : undefined), [begun]);
  useEffect(() => fetchPictures(step), [step]);
  useSystemBack(navigation, signUp);

  return (
    <SafeArea plain style={screen}>
      <ScreenStatusBar signs={palette.dark || onPicture ? 'light' : 'dark'} />
      {onPicture ? (
        <GoalBackdrop />
      ) : (
        <Gradient
          direction="down"
          colors={[palette.canvas, palette.canvasSoft, palette.canvas]}
          style={StyleSheet.absoluteFill}
        />
      )}
      <View style={column}>
        <XeltoThemeProvider theme={onPicture ? 'dark' : undefined}>
          <Brand signUp={signUp} canSignIn={step === 'mobile' || step === 'password'} />
          <SignUpProgress state={state} />
        </XeltoThemeProvider>
        <Step key={step} state={state} signUp={signUp} />
      </View>
      {askingPermission && userId !== undefined && (
        <NotificationPermissionSheet userId={userId} onDismiss={signUp.closePermission} />
      )}
    </SafeArea>
  );
}

/** The phone's ways back, button and swipe, lead one step back and keep the answers. */
function useSystemBack(navigation: Navigator, { goBack }: SignUp): void {
  usePreventRemove(true, ({ data: { action } }) => {
    // Every removal of the screen is stopped first. Going back becomes a step back; other actions,
    // such as a reset after success, are dispatched again, or the user could never leave.
    if (action.type === 'GO_BACK' || action.type === 'POP') goBack();
    else navigation.dispatch(action);
  });
  // With no screen below, the button would close the app.
  useEffect(
    () =>
      subscribeBackButton(() => {
        // An open modal has the first claim on the button; false says that the press wasn't
        // handled here.
        if (isAppModalOpen()) return false;
        goBack();
        return true;
      }),
    [goBack],
  );
}

/**
 * Reads its styles itself rather than taking them from `Register`, because it is drawn inside the
 * theme provider and has to follow the dark theme of the goal step.
 */
function Brand({ signUp, canSignIn }: { signUp: SignUp; canSignIn: boolean }) {
  const { palette, brand, link } = useSignUpStyles();
  const label = t('native.n1a55098b7972');
  return (
    <Row style={brand}>
      <BrandMark dark={palette.dark} width={88} height={32} />
      {canSignIn && (
        <PressTarget
          accessibilityRole="link"
          accessibilityLabel={label}
          onPress={signUp.goToSignIn}
          // A short word stands at the edge, not in the middle of the room for a finger.
          style={{ alignItems: localeValue('flex-start', 'flex-end') }}
        >
          <DataText style={link}>{label}</DataText>
        </PressTarget>
      )}
    </Row>
  );
}
