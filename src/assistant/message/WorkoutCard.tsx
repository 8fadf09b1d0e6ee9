import { textOf } from '#/backend/api/readers';
import { sportNameDisplayLabel } from '#/backend/catalogues/sports';
import { validUserId } from '#/backend/store/ids';
import type { AssistantWorkoutDraft } from '#/backend/types';
import { Action } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { WorkoutStructureBar } from '#/workout-model/structure/WorkoutStructureBar';
import { type AssistantAthletes, dayLabel, draftParams, ownAthleteName, textsOf } from './draft';

interface WorkoutCardProps {
  card: AssistantWorkoutDraft;
  athletes: AssistantAthletes;
}

/** A workout that exists, or one that the assistant proposes: only its form saves that. */
export function WorkoutCard({ card, athletes }: WorkoutCardProps) {
  const { open, openWorkout } = useScreen<'aiAssistant'>();
  const { workout, athlete_id: athleteId } = card;
  const name = ownAthleteName(athletes, athleteId);
  const line = [
    name ?? MISSING,
    dayLabel(workout?.workout_day),
    workout?.workout_type &&
      sportNameDisplayLabel(textOf(workout.workout_type.english_name ?? workout.workout_type.name)),
  ];
  const structure = workout?.structure;
  const isDraft = card.kind === 'draft';
  return (
    <Card>
      <Copy title>{textOf(workout?.title)}</Copy>
      <Copy>{line.filter(Boolean).join(' · ')}</Copy>
      {structure && (
        <WorkoutStructureBar
          structure={structure.structure}
          primaryIntensityMetric={structure.primaryIntensityMetric}
        />
      )}
      {textsOf(card.warnings).map((warning) => (
        <Copy key={warning} muted>
          {warning}
        </Copy>
      ))}
      {name !== undefined && isDraft && (
        <>
          <Copy muted>{t('assistant.workout.draftHint')}</Copy>
          <Action
            label={t('assistant.workout.editSave')}
            onPress={() => open('workoutForm', draftParams(card))}
          />
        </>
      )}
      {name !== undefined && !isDraft && validUserId(workout?.id) && (
        <Action
          label={t('assistant.openWorkout')}
          onPress={() => openWorkout({ id: Number(workout?.id), userId: Number(athleteId) })}
        />
      )}
    </Card>
  );
}
