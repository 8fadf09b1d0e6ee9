import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import type { CalendarNote } from '#/backend/types';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { Row } from '#/design/Row';
import { DeleteDialog } from '#/design/sheets/DeleteDialog';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatJalaliDateKeyDisplay, jalaliDateKey } from '#/locale/jalali';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { deletionQuestion } from '../../actions/itemDeletion';
import { paddedDateKey } from '../../days/dayKeys';
import { useMayEditEntries } from '../../editRights';
import { AttachmentRow } from './AttachmentRow';
import { NOTE_CAPTIONS, noteRows } from './noteDraft';
import { noteFile, useFileOpener } from './useFileOpener';
import { useNote } from './useNote';

/** A note on a day of the calendar with its files. */
export function Note() {
  const { params } = useScreen<'notes'>();
  return <Shown key={params.id} />;
}

function Shown() {
  useLocale();
  const { params, open } = useScreen<'notes'>();
  const { id, year, month, day } = params;
  const { note, owner, loading, error, load, deleting, remove } = useNote(id, (change) =>
    open('calendar', { change }),
  );
  const mayEdit = useMayEditEntries(owner);
  const [asking, setAsking] = useState(false);
  const dateKey = jalaliDateKey(year, month, day);
  const edit = () => open('textForm', { data: { id, date: paddedDateKey(dateKey), type: 1 } });
  const kind = t('native.n97d58681dead');
  return (
    <Page
      title={kind}
      whose={owner}
      action={
        note &&
        mayEdit && (
          <Row style={styles.actions}>
            <BarButton icon="ion/pencil-outline" label={t('common.edit')} onPress={edit} />
            <BarButton
              icon="ion/trash-outline"
              label={t('common.delete')}
              onPress={() => setAsking(true)}
            />
          </Row>
        )
      }
      loading={loading}
      error={error}
      tryAgain={load}
    >
      {note && <NoteCard note={note} date={formatJalaliDateKeyDisplay(dateKey)} />}
      <DeleteDialog
        visible={asking}
        {...deletionQuestion(kind)}
        busy={deleting}
        onConfirm={remove}
        onClose={() => setAsking(false)}
      />
    </Page>
  );
}

interface BarButtonProps {
  icon: IconName;
  label: string;
  onPress: () => void;
}

function BarButton({ icon, label, onPress }: BarButtonProps) {
  const theme = useXeltoTheme();
  return (
    <DSIconButton
      size="sm"
      icon={<Icon name={icon} size={18} color={theme.text} />}
      accessibilityLabel={label}
      onPress={onPress}
    />
  );
}

function NoteCard({ note, date }: { note: CalendarNote; date: string }) {
  const theme = useXeltoTheme();
  const { handlePress } = useFileOpener();
  return (
    <DSGlassSurface style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      {noteRows.map((row) => (
        <View key={row}>
          <DataText kind="smallLoose" tone="muted">
            {t(NOTE_CAPTIONS[row])}
          </DataText>
          <DataText
            {...(row === 'date' ? { calendar: true } : { selectable: true })}
            style={[styles.value, { color: theme.text, fontFamily: theme.fontBold }]}
          >
            {row === 'date' ? date : (note[row] ?? '')}
          </DataText>
        </View>
      ))}
      {recordsOf(note.files).map((file) => (
        <AttachmentRow
          key={file.id}
          name={file.file_name}
          onOpen={() => void handlePress(noteFile(note.id, file))}
        />
      ))}
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({
  actions: { gap: 4 },
  card: { gap: 16, padding: 16, borderRadius: 20 },
  value: { fontSize: 16, lineHeight: 26 },
});
