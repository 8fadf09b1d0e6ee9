import { StyleSheet, View } from 'react-native';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { noteSaved } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { ModalBase } from '#/design/sheets/ModalBase';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import type { CalendarSheetData } from '../agenda/agendaHost';
import { deletionOf } from './itemDeletion';

interface DeleteConfirmModalProps {
  /** The item to delete; nothing while there is no question. */
  item: CalendarSheetData | undefined;
  athleteId: Id | undefined;
  onClose: () => void;
}

/** Asks before an item of the calendar is deleted, and deletes it. */
export function DeleteConfirmModal({ item, athleteId, onClose }: DeleteConfirmModalProps) {
  const theme = useXeltoTheme();
  const { row, textAlign } = useAppLayout();
  const { write, busy } = useRequestGuard(athleteId);
  const deletion = item && deletionOf(item);
  if (!deletion) return null;

  const confirm = () =>
    write(async ({ isSameSession }) => {
      try {
        await deletion.send();
        noteSaved(athleteId);
        if (isSameSession()) Toaster(deletion.done);
      } catch (failure) {
        if (await leaveEndedSession(failure, { overForms: true })) return;
        const { code = '' } = (failure ?? {}) as { code?: string };
        const text1 = t('native.nf6d4916df6c2', { p0: code }).trim();
        const text2 = extractApiErrorMessage(failure, '');
        if (isSameSession()) Toaster({ type: 'error', text1, text2 }, failure);
      }
      onClose();
    });

  const { kind } = deletion;
  const title = `${t('native.n59ca629220a6')} ${kind}`;
  const question = [t('native.nece98a00f132'), kind, t('native.ne5fcfe13ec08')].join(' ');
  return (
    <ModalBase visible onRequestClose={busy ? undefined : onClose}>
      <View style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
        <DataText
          accessibilityRole="header"
          style={[styles.title, { textAlign, color: theme.text, fontFamily: theme.fontBold }]}
        >
          {title}
        </DataText>
        <DataText style={[styles.text, { textAlign, color: theme.textMuted }]}>{question}</DataText>
        <View style={[styles.buttons, row]}>
          <DSButton
            variant="ghost"
            label={t('native.n5f5c4c72bddd')}
            disabled={busy}
            onPress={onClose}
          />
          <DSButton
            variant="danger"
            label={t('native.n13159f8c7432')}
            loading={busy}
            onPress={confirm}
          />
        </View>
      </View>
    </ModalBase>
  );
}

const styles = StyleSheet.create({
  card: { alignSelf: 'stretch', gap: 12, padding: 20, borderRadius: 24 },
  title: { fontSize: 18 },
  text: { fontSize: 14, lineHeight: 22 },
  buttons: { justifyContent: 'flex-end', gap: 12, marginTop: 8 },
});
