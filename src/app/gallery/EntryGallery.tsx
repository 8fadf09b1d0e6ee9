import { useState } from 'react';
import { DSButton } from '#/design/controls/DSButton';
import { DistanceBarPicker } from '#/workout/planning/entry/DistanceBarPicker';
import { MinuteDialPicker } from '#/workout/planning/entry/MinuteDialPicker';
import { RunningPacePicker } from '#/workout/planning/entry/RunningPacePicker';
import { WorkoutDurationSheet } from '#/workout/planning/entry/WorkoutDurationSheet';
import { Sample } from './Sample';

/** What a workout is entered with. */
export function EntryGallery() {
  const [minutes, setMinutes] = useState(90.5);
  const [distance, setDistance] = useState(42.195);
  const [load, setLoad] = useState(87);
  const [pace, setPace] = useState(300);
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <>
      <Sample title="MinuteDialPicker">
        <MinuteDialPicker value={minutes} onValueChange={setMinutes} />
        <MinuteDialPicker
          compact
          transparent
          value={minutes}
          onValueChange={setMinutes}
          onEdit={() => setOpen(true)}
        />
      </Sample>
      <Sample title="DistanceBarPicker: a distance, a load, one that is off">
        <DistanceBarPicker value={distance} onValueChange={setDistance} precision={3} />
        <DistanceBarPicker
          compact
          transparent
          scale="load"
          unit="TSS"
          precision={0}
          maximumValue={1010}
          iconName="mci/lightning-bolt-outline"
          value={load}
          onValueChange={setLoad}
        />
        <DistanceBarPicker disabled value={distance} onValueChange={setDistance} />
      </Sample>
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
