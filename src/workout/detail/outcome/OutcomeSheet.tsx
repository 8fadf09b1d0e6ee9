import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { Unsaved } from '#/design/text/unsavedInput';
import { useXeltoTheme } from '#/design/theme/provider';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { isRestDay } from '#/workout-model/days/restDay';
import { workoutOutcomeState } from '#/workout-model/outcomes/outcome';
import { ActualWorkoutFields } from '../../planning/entry/ActualWorkoutFields';
import { ActivityChoice } from './ActivityChoice';
import { isFilledIn, type OutcomeForm, sportIdOf } from './outcomeForm';
import type { OutcomeApi, OutcomeReport } from './useOutcomeReport';

interface OutcomeSheetProps {
  outcome: OutcomeReport;
  api: OutcomeApi;
}

const LONGEST_NOTE = 5000;

/** Where the athlete, or the coach for the athlete, says what became of a workout. */
export function OutcomeSheet({ outcome, api }: OutcomeSheetProps) {
  const { workout, form, change, open, busy, close } = outcome;
  const { mode, note } = form;
  const noteLabel = t(mode === 'not_done' ? 'workoutOutcome.reason' : 'workoutOutcome.note');
  const { recorded } = workoutOutcomeState(workout);
  return (
    <DSBottomSheet
      visible={open}
      onClose={close}
      title={t('workoutOutcome.title')}
      subtitle={t(recorded ? 'workoutOutcome.recorded' : 'workoutOutcome.independent')}
      footer={(mode !== 'menu' || form.message !== '') && <Footer outcome={outcome} />}
    >
      <Unsaved when={(!busy || outcome.uploading) && isFilledIn(form, outcome.opened)} />
      <View style={styles.column}>
        {mode === 'menu' ? (
          <Menu outcome={outcome} />
        ) : (
          <DSButton
            variant="ghost"
            size="sm"
            label={t('workoutOutcome.back')}
            disabled={busy}
            onPress={() => change({ mode: 'menu', message: '' })}
          />
        )}
        {mode === 'manual' && (
          <ActualWorkoutFields
            sportId={sportIdOf(workout)}
            workout={workout}
            value={form.entry}
            onChange={(entry) => change({ entry })}
            disabled={busy}
          />
        )}
        {mode === 'rest' && <RestAnswer rest={form.rest} />}
        {mode !== 'menu' && (
          <DSInput
            multiline
            label={noteLabel}
            value={note}
            maxLength={LONGEST_NOTE}
            editable={!busy}
            onChangeText={(text) => change({ note: text })}
          />
        )}
        {mode === 'link' && (
          <ActivityChoice
            api={api}
            workoutId={workout.id}
            uploads={outcome.uploads}
            disabled={busy}
            onChoose={outcome.link}
          />
        )}
      </View>
    </DSBottomSheet>
  );
}

const restLabels: Record<OutcomeForm['rest'], TextKey> = {
  rest_respected: 'workoutOutcome.restRespected',
  rest_active: 'workoutOutcome.restActive',
};

const ways = [
  ['quick', 'workoutOutcome.quick'],
  ['manual', 'workoutOutcome.manual'],
  ['link', 'workoutOutcome.link'],
  ['not_done', 'workoutOutcome.notDone'],
] as const;

function Menu({ outcome: { workout, change, busy, clear } }: Pick<OutcomeSheetProps, 'outcome'>) {
  const choices = isRestDay(workout)
    ? Object.entries(restLabels).map(([rest, label]) => {
        const answer = { mode: 'rest', rest: rest as OutcomeForm['rest'] } as const;
        return { label, choose: () => change(answer) };
      })
    : ways.map(([mode, label]) => ({ label, choose: () => change({ mode, message: '' }) }));
  return (
    <>
      {choices.map(({ label, choose }) => (
        <DSButton
          key={label}
          variant="glass"
          label={t(label)}
          disabled={busy}
          onPress={choose}
          style={styles.wide}
        />
      ))}
      {workout.athlete_outcome && (
        <DSButton
          variant="ghost"
          label={t('workoutOutcome.clear')}
          disabled={busy}
          onPress={clear}
        />
      )}
    </>
  );
}

function RestAnswer({ rest }: Pick<OutcomeForm, 'rest'>) {
  const theme = useXeltoTheme();
  return (
    <DataText style={[styles.answer, { color: theme.text, fontFamily: theme.fontBold }]}>
      {t(restLabels[rest])}
    </DataText>
  );
}

function Footer({ outcome }: Pick<OutcomeSheetProps, 'outcome'>) {
  const { form, busy, uploading } = outcome;
  return (
    <View style={styles.footer}>
      {form.message !== '' && (
        <DataText accessibilityRole="alert" kind="medium" tone="error">
          {t(form.message)}
        </DataText>
      )}
      {form.mode === 'link' && (
        <DSButton
          variant="glass"
          label={t(uploading ? 'workoutOutcome.uploading' : 'workoutOutcome.upload')}
          loading={uploading}
          disabled={busy}
          onPress={() => void outcome.upload()}
          style={styles.wide}
        />
      )}
      {form.mode !== 'link' && form.mode !== 'menu' && (
        <DSButton
          label={t('workoutOutcome.save')}
          loading={busy}
          onPress={outcome.submit}
          style={styles.wide}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 14, paddingBottom: 4 },
  wide: { alignSelf: 'stretch' },
  answer: { fontSize: 16, lineHeight: 25 },
  footer: { flex: 1, gap: 10 },
});
