import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { discardFiles, pickFiles } from '#/backend/files/ownFiles';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { LocalFile } from '#/platform/localFile';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import {
  ATTACHMENT_ACCEPT,
  attachmentFailure,
  PHONE_PHOTOS,
  validAttachments,
} from '#/workout-model/attachments';
import { workoutEditorTheme } from '../editorTheme';

const TYPES = [
  ...Object.values(ATTACHMENT_ACCEPT).flatMap((list) => list.split(',')),
  ...PHONE_PHOTOS,
];

/** The user's choice of photos, videos and PDFs; none when he changed his mind. */
export const pickWorkoutAttachments = (): Promise<LocalFile[]> =>
  pickFiles({ types: TYPES, several: true, fitPhotos: true });

interface WorkoutAttachmentDraftProps {
  files: readonly LocalFile[];
  onAdd: (files: LocalFile[]) => void;
  onRemove: (file: LocalFile) => void;
  disabled?: boolean;
}

/** The files that are sent with the workout once it is saved. */
export function WorkoutAttachmentDraft({
  files,
  onAdd,
  onRemove,
  disabled = false,
}: WorkoutAttachmentDraftProps) {
  const theme = workoutEditorTheme(useXeltoTheme());
  const { row } = useAppLayout();
  const [error, setError] = useState<TextKey | ''>('');
  const { busy, write } = useRequestGuard();

  const add = () =>
    write(async ({ isCurrent }) => {
      try {
        const picked = await pickWorkoutAttachments();
        if (picked.length === 0) return;
        const valid = validAttachments([...files, ...picked]);
        if (valid && isCurrent()) onAdd(picked);
        else await discardFiles(picked);
        setError(valid ? '' : 'workoutAttachments.invalid');
      } catch (failure) {
        setError(attachmentFailure(failure));
      }
    });

  const small = [styles.small, { color: theme.textMuted }];
  return (
    <View style={styles.box}>
      <PressTarget
        disabled={disabled}
        busy={busy}
        onPress={() => void add()}
        style={[
          styles.add,
          row,
          { borderColor: theme.accentBorder, backgroundColor: theme.surfaceSunken },
          (busy || disabled) && styles.dimmed,
        ]}
      >
        <Icon name="mci/paperclip" size={20} color={theme.accentText} />
        <DataText style={{ color: theme.accentText, fontFamily: theme.fontBold }}>
          {t('workoutAttachments.add')}
        </DataText>
      </PressTarget>
      <DataText style={small}>{t('workoutAttachments.limit')}</DataText>
      {files.map((file) => (
        <Row key={file.path} style={styles.file}>
          <Icon name="mci/file-document-outline" size={20} color={theme.textMuted} />
          <DataText numberOfLines={2} style={[styles.name, { color: theme.text }]}>
            {file.name}
          </DataText>
          <PressTarget
            accessibilityLabel={`${t('workoutAttachments.remove')} ${file.name}`}
            disabled={disabled}
            onPress={() => onRemove(file)}
          >
            <Icon name="ion/close" size={20} color={theme.textMuted} />
          </PressTarget>
        </Row>
      ))}
      {error !== '' && (
        <DataText accessibilityRole="alert" style={[styles.small, { color: theme.errorText }]}>
          {t(error)}
        </DataText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignSelf: 'stretch', gap: 8 },
  add: { gap: 8, borderWidth: 1, borderStyle: 'dashed', borderRadius: 14 },
  dimmed: { opacity: 0.6 },
  file: { gap: 8 },
  name: { flex: 1, fontSize: 13, lineHeight: 20 },
  small: { fontSize: 12, lineHeight: 19 },
});
