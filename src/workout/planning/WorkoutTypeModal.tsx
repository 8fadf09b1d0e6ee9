import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { t } from '#/locale/translate';
import { CalendarWorkoutPicker } from './CalendarWorkoutPicker';
import { type WorkoutTypeChoice, WorkoutTypePicker } from './WorkoutTypePicker';

interface WorkoutTypeModalProps extends WorkoutTypeChoice {
  visible: boolean;
  onClose: () => void;
  /** Offers the tiles of the add screen in place of a list. */
  calendarLayout?: boolean;
}

/** Lets the sport of a workout be changed. */
export function WorkoutTypeModal({
  visible,
  onClose,
  calendarLayout = false,
  selectedId,
  onSelect,
}: WorkoutTypeModalProps) {
  const Picker = calendarLayout ? CalendarWorkoutPicker : WorkoutTypePicker;
  return (
    <DSBottomSheet visible={visible} onClose={onClose} title={t('workoutForm.pickWorkoutType')}>
      <Picker
        selectedId={selectedId}
        onSelect={(type) => {
          onSelect(type);
          onClose();
        }}
      />
    </DSBottomSheet>
  );
}
