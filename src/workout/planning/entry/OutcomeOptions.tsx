import { StyleSheet } from 'react-native';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { NumberField } from '#/design/controls/NumberField';
import { DataText } from '#/design/text/DataText';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { estimatedEntryLoad, parseEntryNumber } from '#/workout-model/entries/entryNumbers';
import type { ActualEntry } from './actualEntry';

interface OutcomeOptionsProps {
  value: ActualEntry;
  onChange: (value: ActualEntry) => void;
  disabled: boolean;
}

/** Whether the load is typed or estimated from the effort, and whether the workout was finished. */
export function OutcomeOptions({ value, onChange, disabled }: OutcomeOptionsProps) {
  const byEffort = value.loadMethod === 'rpe';
  const estimate = estimatedEntryLoad(
    parseEntryNumber(value.minutes) ?? 0,
    parseEntryNumber(value.rpe),
  );
  const estimated = `${t('actualEntry.estimate')}: ${estimate ?? MISSING}`;
  return (
    <>
      <DSSegmented
        accessibilityLabel={t('actualEntry.loadMethod')}
        value={value.loadMethod}
        onChange={(loadMethod) => onChange({ ...value, loadMethod })}
        options={[
          { value: 'manual', label: t('actualEntry.knownLoad'), disabled },
          { value: 'rpe', label: t('actualEntry.rpeLoad'), disabled },
        ]}
      />
      <DataText kind="small" tone="muted">
        {t(byEffort ? 'actualEntry.rpeHint' : 'actualEntry.loadOnlyHint')}
      </DataText>
      {byEffort && (
        <>
          <NumberField
            label={t('actualEntry.rpe')}
            keyboardType="number-pad"
            placeholder={MISSING}
            value={value.rpe}
            editable={!disabled}
            onChangeText={(rpe) => onChange({ ...value, rpe })}
            inputStyle={styles.digits}
          />
          <DataText live="changes" kind="large">
            {estimated}
          </DataText>
        </>
      )}
      <DSSegmented
        accessibilityLabel={t('actualEntry.result')}
        value={value.status}
        onChange={(status) => onChange({ ...value, status })}
        options={[
          { value: 'completed', label: t('workoutOutcome.complete'), disabled },
          { value: 'partial', label: t('workoutOutcome.partial'), disabled },
        ]}
      />
    </>
  );
}

const styles = StyleSheet.create({
  digits: { fontSize: 20, textAlign: 'center' },
});
