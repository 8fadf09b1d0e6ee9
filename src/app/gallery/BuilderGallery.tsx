import { useState } from 'react';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { longRide, ride, run } from '#/workout/planning/builder/structures.fixture';
import { WorkoutBuilder } from '#/workout/planning/builder/WorkoutBuilder';
import type { WorkoutSettings } from '#/workout/planning/formPieces';
import { RANGE_MODE_PERCENT } from '#/workout-model/targets/metrics';
import { Sample } from './Sample';

const thresholds = { ftp: 250, ltHr: 165, maxHr: 188, thresholdSpeedMps: 4 };
const percents = [0, 55, 75, 90, 105, 120, 150, 1000];
const power = percents.slice(1).map((maximum, at) => ({
  label: at === 3 ? 'Threshold' : `Z${at + 1}`,
  minimum: percents[at],
  maximum,
}));
const zoneSettings = { power_zones: { in_percent: true, zones: power } };

const range = { primaryLengthMetric: 'duration', primaryIntensityTargetOrRange: 'range' } as const;
const inPower: WorkoutSettings = { ...range, primaryIntensityMetric: 'percentOfFtp' };
const inPace: WorkoutSettings = { ...range, primaryIntensityMetric: 'percentOfThresholdSpeed' };
const workouts = {
  ride: { data: ride, settings: inPower },
  run: { data: run, settings: inPace },
  long: { data: longRide(100), settings: inPower },
  empty: { data: [], settings: inPower },
};
const names = Object.keys(workouts) as (keyof typeof workouts)[];

interface BuilderProps {
  workout: (typeof workouts)[keyof typeof workouts];
  inlineEditing: boolean;
}

function Builder({ workout, inlineEditing }: BuilderProps) {
  const theme = useXeltoTheme();
  const [data, setData] = useState(workout.data);
  const [settings, setSettings] = useState(workout.settings);
  const [confirmed, setConfirmed] = useState(data.length > 0);
  const [targetEntry, setTargetEntry] = useState(RANGE_MODE_PERCENT);
  return (
    <WorkoutBuilder
      workoutType={{ english_name: 'Run' }}
      data={data}
      onChange={setData}
      settings={settings}
      onSettingsChange={(chosen) => {
        setSettings(chosen);
        setConfirmed(true);
      }}
      settingsConfirmed={confirmed}
      onSetupCancel={() => setConfirmed(true)}
      inlineEditing={inlineEditing}
      targetEntry={targetEntry}
      onTargetEntry={setTargetEntry}
      thresholds={thresholds}
      zoneSettings={zoneSettings}
      loadingZones={false}
      summaryHeader={(clear) => (
        <DataText onPress={clear} style={{ color: theme.text }}>
          {clear ? 'Clear' : '—'}
        </DataText>
      )}
    />
  );
}

/** Structured workouts as they are built, and as existing ones are changed. */
export function BuilderGallery() {
  const [shown, setShown] = useState<keyof typeof workouts>('ride');
  const [layout, setLayout] = useState('cards');
  return (
    <>
      <DSSegmented
        direction="ltr"
        options={names.map((name) => ({ value: name, label: name }))}
        value={shown}
        onChange={setShown}
      />
      <DSSegmented
        direction="ltr"
        options={['cards', 'table'].map((name) => ({ value: name, label: name }))}
        value={layout}
        onChange={setLayout}
      />
      <Sample title="WorkoutBuilder">
        <Builder
          key={`${shown} ${layout}`}
          workout={workouts[shown]}
          inlineEditing={layout === 'cards'}
        />
      </Sample>
    </>
  );
}
