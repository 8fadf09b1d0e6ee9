import { useState } from 'react';
import { WorkoutStepCard } from '#/workout/planning/builder/WorkoutStepCard';
import { Sample } from './Sample';

const nothing = () => undefined;
const zones = [
  [0, 55],
  [55, 75],
  [75, 90],
  [90, 105],
  [105, 120],
  [120, 150],
  [150, 1000],
].map(([minimum = 0, maximum = 0], at) => ({
  label: `Z${at + 1}`,
  number: at + 1,
  minimum,
  maximum,
}));

export function BuilderGallery() {
  const [step, setStep] = useState<object>({
    intensityClass: 'active',
    length: { value: 630, unit: 'second' },
    targets: [{ minValue: 85, maxValue: 100, unit: 'percent' }],
  });
  return (
    <Sample title="WorkoutStepCard">
      <WorkoutStepCard
        step={step}
        onChange={setStep}
        thresholds={{ ftp: 250 }}
        zones={zones}
        onEditLength={nothing}
        onEditIntensity={nothing}
        onMetricPress={nothing}
        onMoveUp={nothing}
        onDelete={nothing}
        onMenu={nothing}
      />
    </Sample>
  );
}
