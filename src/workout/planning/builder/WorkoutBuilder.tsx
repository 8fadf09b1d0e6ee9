import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { WorkoutBuilderProps, WorkoutSettings } from '../formPieces';
import { appendBlocks, isStepBlock } from './blockEdits';
import { BuilderContext, cardKey, SelectionContext } from './builderContext';
import { getBuilderZoneRanges } from './builderZones';
import { BuilderDialogs } from './dialogs/BuilderDialogs';
import { plannedInSport } from './plannedMetrics';
import { StepList } from './StepList';
import { StepPalette } from './StepPalette';
import { StructureProfile } from './StructureProfile';
import { StructureSummary } from './StructureSummary';
import { UndoBar } from './UndoBar';
import { useBuilderActs } from './useBuilderActs';
import { useStudioColors } from './useStudioColors';
import { useUndo } from './useUndo';
import { WorkoutBuilderSetupModal } from './WorkoutBuilderSetupModal';

/** Builds a workout of steps and repetitions. The form holds them: every edit gives it a new list. */
export function WorkoutBuilder(props: WorkoutBuilderProps) {
  const { data, settings, settingsConfirmed, inlineEditing, thresholds, zoneSettings } = props;
  const colors = useStudioColors();
  const { undo, removed, noteRemoval } = useUndo(props);
  const { acts, dialog, close, selection, showCard } = useBuilderActs(props, noteRemoval);
  const [chosen, setChosen] = useState<WorkoutSettings>();
  const metric = settings.primaryIntensityMetric;
  const measures = {
    metric,
    targetMode: settings.primaryIntensityTargetOrRange,
    thresholds,
    zones: getBuilderZoneRanges(zoneSettings, metric, thresholds),
    inlineEditing,
    acts,
  };
  const planned = plannedInSport(props.workoutType, data, {
    ...thresholds,
    primaryIntensityMetric: metric,
  });
  const header = props.summaryHeader(data.length > 0 ? () => acts.remove(() => []) : undefined);
  const placeOf = (parentIndex: number, index: number) => ({ parentIndex, index });

  return (
    <BuilderContext value={measures}>
      <SelectionContext value={selection}>
        <View style={styles.column}>
          {inlineEditing ? (
            <View style={[styles.summary, { backgroundColor: colors.card }]}>
              {header}
              <StructureSummary
                data={data}
                planned={planned}
                onStepPress={(at, step) => {
                  const block = data[at];
                  if (block) showCard(cardKey(placeOf(at, step), !isStepBlock(block)));
                }}
                onMetricChange={(primaryIntensityMetric) =>
                  props.onSettingsChange({ ...settings, primaryIntensityMetric })
                }
              />
            </View>
          ) : (
            <>
              {header}
              {data.length > 0 && (
                <StructureProfile
                  data={data}
                  planned={planned}
                  onStepPress={(block, step) =>
                    acts.open({ kind: 'target', place: placeOf(block, step) })
                  }
                />
              )}
            </>
          )}
          <StepList data={data} />
          {undo && <UndoBar removed={removed} onUndo={undo} />}
          <StepPalette onAdd={(added) => acts.edit((blocks) => appendBlocks(blocks, added))} />
        </View>
        <BuilderDialogs {...props} dialog={dialog} onClose={close} />
        <WorkoutBuilderSetupModal
          visible={!settingsConfirmed || dialog?.kind === 'setup'}
          settings={chosen ?? settings}
          confirmed={settingsConfirmed}
          onChange={setChosen}
          onConfirm={() => {
            props.onSettingsChange(chosen ?? settings);
            setChosen(undefined);
            close();
          }}
          onCancel={() => {
            setChosen(undefined);
            close();
            if (!settingsConfirmed) props.onSetupCancel();
          }}
        />
      </SelectionContext>
    </BuilderContext>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  summary: { gap: 12, padding: 14, borderRadius: 20 },
});
