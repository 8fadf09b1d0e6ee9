import type { StepTarget } from '#/backend/types';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { HR_PERCENT_MAX } from '#/workout-model/targets/metrics';
import type { AthleteThresholds } from '../../formPieces';
import {
  absoluteIndexFromStored,
  percentFromAbsoluteIndex,
  singlePercentIndexFromStored,
} from '../pickerPositions';
import { buildAbsoluteTargetOptions, buildSingleTargetPercentOptions } from '../targetOptions';
import { WheelPair, Wheely } from './Wheely';

interface TargetWheelsProps {
  target: StepTarget | undefined;
  metric: string;
  thresholds: AthleteThresholds;
  /** In beats or pace in place of percent. */
  absolute: boolean;
  /** One value in place of a range. */
  single: boolean;
  onChange: (target: { minValue: number; maxValue: number }) => void;
}

/** A target of heart rate or pace. It is kept in percent, also where it is chosen otherwise. */
export function TargetWheels({
  target,
  metric,
  thresholds,
  absolute,
  single,
  onChange,
}: TargetWheelsProps) {
  const min = target?.minValue ?? target?.maxValue;
  const max = target?.maxValue ?? min;
  const percentAt = (stored: typeof min) =>
    singlePercentIndexFromStored(stored, metric, thresholds);
  if (single) {
    return (
      <Wheely
        label={t('workoutBuilder.intensityInputs.target')}
        array={buildSingleTargetPercentOptions(metric, thresholds)}
        selected={percentAt(min)}
        onChange={(percent) => onChange({ minValue: percent, maxValue: percent })}
      />
    );
  }
  /** The bound that isn't turned; stored beats become percent together with the other one. */
  const kept = (stored: typeof min) => {
    const value = serverNumber(stored) ?? 0;
    return value > HR_PERCENT_MAX ? percentAt(stored) : value;
  };
  const wheel = absolute
    ? {
        array: buildAbsoluteTargetOptions(metric, thresholds),
        position: (stored: typeof min) => absoluteIndexFromStored(stored, metric, thresholds),
        percent: (at: number) => percentFromAbsoluteIndex(at, metric, thresholds),
      }
    : {
        array: buildSingleTargetPercentOptions(metric, thresholds),
        position: percentAt,
        percent: (at: number) => at,
      };
  return (
    <WheelPair
      left={{
        label: t('workoutBuilder.intensityInputs.min'),
        array: wheel.array,
        selected: wheel.position(min),
        onChange: (at) => onChange({ minValue: wheel.percent(at), maxValue: kept(max) }),
      }}
      right={{
        label: t('workoutBuilder.intensityInputs.max'),
        array: wheel.array,
        selected: wheel.position(max),
        onChange: (at) => onChange({ minValue: kept(min), maxValue: wheel.percent(at) }),
      }}
    />
  );
}
