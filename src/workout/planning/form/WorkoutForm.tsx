import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { EntryDate } from '#/calendar/entries/EntryDate';
import { useLeaveForm } from '#/calendar/entries/useLeaveForm';
import { useLocale } from '#/locale/useLocale';
import { goOnWithAthlete } from '#/shell/chrome/athleteRecord';
import { hideMainTabBar } from '#/shell/navigation/tabRegistry';
import { useScreen } from '#/shell/navigation/useScreen';
import { WorkoutAiPromptSheet } from '../prompt/WorkoutAiPromptSheet';
import { WorkoutTypeModal } from '../WorkoutTypeModal';
import { FormPage } from './FormPage';
import { type FormOpening, isQuickEntry, knownSport } from './formState';
import { QuickEntryPage } from './QuickEntryPage';
import { useFormSave, useWorkoutCreation, type WorkoutCreation } from './useFormSave';
import { useWorkoutForm } from './useWorkoutForm';

/** Plans a workout, notes down one that was done, or changes a stored one or an exercise. */
export function WorkoutForm() {
  const { params } = useScreen<'workoutForm'>();
  return <WorkoutEditor opening={params.data} creation={useWorkoutCreation()} />;
}

interface WorkoutEditorProps {
  opening: FormOpening;
  creation: WorkoutCreation;
  /** Inside another screen, which scrolls and has a header of its own. */
  embedded?: boolean;
}

export function WorkoutEditor({ opening, creation, embedded = false }: WorkoutEditorProps) {
  useLocale();
  const { open, back } = useScreen<'workoutForm'>();
  const form = useWorkoutForm(opening, creation.athleteId);
  const save = useFormSave(opening, form, creation);
  const { state, change, athleteId } = form;
  const { workoutSettings } = state;
  const [choosingSport, chooseSport] = useState(false);
  const [asking, ask] = useState(false);

  const leave = (token: number) => {
    const toCalendar = () => open('calendar', { change: token });
    if (form.stored || opening.route === 'library') back();
    // The calendar is then the one with the workout.
    else if (opening.assistantDraft && form.athleteId) {
      goOnWithAthlete(form.athleteId, null, toCalendar);
    } else toCalendar();
  };
  // A draft of the assistant was begun in no other screen.
  useLeaveForm(save, leave, opening.assistantDraft ? undefined : 'add');

  const { inlineEditing, editing, tab } = state;
  const needsRoom = !embedded && (inlineEditing || editing || asking || tab === 2);
  const focused = useIsFocused();
  useEffect(() => {
    // One form may lie on another one, which needs the room again afterwards.
    if (focused) hideMainTabBar(needsRoom);
  }, [focused, needsRoom]);

  const quick = isQuickEntry(state) && !form.error;
  const view = { opening, form, save, onSportPress: () => chooseSport(true) };
  return (
    <EntryDate date={state.date} onChange={(date) => change({ date })}>
      {(_, onDatePress) => (
        <>
          {quick ? (
            <QuickEntryPage {...view} onDatePress={onDatePress} embedded={embedded} />
          ) : (
            <FormPage {...view} onDatePress={onDatePress} ask={() => ask(true)} />
          )}
          <WorkoutTypeModal
            visible={choosingSport}
            calendarLayout={quick}
            selectedId={state.workoutType?.id}
            onSelect={(type) => {
              // In the quick entry a workout that is called by its sport goes on being so.
              const follows = quick && state.title === knownSport(state.workoutType)?.name;
              change({ workoutType: type, ...(follows && { title: type.name }) });
            }}
            onClose={() => chooseSport(false)}
          />
          {athleteId !== undefined && (
            <WorkoutAiPromptSheet
              visible={asking}
              onClose={() => ask(false)}
              userId={athleteId}
              workoutTypeId={Number(state.workoutType?.id) || null}
              workoutSettings={workoutSettings}
              currentStructure={{ ...workoutSettings, structure: [...state.dragData] }}
              onApply={form.apply}
            />
          )}
        </>
      )}
    </EntryDate>
  );
}
