import { View } from 'react-native';
import { NmLoadingOverlay } from '#/design/sheets/NmLoadingOverlay';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { createDefaultWorkoutBlocks } from '../builder/defaultBlocks';
import { SimpleWorkoutEntry } from '../entry/SimpleWorkoutEntry';
import { WorkoutAttachmentDraft } from '../entry/WorkoutAttachmentDraft';
import { keepsEntry } from './formBody';
import { type FormOpening, isFuture, knownSport } from './formState';
import type { FormSave } from './useFormSave';
import type { WorkoutFormState } from './useWorkoutForm';

export interface FormViewProps {
  opening: FormOpening;
  form: WorkoutFormState;
  save: FormSave;
  onSportPress: () => void;
  onDatePress: () => void;
}

/** A session in one card: how long, how far and how hard it is to be, or was. */
export function QuickEntryPage({
  form,
  save,
  embedded,
  onSportPress,
  onDatePress,
}: FormViewProps & { embedded: boolean }) {
  const theme = useXeltoTheme();
  const { back } = useScreen();
  const { state, change, athlete, athleteId, loading } = form;
  const { picked, saving } = save;
  const Container = embedded ? View : SafeArea;
  return (
    <Container style={!embedded && { backgroundColor: theme.surface }}>
      <SimpleWorkoutEntry
        entry={state.entry}
        onEntry={form.changeEntry}
        sportId={Number(state.workoutType?.id)}
        sportName={knownSport(state.workoutType)?.name ?? t('workoutFormUi.pickSport')}
        athleteName={athlete?.full_name ?? ''}
        date={state.date}
        title={state.title}
        onTitle={(title) => change({ title })}
        description={state.description}
        onDescription={(description) => change({ description })}
        future={isFuture(state)}
        embedded={embedded}
        editing={state.editing}
        kept={keepsEntry(state)}
        saving={saving}
        disabled={loading || athleteId === undefined}
        attachments={
          <WorkoutAttachmentDraft
            files={picked.files}
            onAdd={picked.add}
            onRemove={picked.remove}
            disabled={saving}
          />
        }
        onBack={back}
        onDatePress={onDatePress}
        onSportPress={onSportPress}
        onStructured={() =>
          change({
            tab: 2,
            ...(state.dragData.length === 0 && { dragData: createDefaultWorkoutBlocks() }),
          })
        }
        onSave={save.save}
      />
      {loading && <NmLoadingOverlay />}
    </Container>
  );
}
