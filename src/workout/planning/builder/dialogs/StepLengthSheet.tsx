import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { StructureStep } from '#/backend/types';
import { NumberField } from '#/design/controls/NumberField';
import { firstField } from '#/design/sheets/firstField';
import { t } from '#/locale/translate';
import { typedNumber } from '#/locale/typedNumber';
import { isOpenDurationStep, stepLength } from '#/workout-model/structure/steps';
import { DurationWheels } from '../../entry/DurationWheels';
import { FIRST_LENGTHS, LengthUnit, unitOf } from '../LengthUnit';
import { changeStepLength } from '../stepEdits';
import { DialogCard } from './DialogCard';

interface StepLengthSheetProps {
  step: StructureStep;
  onSave: (step: StructureStep) => void;
  onClose: () => void;
}

/** Sets a step's length exactly, in time or in metres. An open step isn't open any more then. */
export function StepLengthSheet({ step, onSave, onClose }: StepLengthSheetProps) {
  const own = unitOf(step);
  const [unit, setUnit] = useState(own);
  const lengths = { ...FIRST_LENGTHS, [own]: stepLength(step) };
  const [seconds, setSeconds] = useState(Math.round(lengths.second));
  const [metres, setMetres] = useState(String(lengths.meter));
  const value = unit === 'meter' ? typedNumber(metres) : seconds;
  const [opened] = useState(value);
  const valid = value !== null && value > 0;
  const save = () => {
    if (!valid) return;
    const changed = unit === own && value === opened ? step : changeStepLength(step, value, unit);
    onSave(isOpenDurationStep(step.openDuration) ? { ...changed, openDuration: false } : changed);
    onClose();
  };
  return (
    <DialogCard
      scrollable
      title={t('builder.length')}
      confirmDisabled={!valid}
      onClose={onClose}
      onConfirm={save}
    >
      <View style={styles.column}>
        <LengthUnit value={unit} onChange={setUnit} />
        {unit === 'meter' ? (
          <NumberField
            {...firstField()}
            selectTextOnFocus
            label={`${t('native.n53e4b74e582d')} (m)`}
            value={metres}
            onChangeText={setMetres}
            onSubmitEditing={save}
          />
        ) : (
          <DurationWheels total={seconds} setTotal={setSeconds} />
        )}
      </View>
    </DialogCard>
  );
}

const styles = StyleSheet.create({ column: { gap: 16 } });
