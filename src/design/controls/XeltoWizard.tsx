/*
 * Shows the progress through a form as a row of named bars, with the content of the current step
 * below. It keeps no state: the caller passes `current` and swaps the children when the step
 * changes.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import { useXeltoTheme } from '../theme/provider';

/**
 * The names also serve as React keys, so they must differ from one another.
 */
interface XeltoWizardStepsProps {
  /** Their names, the first one first. */
  steps: readonly string[];
  /** The index of the step that is shown. */
  current: number;
}

/**
 * Bars fill up to and including the current step, but only that step has its name in the stronger
 * colour and is marked for screen readers. With three steps and `current` 1, bars 0 and 1 are
 * filled and name 1 stands out.
 */
export function XeltoWizardSteps({ steps, current }: XeltoWizardStepsProps) {
  const theme = useXeltoTheme();
  return (
    <Row style={styles.steps}>
      {steps.map((step, index) => (
        <View key={step} aria-current={index === current ? 'step' : undefined} style={styles.step}>
          <View
            style={[
              styles.bar,
              { backgroundColor: index <= current ? theme.accent : theme.surfaceSunken },
            ]}
          />
          <DataText
            numberOfLines={1}
            style={[styles.name, { color: index === current ? theme.text : theme.textSubtle }]}
          >
            {step}
          </DataText>
        </View>
      ))}
    </Row>
  );
}

interface XeltoWizardProps extends XeltoWizardStepsProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** One step of a longer form, under the row of all of them. */
export const XeltoWizard = ({ children, style, ...steps }: XeltoWizardProps) => (
  <View style={[styles.wizard, style]}>
    <XeltoWizardSteps {...steps} />
    {children}
  </View>
);

/**
 * `flex: 1` with `minWidth: 0` gives the steps equal widths, so a long name is cut to its one line
 * instead of widening its step.
 */
const styles = StyleSheet.create({
  wizard: { gap: 16 },
  steps: { gap: 8 },
  step: { flex: 1, minWidth: 0, gap: 6 },
  bar: { height: 4, borderRadius: 2 },
  name: { fontSize: 11, textAlign: 'center' },
});
