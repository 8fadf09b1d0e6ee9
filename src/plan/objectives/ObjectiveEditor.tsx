/*
 * Edits one objective in a form. It keeps no draft of its own: each input goes to the program's
 * `change`, and the new text is shown once it comes back through the `objective` prop. Only
 * whether the date picker is open is local state.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { AtpObjective } from '#/backend/types';
import { formatDateForApi, isoToJalaliPicker } from '#/charts/render/kit/pickerDates';
import { XeltoNeumorphicDatePicker } from '#/design/calendar/XeltoNeumorphicDatePicker';
import { Action, Choices } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { Field } from '#/design/feature/Field';
import { Row } from '#/design/Row';
import { compactDayText } from '#/locale/serverDay';
import { type PlanText, planText } from '../program/loadTexts';
import type { Program } from '../program/useProgram';
import { isComplete, OBJECTIVE_STATUSES } from './objectives';

/** How many letters the server keeps. */
const ROOM = { title: 300, criterion: 1000, result: 2000 } as const;

interface ObjectiveEditorProps {
  program: Program;
  objective: AtpObjective;
}

export function ObjectiveEditor({ program, objective }: ObjectiveEditorProps) {
  const { busy, today } = program;
  const { change, save, close } = program.objective;
  const [pickerOpen, setPickerOpen] = useState(false);
  const { due_date, status } = objective;
  // A plain function that returns elements, not a component: a component defined in here would be
  // a new type on each render, and its input would be mounted again and lose the focus. Text
  // beyond the field's room is cut off before it reaches the draft.
  const field = (name: keyof typeof ROOM, label: PlanText) => (
    <View style={styles.field}>
      <Copy muted>{planText(label)}</Copy>
      <Field
        value={objective[name] ?? ''}
        placeholder={planText(label)}
        multiline={name !== 'title'}
        disabled={busy}
        onChange={(text) => change({ [name]: text.slice(0, ROOM[name]) })}
      />
    </View>
  );
  // A missing status is shown as pending but isn't written to the draft until a choice is made.
  // The picker's years are Jalali ones, and without a due date it opens at today.
  return (
    <Card>
      <Copy title>{planText('editObjective')}</Copy>
      {field('title', 'objectiveTitle')}
      {field('criterion', 'criterion')}
      <Copy muted>{planText('due')}</Copy>
      <Action
        label={due_date ? compactDayText(due_date) : planText('due')}
        disabled={busy}
        onPress={() => setPickerOpen(true)}
      />
      <Copy muted>{planText('status')}</Copy>
      <Choices
        items={OBJECTIVE_STATUSES.map((value) => ({ value, label: planText(value) }))}
        value={status ?? 'pending'}
        disabled={busy}
        onChange={(next) => change({ status: next })}
      />
      {field('result', 'result')}
      <Row style={styles.actions}>
        <Action
          main
          label={planText('save')}
          disabled={busy || !isComplete(objective)}
          onPress={save}
        />
        <Action label={planText('cancel')} disabled={busy} onPress={close} />
      </Row>
      <XeltoNeumorphicDatePicker
        visible={pickerOpen}
        value={isoToJalaliPicker(due_date || today)}
        minYear={1400}
        maxYear={1415}
        onConfirm={(picked) => {
          setPickerOpen(false);
          // The picker works with Jalali dates, while the draft holds the form that the API takes.
          change({ due_date: formatDateForApi(picked) });
        }}
        onRequestClose={() => setPickerOpen(false)}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  field: { gap: 4 },
  actions: { gap: 8 },
});
