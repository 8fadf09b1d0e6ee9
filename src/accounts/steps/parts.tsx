/*
 * Supplies the pieces that the sign-up steps are put together from, so that they look and behave
 * alike. A step wraps its content in the scroll frame, begins with a heading and ends with the
 * error, the way on and the way back. Choices report a press and get `checked` from outside;
 * nothing here stores an answer. Colours come from `useSignUpStyles`, and whatever points or fades
 * sideways is turned by `isRtl`.
 */
import type { ComponentProps, ReactNode } from 'react';
import {
  Image,
  type ImageSourcePropType,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { useArrival } from '#/design/text/arrival';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { XeltoThemeProvider } from '#/design/theme/provider';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Gradient } from '#/platform/Gradient';
import { ErrorLine } from '../formParts';
import { isStepReady, type SignUp, type SignUpState } from '../signUp';
import { shade, useSignUpStyles } from '../signUpStyles';

export interface StepProps {
  state: SignUpState;
  signUp: SignUp;
}

/**
 * `style` is taken out of the props and applied to the scrolled content, after the shared style,
 * so a step can tighten gaps or padding. The other props are spread last and may replace what is
 * set here, including a whole `contentContainerStyle`.
 */
export function StepScroll({ style, ...scroll }: ComponentProps<typeof FormScrollView>) {
  const styles = useSignUpStyles();
  return (
    <FormScrollView
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.scroll, style]}
      {...scroll}
    />
  );
}

/** What each step begins with: who can't see it come up goes on there. */
export function StepHeading({ title }: { title: TextKey }) {
  const styles = useSignUpStyles();
  // The arrival props are spread first, so the title style set here wins over one they might
  // bring.
  return (
    <Heading {...useArrival(title, '')} style={styles.title}>
      {t(title)}
    </Heading>
  );
}

export function StepTitle({ title, subtitle }: { title: TextKey; subtitle: TextKey }) {
  const styles = useSignUpStyles();
  return (
    <View style={styles.heading}>
      <StepHeading title={title} />
      <DataText style={styles.subtitle}>{t(subtitle)}</DataText>
    </View>
  );
}

export const StepError = ({ children }: { children: string }) => (
  <ErrorLine color={useSignUpStyles().palette.error}>{children}</ErrorLine>
);

interface StepButtonProps extends StepProps, Pick<ComponentProps<typeof DSButton>, 'icon'> {
  /** "Continue" without one. */
  label?: TextKey;
  /**
   * Without one, the press goes to `signUp.goOn`. Steps that must send something first pass their
   * own handler.
   */
  onPress?: () => void;
}

/** Leads on, once what the step asks for is there. */
export function StepButton({
  state,
  signUp,
  label = 'native.n4c1f73ed8563',
  onPress = signUp.goOn,
  icon,
}: StepButtonProps) {
  const styles = useSignUpStyles();
  // Readiness is judged from the whole state by `isStepReady`, not by the step that draws the
  // button, so a new requirement belongs there.
  return (
    <DSButton
      size="lg"
      shape="rounded"
      label={t(label)}
      icon={icon}
      loading={state.busy}
      disabled={!isStepReady(state)}
      onPress={onPress}
      style={styles.wide}
    />
  );
}

export function BackAction({
  signUp,
  label = 'native.nb233883d0d1b',
}: {
  signUp: SignUp;
  label?: TextKey;
}) {
  const { palette, subtitle } = useSignUpStyles();
  const { isRtl } = useLocale();
  // The arrow points to where the text began: left in a left-to-right language, right otherwise.
  // The style is a function because the dimming depends on whether the target is pressed.
  return (
    <PressTarget
      accessibilityLabel={t(label)}
      onPress={signUp.goBack}
      style={({ pressed }) => [parts.back, pressed && parts.dimmed]}
    >
      <Row style={parts.backRow}>
        <Icon
          name={isRtl ? 'mci/arrow-right' : 'mci/arrow-left'}
          size={18}
          color={palette.textMuted}
        />
        <DataText style={subtitle}>{t(label)}</DataText>
      </Row>
    </PressTarget>
  );
}

/** What most steps end with: why one can't go on, the way on and the way back. */
export const StepEnd = (button: StepButtonProps) => (
  <>
    <StepError>{button.state.error}</StepError>
    <StepButton {...button} />
    <BackAction signUp={button.signUp} />
  </>
);

/** One of several, of which one is chosen. */
export function Choice({ checked, style, ...press }: PressTargetProps) {
  const styles = useSignUpStyles();
  // The caller's props are spread first, so the role and `checked` can't be overridden. The styles
  // go from general to special: base, chosen, pressed, and the step's own last, which is how
  // `GoalStep` sets a wider border. A style given as a function is called with the press state,
  // like one given to the target directly.
  return (
    <PressTarget
      {...press}
      accessibilityRole="radio"
      checked={checked}
      style={(state) => [
        styles.choice,
        checked && styles.chosen,
        state.pressed && parts.dimmed,
        typeof style === 'function' ? style(state) : style,
      ]}
    />
  );
}

export function SelectionMark({ selected }: { selected: boolean }) {
  const { palette } = useSignUpStyles();
  // Hidden from screen readers, since the `Choice` around it already tells whether it is checked.
  // The border is there in both states, so the mark stays 24 wide and the row doesn't move.
  return (
    <View
      aria-hidden
      style={[
        parts.mark,
        { borderColor: selected ? palette.accentBorder : palette.lineStrong },
        selected && { backgroundColor: palette.accentBorder },
      ]}
    >
      {selected && <Icon name="mci/check" size={14} color={palette.onAccent} />}
    </View>
  );
}

/** Words on a picture are light on dark, whatever the theme around them. */
export const OnPicture = ({ children }: { children: ReactNode }) => (
  <XeltoThemeProvider theme="dark">{children}</XeltoThemeProvider>
);

interface CardPictureProps {
  /**
   * Bundled pictures are expected to face the right-to-left layout; `CardPicture` mirrors them for
   * the other one.
   */
  source: ImageSourcePropType;
  /** Its width over its height; it is as wide as the card. */
  aspectRatio?: number;
  /** How much of its height lies above the card. */
  raised?: number;
  /** The strength of the shade, from the picture's side to that of the words. */
  opacities: number[];
  /**
   * One stop for each opacity, rising from 0 to 1 and counted from the picture's side, whichever
   * way the language runs.
   */
  stops: number[];
  style?: StyleProp<ViewStyle>;
}

/** The picture behind a card, which fades where the words stand. */
export function CardPicture({
  source,
  aspectRatio = 1,
  raised = 0,
  opacities,
  stops,
  style,
}: CardPictureProps) {
  const { palette } = useSignUpStyles();
  const { isRtl } = useLocale();
  const colors = shade(palette, ...opacities);
  // The gradient runs left to right, so a left-to-right layout needs opacities and stops turned
  // round. The role card's 0, 0.3, 0.84, 0.92 at 0, 0.35, 0.5, 1 become 0.92, 0.84, 0.3, 0 at 0,
  // 0.5, 0.65, 1: dark on the left under the words, clear on the right. Each stop is taken from 1,
  // then the list is reversed so that it still rises. The image is mirrored to match.
  return (
    <View aria-hidden style={[StyleSheet.absoluteFill, parts.untouchable, style]}>
      <Image
        source={source}
        resizeMode="cover"
        style={[
          parts.picture,
          {
            aspectRatio,
            transform: [{ translateY: `${-raised * 100}%` }, { scaleX: isRtl ? 1 : -1 }],
          },
        ]}
      />
      <Gradient
        direction="right"
        colors={isRtl ? colors : colors.reverse()}
        stops={isRtl ? stops : stops.map((stop) => 1 - stop).reverse()}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

/** Choices that stand for one question. */
export const Choices = ({ label, children }: { label: string; children: ReactNode }) => (
  <View accessibilityRole="radiogroup" accessibilityLabel={label} style={parts.choices}>
    {children}
  </View>
);

/**
 * `untouchable` lets presses pass through the picture to the card. `height: 'auto'` replaces the
 * fixed height that a bundled image brings along, so the full width and the aspect ratio decide
 * it. The mark's radius of 12 is half its 24, which makes it round.
 */
const parts = StyleSheet.create({
  back: { alignSelf: 'center', paddingHorizontal: 16 },
  backRow: { gap: 8 },
  dimmed: { opacity: 0.65 },
  mark: {
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: 12,
  },
  untouchable: { pointerEvents: 'none' },
  picture: { width: '100%', height: 'auto' },
  choices: { gap: 12 },
});
