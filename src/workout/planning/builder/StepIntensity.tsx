/*
 * Shows how hard a step is, with buttons to lower and raise it, the metric above and the athlete's
 * own value below. A nudge makes a changed step with adjustStepIntensity and gives it to onChange;
 * the new percentage appears once that step comes back as a prop. Presses on the metric and on the
 * value are only reported to the parent.
 */
import { StyleSheet, View } from 'react-native';
import type { StructureStep } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import {
  getCategoryFromPrimaryMetric,
  type IntensityThresholds,
} from '#/workout-model/targets/metrics';
import { NudgeRow } from './NudgeRow';
import { adjustStepIntensity, primaryTarget, stepPercentRange } from './stepEdits';
import { stepIntensityAbsoluteLabel } from './stepTexts';
import { shownPercent } from './targetLabels';
import { useStudioColors } from './useStudioColors';

interface StepIntensityProps {
  step: StructureStep;
  metric: string;
  thresholds: IntensityThresholds;
  onChange: (step: StructureStep) => void;
  /**
   * Called by a press on the percentage, which StepItem answers by opening the target editor.
   */
  onEdit: () => void;
  /**
   * The metric isn't changed from here: StepItem takes it from the builder and opens the setup on
   * this press.
   */
  onMetricPress: () => void;
}

/**
 * What one press changes, handed to adjustStepIntensity as 5 or -5.
 */
const POINTS = 5;

/**
 * Keyed by the categories of getCategoryFromPrimaryMetric; the speed category is worded as pace.
 */
const metricNames = {
  power: 'builder.power',
  speed: 'builder.pace',
  hr: 'builder.heartRate',
} as const;

/**
 * The two ends are compared as they are shown, so a range whose ends read alike is written once:
 * 80 and 80 give 80%, 80 and 90 give 80–90%.
 */
function percentText(step: StructureStep, metric: string, thresholds: IntensityThresholds) {
  // Has to come first: without a target there is no range to put into words.
  if (!primaryTarget(step)) return MISSING;
  const range = stepPercentRange(step, metric, thresholds);
  const [min, max] = [shownPercent(range.min), shownPercent(range.max)];
  return min === max ? `${min}%` : `${min}–${max}%`;
}

/** How hard the step is, in percent, and what that is for the athlete. */
export function StepIntensity({
  step,
  metric,
  thresholds,
  onChange,
  onEdit,
  onMetricPress,
}: StepIntensityProps) {
  const theme = useXeltoTheme();
  const colors = useStudioColors();
  const { row } = useAppLayout();
  // Gives a handler only for a step with a target. Otherwise it gives undefined, which disables
  // the button. The handler starts from the step last drawn, so the parent has to pass the changed
  // step back before the next press can add to it.
  const nudge = (points: number) =>
    primaryTarget(step)
      ? () => onChange(adjustStepIntensity(step, points, metric, thresholds))
      : undefined;
  // A metric without a category is named as heart rate.
  const name = t(metricNames[getCategoryFromPrimaryMetric(metric) ?? 'hr']);
  return (
    <View style={styles.column}>
      <PressTarget
        accessibilityLabel={`${name}, ${t('builder.metric')}`}
        onPress={onMetricPress}
        style={styles.chip}
      >
        <View style={[row, styles.capsule, { backgroundColor: colors.control }]}>
          <DataText style={[styles.name, { color: colors.ink, fontFamily: theme.fontBold }]}>
            {name}
          </DataText>
          <Icon name="ion/chevron-down" size={12} color={colors.muted} />
        </View>
      </PressTarget>
      <NudgeRow
        less={{ label: t('builder.lower'), onPress: nudge(-POINTS) }}
        more={{ label: t('builder.raise'), onPress: nudge(POINTS) }}
        text={percentText(step, metric, thresholds)}
        label={t('builder.exactIntensity')}
        onPress={onEdit}
      />
      <DataText numberOfLines={1} style={[styles.absolute, { color: colors.muted }]}>
        {stepIntensityAbsoluteLabel(step, metric, thresholds)}
      </DataText>
    </View>
  );
}

/**
 * The line with the athlete's value keeps a height of 18 even when its text is empty, so the
 * column doesn't jump.
 */
const styles = StyleSheet.create({
  column: { flex: 1, minWidth: 0 },
  chip: { alignSelf: 'center' },
  capsule: {
    minHeight: 26,
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 14,
    borderRadius: 13,
  },
  name: { fontSize: 10 },
  absolute: { minHeight: 18, fontSize: 11, lineHeight: 18, textAlign: 'center' },
});
