/*
 * Frames the wizard's steps with a progress display and the two buttons for moving through them.
 * The components only draw what they are given: the step, the busy state and the press handlers
 * belong to the caller.
 */
import { StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { NeuRaisedSurface } from '#/design/surfaces/NeuRaisedSurface';
import { Icon, type IconName } from '#/design/text/Icon';
import { withAlpha } from '#/design/theme/withAlpha';
import { t } from '#/locale/translate';
import { TOTAL_WIZARD_STEPS, WIZARD_STEP_TITLES } from '../../model/phases';
import { PageText } from './PageText';
import { usePageTheme } from './pageTheme';

/** How far the wizard is; `step` counts from 0. */
export function WizardProgress({ step }: { step: number }) {
  // Steps before the current one get a tinted dot, the current one a wide dot in full colour, and
  // later ones the sunken background. With `step` 2, two dots are tinted, the third is wide and
  // the text counts 3. The dots come from the titles but the total from `TOTAL_WIZARD_STEPS`, so
  // both must agree; titles also serve as keys and must differ.
  const page = usePageTheme();
  return (
    <View style={styles.progress}>
      <Row aria-hidden style={styles.dots}>
        {WIZARD_STEP_TITLES.map((title, at) => (
          <View
            key={title}
            style={[
              styles.dot,
              at === step && styles.current,
              {
                backgroundColor:
                  at === step ? page.pink : at < step ? withAlpha(page.pink, '73') : page.bg3,
              },
            ]}
          />
        ))}
      </Row>
      <PageText size={10} color={page.t3} style={styles.centred}>
        {t('annualPlan.wizard.stepOf', { current: step + 1, total: TOTAL_WIZARD_STEPS })}
      </PageText>
    </View>
  );
}

interface AtpWizardCtaProps {
  label: string;
  onPress: () => void;
  loading?: boolean;
  disabled?: boolean;
}

/**
 * While loading, the spinner takes the place of the label, so the accessibility label is what
 * still names the button. Opacity checks `disabled` before `pressed`: a disabled button stays at
 * 0.45 even under a finger, and loading alone doesn't dim it.
 */
export function AtpWizardCta({
  label,
  onPress,
  loading = false,
  disabled = false,
}: AtpWizardCtaProps) {
  const page = usePageTheme();
  return (
    <PressTarget
      accessibilityLabel={label}
      disabled={disabled}
      busy={loading}
      onPress={onPress}
      style={({ pressed }) => [
        styles.cta,
        { backgroundColor: page.pink, opacity: disabled ? 0.45 : pressed ? 0.85 : 1 },
      ]}
    >
      {loading ? (
        <NmActivityIndicator size="small" color={page.onPink} />
      ) : (
        <PageText bold size={14} color={page.onPink} style={styles.centred}>
          {label}
        </PageText>
      )}
    </PressTarget>
  );
}

interface AtpWizardSecondaryBtnProps {
  label: string;
  icon: IconName;
  onPress: () => void;
}

/**
 * The children are a function because the raised surface needs the pressed state to change its own
 * relief, rather than the opacity that the main button uses.
 */
export function AtpWizardSecondaryBtn({ label, icon, onPress }: AtpWizardSecondaryBtnProps) {
  const page = usePageTheme();
  return (
    <PressTarget accessibilityLabel={label} onPress={onPress} style={styles.second}>
      {({ pressed }) => (
        <NeuRaisedSurface variant="raisedSm" radius={12} pressed={pressed} style={styles.wide}>
          <Row style={styles.secondary}>
            <Icon name={icon} size={15} color={page.t2} />
            <PageText numberOfLines={1}>{label}</PageText>
          </Row>
        </NeuRaisedSurface>
      )}
    </PressTarget>
  );
}

/**
 * Where both buttons share a row, `flexGrow` 4 and 1 divide the spare width: of 100 spare points
 * the main one gets 80 and the second 20.
 */
const styles = StyleSheet.create({
  progress: { gap: 2, paddingVertical: 6 },
  dots: { justifyContent: 'center', gap: 6 },
  dot: { width: 7, height: 7, borderRadius: 99 },
  current: { width: 22 },
  centred: { textAlign: 'center' },
  /** Fills the width alone, or shares it with the other button. */
  cta: { flexGrow: 4, alignSelf: 'stretch', borderRadius: 12 },
  second: { flexGrow: 1, alignSelf: 'stretch' },
  wide: { alignSelf: 'stretch' },
  secondary: { minHeight: 46, justifyContent: 'center', gap: 8, paddingHorizontal: 12 },
});
