import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { StructureStep } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { leftToRight } from '#/workout-model/digits';
import { stepZoneColor } from '#/workout-model/structure/zoneColors';
import { useBuilder } from './builderContext';
import { describeStepDuration } from './stepTexts';
import { formatBuilderIntensityLabel } from './targetLabels';

interface StepRowProps {
  step: StructureStep;
  /** Its place in the workout; the steps of a repetition have none. */
  number: number | undefined;
  /** In the user's hand, above the others. */
  lifted: boolean;
  onEditIntensity: () => void;
  onEditLength: () => void;
  onMenu: () => void;
  handle: Partial<PressTargetProps>;
}

/** One half of "70–80 % FTP (175–200 W)"; the whole where there is only one. */
function halfOf(label: string, absolute: boolean): string {
  if (!absolute) return label.replace(/\s*\([^)]*\)/g, '');
  return /\(([^)]*)\)/.exec(label)?.[1] ?? label;
}

/** Percent and what they come to, each on a line of its own. */
const inLines = (label: string): string =>
  label
    .split(/ (?=\()/)
    .map(leftToRight)
    .join('\n');

/** A step as a row of the table: its name, its length and how hard it is. */
export function StepRow({
  step,
  number,
  lifted,
  onEditIntensity,
  onEditLength,
  onMenu,
  handle,
}: StepRowProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const { metric, targetMode, thresholds } = useBuilder();
  const [absolute, setAbsolute] = useState(false);
  const target = step.targets?.[0];
  const options = { ...thresholds, targetUnit: target?.unit };
  const intensity = formatBuilderIntensityLabel(
    target?.minValue,
    target?.maxValue,
    metric,
    options,
    targetMode,
  );
  const duration = describeStepDuration(step).replace(/^00:/, '');
  const inRepeat = number === undefined;
  const name = inRepeat ? step.name || 'Step' : `${number}. ${step.name ?? ''}`;
  const color = stepZoneColor(step, { ...thresholds, primaryIntensityMetric: metric });
  const figure = [styles.figure, { color: theme.text }];
  return (
    <Row
      style={[
        styles.row,
        inRepeat ? styles.lineAbove : styles.lineBelow,
        { borderColor: theme.hairline },
        lifted && { backgroundColor: theme.surfaceRaised },
      ]}
    >
      <PressTarget
        {...handle}
        accessibilityLabel={t('builderParity.edit')}
        onPress={onEditIntensity}
        style={[row, styles.stage, inRepeat && styles.inRepeat]}
      >
        <View style={[styles.zone, { backgroundColor: color }]} />
        <DataText
          numberOfLines={2}
          style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}
        >
          {name}
        </DataText>
      </PressTarget>
      <PressTarget
        accessibilityLabel={`${duration}, ${t('builder.exactLength')}`}
        onPress={onEditLength}
        style={styles.duration}
      >
        <DataText numberOfLines={1} adjustsFontSizeToFit style={figure}>
          {leftToRight(duration)}
        </DataText>
      </PressTarget>
      <PressTarget
        accessibilityLabel={intensity}
        onPress={inRepeat ? onEditIntensity : () => setAbsolute(!absolute)}
        style={inRepeat ? styles.wideIntensity : styles.intensity}
      >
        <DataText numberOfLines={3} style={figure}>
          {inLines(inRepeat ? intensity : halfOf(intensity, absolute))}
        </DataText>
      </PressTarget>
      {!inRepeat && (
        <PressTarget
          accessibilityLabel={t('builderParity.actions')}
          onPress={onMenu}
          style={styles.menu}
        >
          <Icon name="ion/ellipsis-vertical" size={18} color={theme.textMuted} />
        </PressTarget>
      )}
    </Row>
  );
}

const column = (width: number) => ({ width, minWidth: 0 });

const columns = StyleSheet.create({
  duration: column(72),
  intensity: column(92),
  menu: column(40),
  /** Where there is no menu. */
  wideIntensity: column(132),
});

/** Above the rows. */
export function StepHeadings() {
  const theme = useXeltoTheme();
  const text = [styles.heading, { color: theme.textSubtle }];
  const fitted = { numberOfLines: 1, adjustsFontSizeToFit: true };
  return (
    <Row>
      <DataText style={[text, styles.stageHeading]}>{t('builderParity.stage')}</DataText>
      <DataText {...fitted} style={[text, columns.duration]}>
        {t('builderParity.duration')}
      </DataText>
      <DataText {...fitted} style={[text, columns.intensity]}>
        {t('builderParity.intensity')}
      </DataText>
      <View style={columns.menu} />
    </Row>
  );
}

const styles = StyleSheet.create({
  ...columns,
  row: { minHeight: 56 },
  lineAbove: { borderTopWidth: 1 },
  lineBelow: { borderBottomWidth: 1 },
  stage: { flex: 1, justifyContent: 'flex-start', gap: 8, paddingVertical: 6 },
  inRepeat: { paddingHorizontal: 8 },
  zone: { alignSelf: 'stretch', width: 4, minHeight: 28, borderRadius: 2 },
  name: { flex: 1, fontSize: 13, lineHeight: 19 },
  figure: { fontSize: 12, lineHeight: 18, textAlign: 'center' },
  heading: { fontSize: 11, lineHeight: 18, textAlign: 'center' },
  stageHeading: { flex: 1 },
});
