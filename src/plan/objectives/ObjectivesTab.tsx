/*
 * Shows objectives in three cards: those of the selected week, those of its phase, and all of
 * them. The program holds the selected week and the objective being edited, so adding or opening
 * one only hands it over, and the editor appears below the cards once `edited` is set. The parent
 * is then told, so that it can react to the new card.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import type { AtpObjective } from '#/backend/types';
import { Action } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { Row } from '#/design/Row';
import { compactDayText, serverDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { phaseOf } from '../model/phases';
import { named, type PlanText, planText } from '../program/loadTexts';
import type { Program } from '../program/useProgram';
import { ObjectiveEditor } from './ObjectiveEditor';
import { newObjective } from './objectives';

interface ObjectivesTabProps {
  program: Program;
  objectives: readonly AtpObjective[];
  /** An editor has come up below all others. */
  onEditorOpen: () => void;
}

/** What the athlete wants to reach in a week or a phase, and whether that came true. */
export function ObjectivesTab({ program, objectives, onEditorOpen }: ObjectivesTabProps) {
  const { selected, planStart, planEnd, weeks, objective } = program;
  const { edited } = objective;
  // Calls the latest callback without making it a dependency, so a parent that passes a new
  // function on each render doesn't set the effect off again.
  const opened = useEffectEvent(onEditorOpen);
  // The effect hangs on the id and not on the object: typing changes the objective but not its id,
  // and the parent must hear of an editor only when it opens or moves to another objective.
  const editedId = edited?.id;
  useEffect(() => {
    if (editedId === undefined) return undefined;
    // The card has to be there first.
    const frame = requestAnimationFrame(() => opened());
    // Drops the call if the editor closes or changes before the frame comes.
    return () => cancelAnimationFrame(frame);
  }, [editedId]);

  // Without a selected week the lists show the plan's first week and the base phase, but nothing
  // can be added.
  const start = selected?.start ?? planStart;
  const phase = selected?.phase ?? 'base';
  const add = (scope: AtpObjective['scope']) => {
    if (!selected) return;
    // A new objective is placed by the selected week, the weeks of the plan and the plan's end.
    const place = { week: selected.week, weeks: weeks.map(({ week }) => week), planEnd };
    objective.open(newObjective(scope, place));
  };
  // The stored day has to be the week's first day; one stored under another day of that week
  // appears only among all objectives.
  const ofWeek = objectives.filter(
    ({ scope, week_start }) => scope === 'week' && serverDay(week_start) === start,
  );
  // Compared by phase and not by date, so the same objectives show for each week of that phase.
  const ofPhase = objectives.filter(
    ({ scope, phase_key }) => scope === 'phase' && phase_key === phase,
  );
  // An objective without a week start is listed under the plan's first day.
  const owner = ({ scope, phase_key, week_start }: AtpObjective) =>
    scope === 'phase' ? phaseOf(String(phase_key)).label : compactDayText(week_start || planStart);
  // Owners are named only in the list of all, as the two other cards say theirs in the head. The
  // same objective can stand in two cards at once, each with a key of its own list.
  const blocks = (list: readonly AtpObjective[], withOwner = false) =>
    list.length === 0 ? (
      <Copy muted>{planText('noObjectives')}</Copy>
    ) : (
      list.map((each) => (
        <View key={each.id}>
          {withOwner && <Copy muted>{owner(each)}</Copy>}
          <ObjectiveBlock objective={each} program={program} />
        </View>
      ))
    );
  const head = (title: PlanText, scope: AtpObjective['scope']) => (
    <Row style={styles.head}>
      <View style={styles.title}>
        <Copy title>{planText(title)}</Copy>
      </View>
      <Action
        label={planText('add')}
        disabled={program.busy || !selected}
        onPress={() => add(scope)}
      />
    </Row>
  );
  return (
    <>
      <Card>
        {head('weekObjectives', 'week')}
        <Copy muted>{compactDayText(start)}</Copy>
        {blocks(ofWeek)}
      </Card>
      <Card>
        {head('phaseObjectives', 'phase')}
        <Copy muted>{phaseOf(phase).label}</Copy>
        {blocks(ofPhase)}
      </Card>
      <Card>
        <Copy title>{planText('allObjectives')}</Copy>
        {blocks(objectives, true)}
      </Card>
      {edited && <ObjectiveEditor key={edited.id} program={program} objective={edited} />}
    </>
  );
}

interface ObjectiveBlockProps {
  objective: AtpObjective;
  program: Program;
}

function ObjectiveBlock({ objective, program }: ObjectiveBlockProps) {
  const { border } = useFeatureColors();
  const { title, criterion, status, due_date, result } = objective;
  // Asks first; the objective is removed only from the destructive button's handler.
  const remove = () =>
    systemAlert(planText('deleteObjective'), title, [
      { text: t('common.cancel'), cancel: true },
      {
        text: t('annualPlan.program.delete'),
        destructive: true,
        onPress: () => program.objective.remove(objective),
      },
    ]);
  // `Boolean` keeps an empty due date or result from being rendered as a bare string, which React
  // Native doesn't allow outside a text element.
  return (
    <View style={[styles.block, { borderTopColor: border }]}>
      <Row style={styles.head}>
        <View style={styles.title}>
          <Copy title>{title}</Copy>
        </View>
        <Copy muted>{planText(status ?? 'pending')}</Copy>
      </Row>
      <Copy>{criterion}</Copy>
      {Boolean(due_date) && <Copy muted>{named('due', compactDayText(due_date))}</Copy>}
      {Boolean(result) && <Copy>{named('result', String(result))}</Copy>}
      <Row style={styles.actions}>
        <Action
          label={planText('review')}
          disabled={program.busy}
          onPress={() => program.objective.open(objective)}
        />
        <Action label={t('annualPlan.program.delete')} disabled={program.busy} onPress={remove} />
      </Row>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 10 },
  title: { flex: 1 },
  block: { gap: 4, paddingTop: 8, borderTopWidth: 1 },
  actions: { gap: 8, paddingVertical: 4 },
});
