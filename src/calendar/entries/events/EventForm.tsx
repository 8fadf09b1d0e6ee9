import { type ComponentProps, useState } from 'react';
import { recordsOf } from '#/backend/api/readers';
import type { Id, SportTypeNode } from '#/backend/types';
import { animateNextLayout } from '#/design/controls/layoutAnimation';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { Captioned } from '../Captioned';
import { DateField } from '../DateField';
import { EntryForm } from '../EntryForm';
import { InputUnder } from '../fields/InputUnder';
import { SelectUnder } from '../fields/SelectUnder';
import { useLeaveForm } from '../useLeaveForm';
import { type EventDraft, isPlaceWrong } from './eventDraft';
import { useEventForm } from './useEventForm';

/** Makes a race or another event for a day of the calendar, or changes one. */
export function EventForm() {
  useLocale();
  const { params, open, back } = useScreen<'eventForm'>();
  const eventId = params?.eventId ?? params?.data?.eventId;
  const isNew = eventId === undefined;
  const form = useEventForm(eventId, params?.data);
  useLeaveForm(form, (change) => (isNew ? open('calendar', { change }) : back()));
  const { draft, types, change } = form;
  const [row, setRow] = useState('');
  const rows: RowsProps = {
    draft,
    change,
    focusOf: (name) => ({ focus: row === name, onFocus: () => setRow(name) }),
  };
  const outcome = <OutcomeRows {...rows} />;
  return (
    <EntryForm
      title={isNew ? t('native.n4c923f3f679b') : `${t('common.edit')} ${t('fab.event')}`}
      whose={form.owner}
      busy={form.busy}
      error={form.error}
      tryAgain={form.load}
      onSave={form.save}
    >
      <TextRow {...rows} field="name" label={t('native.nad7654f6b84e')} />
      {!isNew && outcome}
      <DateField
        {...rows.focusOf('date')}
        value={draft.date}
        onChange={(date) => change({ date })}
      />
      <SportRows {...rows} types={types} />
      {isNew && outcome}
      <TextRow {...rows} field="description" label={t('native.n6b12f15e748d')} multiline />
    </EntryForm>
  );
}

interface RowsProps {
  draft: EventDraft;
  change: (part: Partial<EventDraft>) => void;
  focusOf: (name: string) => { focus: boolean; onFocus: () => void };
}

interface TextRowProps
  extends RowsProps,
    Pick<ComponentProps<typeof InputUnder>, 'multiline' | 'keyboardType' | 'error'> {
  field: 'name' | 'rank' | 'result' | 'feedback' | 'description';
  label: string;
}

function TextRow({ draft, change, focusOf, field, label, ...input }: TextRowProps) {
  return (
    <Captioned caption={label} filled={draft[field] !== ''}>
      <InputUnder
        {...input}
        {...focusOf(field)}
        placeholder={label}
        value={draft[field]}
        onChange={(text) => change({ [field]: text })}
      />
    </Captioned>
  );
}

function SportRows({
  types,
  draft: { typeId, branchId },
  change,
  focusOf,
}: RowsProps & { types: readonly SportTypeNode[] }) {
  const branches = recordsOf(types.find(({ id }) => id === typeId)?.child);
  const chooseType = ({ id }: SportTypeNode) => {
    animateNextLayout();
    change({ typeId: id, branchId: undefined });
  };
  const chooseBranch = ({ id }: SportTypeNode) => change({ branchId: id });
  const row = (name: string, data: readonly SportTypeNode[], label: string, value?: Id) => (
    <Captioned caption={label} filled={value !== undefined}>
      <SelectUnder
        {...focusOf(name)}
        data={data}
        label="persian_name"
        placeholder={label}
        value={value ?? ''}
        onChangeItem={name === 'type' ? chooseType : chooseBranch}
      />
    </Captioned>
  );
  return (
    <>
      {row('type', types, t('native.n589818a6b352'), typeId)}
      {branches.length > 0 && row('branch', branches, t('native.n066bb49cdd7b'), branchId)}
    </>
  );
}

/** What became of the event for the athlete. */
function OutcomeRows(rows: RowsProps) {
  const { draft, change, focusOf } = rows;
  const statuses = (['', 'participated', 'did_not_participate'] as const).map((id) => ({
    id,
    name: t(`eventOutcome.${id || 'unknown'}`),
  }));
  return (
    <>
      <Captioned caption={t('eventOutcome.status')} filled>
        <SelectUnder
          {...focusOf('status')}
          data={statuses}
          label="name"
          accessibilityLabel={t('eventOutcome.status')}
          placeholder={t('eventOutcome.unknown')}
          value={draft.status}
          onChangeItem={({ id }) => change({ status: id })}
        />
      </Captioned>
      <TextRow
        {...rows}
        field="rank"
        label={t('eventOutcome.rank')}
        keyboardType="number-pad"
        error={
          isPlaceWrong(draft.rank) ? t('workoutBuilder.intensityInputs.numberRequired') : undefined
        }
      />
      <TextRow {...rows} field="result" label={t('eventOutcome.result')} />
      <TextRow {...rows} field="feedback" label={t('eventOutcome.feedback')} multiline />
    </>
  );
}
