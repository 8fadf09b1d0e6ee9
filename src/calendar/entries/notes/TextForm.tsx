import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { dayOfDateKey, jalaliOfDay, weekdayOfDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import type { NoteFormParams, NoteScreenParams } from '#/shell/navigation/routeParams';
import { useScreen } from '#/shell/navigation/useScreen';
import { Captioned } from '../Captioned';
import { DateField } from '../DateField';
import { EntryForm } from '../EntryForm';
import { InputUnder } from '../fields/InputUnder';
import { useLeaveForm } from '../useLeaveForm';
import { AttachmentRow } from './AttachmentRow';
import { NOTE_CAPTIONS, noteRows } from './noteDraft';
import { noteFile, useFileOpener } from './useFileOpener';
import { useNoteForm } from './useNoteForm';

const editedNote = (params: NoteFormParams | undefined): Id | undefined =>
  params?.data?.type === 1 ? params.data.id : undefined;

/** The note's screen is told the day that the note has now. */
function noteParams(id: Id, date: string): NoteScreenParams {
  const day = dayOfDateKey(date);
  const { year = 0, month = 0, day: dayOfMonth = 0 } = jalaliOfDay(day) ?? {};
  return { id, year, month, day: dayOfMonth, dayOfWeek: weekdayOfDay(day) };
}

/** Pins a note to a day of the calendar, or changes one. */
export function TextForm() {
  useLocale();
  const { params, open, returnTo } = useScreen<'textForm'>();
  const noteId = editedNote(params);
  const form = useNoteForm(noteId, params?.data?.date);
  const { draft, change } = form;
  useLeaveForm(form, (token) =>
    noteId === undefined
      ? open('calendar', { change: token })
      : returnTo('notes', noteParams(noteId, draft.date)),
  );
  const { isOpening, handlePress } = useFileOpener();
  const [row, setRow] = useState('');
  return (
    <EntryForm
      compact
      title={t('native.n97d58681dead')}
      whose={form.owner}
      busy={form.busy || isOpening}
      error={form.error}
      tryAgain={form.load}
      onSave={form.save}
    >
      {noteRows.map((name) => {
        const field = {
          value: draft[name],
          onChange: (value: string) => change({ [name]: value }),
          focus: row === name,
          onFocus: () => setRow(name),
        };
        if (name === 'date') return <DateField key={name} {...field} />;
        const label = t(NOTE_CAPTIONS[name]);
        return (
          <Captioned key={name} caption={label} filled={draft[name] !== ''}>
            <InputUnder {...field} multiline={name === 'description'} placeholder={label} />
          </Captioned>
        );
      })}
      <AttachmentHeading onAdd={form.attach} />
      {noteId !== undefined &&
        form.files.map((file) => (
          <AttachmentRow
            key={file.id}
            name={file.file_name}
            onOpen={() => void handlePress(noteFile(noteId, file))}
            // Until the server has told its number, it can't be taken away.
            onRemove={file.id ? () => void form.detach(file) : undefined}
          />
        ))}
      {form.picked.map((file) => (
        <AttachmentRow
          key={file.path}
          name={file.name}
          onOpen={() => void handlePress(file)}
          onRemove={() => form.unpick(file)}
        />
      ))}
      {form.canHide && (
        <HideChoice hidden={draft.hidden} onChange={(hidden) => change({ hidden })} />
      )}
    </EntryForm>
  );
}

function AttachmentHeading({ onAdd }: { onAdd: () => void }) {
  const [files, add] = [t('native.nac63cf889380'), t('native.n0af3476e423d')];
  return (
    <Row style={styles.heading}>
      <DataText kind="large" style={styles.text}>
        {files}
      </DataText>
      <DSButton
        size="sm"
        variant="neutral"
        label={add}
        accessibilityLabel={`${add}: ${files}`}
        onPress={onAdd}
      />
    </Row>
  );
}

interface HideChoiceProps {
  hidden: boolean;
  onChange: (hidden: boolean) => void;
}

function HideChoice({ hidden, onChange }: HideChoiceProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  return (
    <PressTarget
      accessibilityRole="checkbox"
      checked={hidden}
      onPress={() => onChange(!hidden)}
      style={[styles.choice, row]}
    >
      <Icon
        name={hidden ? 'ion/radio-button-on' : 'ion/radio-button-off'}
        size={22}
        color={hidden ? theme.accentText : theme.textMuted}
      />
      <DataText kind="large" style={styles.text}>
        {t('native.n9e57ceb87cf3')}
      </DataText>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  heading: { gap: 12, marginTop: 12 },
  text: { flex: 1 },
  choice: { gap: 8, alignSelf: 'stretch', justifyContent: 'flex-start' },
});
