import type { WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import { PeakWorkoutSheet } from './PeakWorkoutSheet';

interface PeakSourceWorkoutSheetProps {
  /** The sheet is open while there is one. */
  workoutId?: number | null;
  /** The workout that the screen shows already. */
  currentWorkout?: WorkoutRecord | null;
  onClose: () => void;
  onOpen?: (workout: WorkoutRecord) => void;
}

/** The workout that a point of a peak curve is from. */
export const PeakSourceWorkoutSheet = ({
  workoutId,
  currentWorkout,
  ...sheet
}: PeakSourceWorkoutSheetProps) => (
  <PeakWorkoutSheet
    {...sheet}
    known={currentWorkout}
    peak={
      workoutId
        ? {
            workoutId,
            untitled: t('performance.peakTitle'),
            figures: ({ date, duration, distance, load }) => [date, duration, distance, load],
          }
        : undefined
    }
  />
);
