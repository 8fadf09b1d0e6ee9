/*
 * Shows the controls a workout is entered with, wired to local state so that they respond without
 * a backend. EntryGallery holds one state per quantity and gives it to several pickers at once, so
 * a change in one appears in the others. FieldsSample and CardSample keep their own state, apart
 * from that of the pickers. Callbacks that would leave the screen or save are stubs, so nothing
 * typed here outlives the mounted component.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { ActualWorkoutFields } from '#/workout/planning/entry/ActualWorkoutFields';
import { emptyActualEntry } from '#/workout/planning/entry/actualEntry';
import { DistanceBarPicker } from '#/workout/planning/entry/DistanceBarPicker';
import { MinuteDialPicker } from '#/workout/planning/entry/MinuteDialPicker';
import { RunningPacePicker } from '#/workout/planning/entry/RunningPacePicker';
import { SimpleWorkoutEntry } from '#/workout/planning/entry/SimpleWorkoutEntry';
import { WorkoutDurationSheet } from '#/workout/planning/entry/WorkoutDurationSheet';
import type { QuickEntry } from '#/workout/planning/formPieces';
import { Sample } from './Sample';

/**
 * The values are sport ids, handed to SimpleWorkoutEntry as sportId. The same list gives its
 * sportName: 3 is looked up and becomes 'Swim'.
 */
const sports = [
  { value: 1, label: 'Run' },
  { value: 3, label: 'Swim' },
  { value: 9, label: 'Strength' },
  { value: 7, label: 'Day off' },
];
/**
 * A finished session whose figures are not round: 210.5 minutes is 3 h 30 min 30 s. The load is
 * text while minutes and kilometers are numbers. The inner object is spread in with "as const" so
 * that mode and loadMethod keep their literal types; written plainly they would widen to string.
 */
const done = {
  minutes: 210.5,
  kilometers: 42.195,
  load: '287',
  rpe: null,
  ...({ mode: 'completed', loadMethod: 'manual' } as const),
};
const nothing = () => undefined;

function CardSample() {
  const [sport, setSport] = useState(1);
  // The card reports just the changed part of an entry, which is merged over the previous one. The
  // merge uses the updater form, so two reports within one event both survive.
  const [entry, setEntry] = useState<QuickEntry>(done);
  const [title, setTitle] = useState('');
  const [description, setDescription] = useState('');
  return (
    <Sample title="SimpleWorkoutEntry">
      <DSSegmented options={sports} value={sport} onChange={setSport} />
      <View style={styles.screen}>
        <SimpleWorkoutEntry
          entry={entry}
          onEntry={(part) => setEntry((before) => ({ ...before, ...part }))}
          sportId={sport}
          sportName={sports.find(({ value }) => value === sport)?.label ?? ''}
          athleteName="سارا محمدی"
          date="1403/01/05"
          title={title}
          description={description}
          onTitle={setTitle}
          onDescription={setDescription}
          future={false}
          embedded={false}
          editing={false}
          saving={false}
          disabled={false}
          onBack={nothing}
          onDatePress={nothing}
          onSportPress={nothing}
          onStructured={nothing}
          onSave={nothing}
        />
      </View>
    </Sample>
  );
}

function FieldsSample() {
  // The empty entry is made once, on the first render, and its minutes are then replaced by the
  // text '45', not a number.
  const [value, setValue] = useState(() => ({ ...emptyActualEntry(), minutes: '45' }));
  // Both variants below get this same value and setter, so typing in one also changes the other.
  const fields = { sportId: 1, value, onChange: setValue };
  return (
    <Sample title="ActualWorkoutFields: in full, and of a session">
      <ActualWorkoutFields {...fields} workout={{ total_time_planned: 3600, title: 'Tempo' }} />
      <ActualWorkoutFields {...fields} variant="session" showOutcomeOptions={false} />
    </Sample>
  );
}

/** What a workout is entered with. */
export function EntryGallery() {
  // Shared by both dials, the button's label and the sheet. The half minute shows how a fraction
  // is displayed: the button starts as "90.5 min".
  const [minutes, setMinutes] = useState(90.5);
  // Also feeds the disabled picker, which therefore follows the first one though it cannot be
  // moved itself.
  const [distance, setDistance] = useState(42.195);
  const [load, setLoad] = useState(87);
  const [pace, setPace] = useState(300);
  // The sheet is mounted while this is true and unmounted otherwise, so each opening starts a new
  // sheet from the current minutes. The compact dial's onEdit and the button both set it.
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
              // Both updates belong to one event, so React renders them together: the sheet goes
              // and the dials show the chosen minutes at once.
              setMinutes(chosen);
              close();
            }}
          />
        )}
      </Sample>
      <FieldsSample />
      <CardSample />
    </>
  );
}

/**
 * The gallery page takes its height from its content, so a card that fills its parent would find
 * no height there. The fixed 700 gives it one.
 */
const styles = StyleSheet.create({ screen: { height: 700 } });
