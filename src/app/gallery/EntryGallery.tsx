import { useState } from 'react';
import { DSButton } from '#/design/controls/DSButton';
import { RunningPacePicker } from '#/workout/planning/entry/RunningPacePicker';
import { WorkoutDurationSheet } from '#/workout/planning/entry/WorkoutDurationSheet';
import { Sample } from './Sample';

/** What a workout is entered with. */
export function EntryGallery() {
  const [minutes, setMinutes] = useState(90.5);
  const [pace, setPace] = useState(300);
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <>
      <Sample title="RunningPacePicker">
        <RunningPacePicker value={pace} onChange={setPace} />
        <RunningPacePicker value={pace} onChange={setPace} disabled />
      </Sample>
      <Sample title="WorkoutDurationSheet">
        <DSButton variant="neutral" label={`${minutes} min`} onPress={() => setOpen(true)} />
        {open && (
          <WorkoutDurationSheet
            minutes={minutes}
            onClose={close}
            onConfirm={(chosen) => {
              setMinutes(chosen);
              close();
            }}
          />
        )}
      </Sample>
    </>
  );
}
