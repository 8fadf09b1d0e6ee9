import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { StructureStep } from '#/backend/types';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { isOpenDurationStep, stepLength } from '#/workout-model/structure/steps';
import { FIRST_LENGTHS, LengthUnit, unitOf } from './LengthUnit';
import { NudgeRow } from './NudgeRow';
import { changeStepLength } from './stepEdits';
import { compactStepLength } from './stepTexts';

interface StepLengthControlsProps {
  step: StructureStep;
  onChange: (step: StructureStep) => void;
  onEdit: () => void;
}

const NUDGES = { second: 60, meter: 100 };
/** The last length in each unit: a look at the other one loses nothing. */
function useLengths(step: StructureStep): typeof FIRST_LENGTHS {
  const [lengths, setLengths] = useState(FIRST_LENGTHS);
  const unit = unitOf(step);
  const value = serverNumber(step.length?.value) ?? lengths[unit];
  if (value !== lengths[unit]) setLengths({ ...lengths, [unit]: value });
  return lengths;
}

export function StepLengthControls({ step, onChange, onEdit }: StepLengthControlsProps) {
  const lengths = useLengths(step);
  const unit = unitOf(step);
  const open = isOpenDurationStep(step.openDuration);
  const nudge = (direction: number) =>
    open
      ? undefined
      : () => onChange(changeStepLength(step, stepLength(step) + direction * NUDGES[unit]));
  return (
    <View style={styles.column}>
      <LengthUnit
        value={unit}
        disabled={open}
        onChange={(chosen) => onChange(changeStepLength(step, lengths[chosen], chosen))}
      />
      <NudgeRow
        less={{ label: t('builder.shorten'), onPress: nudge(-1) }}
        more={{ label: t('builder.extend'), onPress: nudge(1) }}
        text={open ? t('builder.lap') : compactStepLength(step)}
        label={t('builder.exactLength')}
        onPress={onEdit}
      />
    </View>
  );
}

const styles = StyleSheet.create({ column: { flex: 1, minWidth: 0 } });
