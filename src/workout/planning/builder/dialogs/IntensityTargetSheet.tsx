import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { StructureStep } from '#/backend/types';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import {
  getCategoryFromPrimaryMetric,
  type IntensityCategory,
  isAbsoluteTargetMode,
  RANGE_MODE_ABSOLUTE,
  RANGE_MODE_PERCENT,
  RANGE_MODE_ZONE,
  RANGE_TOGGLE_LABELS,
} from '#/workout-model/targets/metrics';
import type { AthleteThresholds } from '../../formPieces';
import type { BuilderZoneRange } from '../builderZones';
import { changeStepTarget, stepPercentRange } from '../stepEdits';
import { DialogCard } from './DialogCard';
import { PowerIntensityInputs } from './PowerIntensityInputs';
import { TargetWheels } from './TargetWheels';
import { selectedWorkoutZone, WorkoutZoneList } from './WorkoutZoneList';

interface IntensityTargetSheetProps {
  step: StructureStep;
  metric: string;
  targetMode: string;
  thresholds: AthleteThresholds;
  zones: readonly BuilderZoneRange[];
  loadingZones: boolean;
  /** How the target is entered: one of the range modes. */
  entryMode: number;
  onEntryMode: (mode: number) => void;
  onSave: (step: StructureStep) => void;
  onClose: () => void;
}

/** Sets a step's target exactly: in percent, as a zone, or in watts, beats or pace. */
export function IntensityTargetSheet({
  step,
  metric,
  targetMode,
  thresholds,
  zones,
  loadingZones,
  entryMode,
  onEntryMode,
  onSave,
  onClose,
}: IntensityTargetSheetProps) {
  const theme = useXeltoTheme();
  const [draft, setDraft] = useState(step);
  const [valid, setValid] = useState(true);
  const single = isAbsoluteTargetMode(targetMode);
  const category = getCategoryFromPrimaryMetric(metric);
  const target = draft.targets?.[0];
  const { min, max } = stepPercentRange(draft, metric, thresholds);
  const byZone = category !== undefined && !single && entryMode === RANGE_MODE_ZONE;
  const missing = byZone && selectedWorkoutZone(zones, min, max) < 0;
  const write = ({ minValue, maxValue }: { minValue: number; maxValue: number }) =>
    setDraft(changeStepTarget(draft, minValue, maxValue));
  const save = () => {
    if (!valid || missing) return;
    onSave(draft);
    onClose();
  };

  const controls = (of: IntensityCategory) => {
    const values = { minValue: min, maxValue: max, onChange: write };
    if (byZone) return <WorkoutZoneList {...values} zones={zones} />;
    const absolute = entryMode === RANGE_MODE_ABSOLUTE;
    if (of !== 'power')
      return (
        <TargetWheels
          target={target}
          metric={metric}
          thresholds={thresholds}
          absolute={absolute}
          single={single}
          onChange={write}
        />
      );
    const unit = absolute ? 'watts' : 'percent';
    return (
      <PowerIntensityInputs
        {...values}
        key={`${unit} ${single}`}
        unit={unit}
        single={single}
        ftp={thresholds.ftp}
        onValidityChange={setValid}
        onSubmit={save}
      />
    );
  };

  return (
    <DialogCard
      scrollable
      title={t(single ? 'native.n9c5632c67797' : 'native.n975ef561349d')}
      confirmDisabled={!valid || missing}
      onClose={onClose}
      onConfirm={save}
    >
      <LoadingContent
        loading={loadingZones}
        renderContent={() =>
          category ? (
            <View style={styles.column}>
              {(!single || category === 'power') && (
                <EntryModes
                  category={category}
                  single={single}
                  value={entryMode}
                  onChange={onEntryMode}
                />
              )}
              {controls(category)}
            </View>
          ) : (
            <DataText style={{ color: theme.textMuted }}>{t('native.n5fe32cda68f8')}</DataText>
          )
        }
      />
    </DialogCard>
  );
}

interface EntryModesProps {
  category: IntensityCategory;
  single: boolean;
  value: number;
  onChange: (mode: number) => void;
}

function EntryModes({ category, single, value, onChange }: EntryModesProps) {
  const labels = RANGE_TOGGLE_LABELS[category];
  const zone = { value: RANGE_MODE_ZONE, label: t('workoutBuilder.zoneRanges') };
  return (
    <DSSegmented
      options={[
        { value: RANGE_MODE_PERCENT, label: labels.percent },
        ...(single ? [] : [zone]),
        { value: RANGE_MODE_ABSOLUTE, label: labels.absolute },
      ]}
      value={value}
      onChange={onChange}
    />
  );
}

const styles = StyleSheet.create({ column: { gap: 16 } });
