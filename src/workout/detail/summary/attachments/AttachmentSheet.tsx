import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { useWorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { AttachmentKind } from '#/workout-model/attachments';
import { AttachmentPhoto } from './AttachmentPhoto';
import { kindIcons } from './AttachmentTile';
import type { Attachment } from './attachmentFiles';

interface AttachmentSheetProps {
  visible: boolean;
  /** The photo to show; without one the sheet asks what to add. */
  photo?: Attachment;
  busy: boolean;
  sending: boolean;
  error: TextKey | '';
  onClose: () => void;
  onChoose: (kind: AttachmentKind) => void;
  onFailure: (failed: boolean) => void;
}

const kinds: readonly AttachmentKind[] = ['image', 'video', 'pdf'];

export function AttachmentSheet({
  visible,
  photo,
  busy,
  sending,
  error,
  onClose,
  onChoose,
  onFailure,
}: AttachmentSheetProps) {
  const theme = useWorkoutSummaryTheme();
  const { errorText } = useXeltoTheme();
  const { row } = useAppLayout();
  const muted = [styles.text, { color: theme.textSecondary }];
  return (
    <DSBottomSheet
      visible={visible}
      title={photo?.name ?? t('workoutAttachments.add')}
      // What is being sent would go on unseen.
      onClose={() => !busy && onClose()}
    >
      {photo ? (
        <AttachmentPhoto
          key={photo.id}
          file={photo}
          resizeMode="contain"
          onFailure={onFailure}
          style={styles.photo}
        />
      ) : (
        <View style={styles.choices}>
          {kinds.map((kind) => (
            <PressTarget
              key={kind}
              disabled={busy}
              onPress={() => onChoose(kind)}
              style={({ pressed }) => [
                styles.choice,
                row,
                { backgroundColor: theme.surfaceInset },
                (pressed || busy) && styles.faded,
              ]}
            >
              <Icon name={kindIcons[kind]} size={22} color={theme.pink} />
              <DataText style={[styles.kind, { color: theme.textPrimary }]}>
                {t(`workoutAttachments.${kind}`)}
              </DataText>
            </PressTarget>
          ))}
          <DataText style={muted}>{t('workoutAttachments.limit')}</DataText>
        </View>
      )}
      {sending && (
        <DataText live style={muted}>
          {t('workoutAttachments.uploading')}
        </DataText>
      )}
      {error !== '' && (
        <DataText accessibilityRole="alert" style={[styles.text, { color: errorText }]}>
          {t(error)}
        </DataText>
      )}
    </DSBottomSheet>
  );
}

const styles = StyleSheet.create({
  photo: { width: '100%', height: 360 },
  choices: { gap: 8 },
  choice: {
    alignSelf: 'stretch',
    justifyContent: 'flex-start',
    gap: 12,
    minHeight: 52,
    paddingHorizontal: 16,
    borderRadius: 14,
  },
  faded: { opacity: 0.6 },
  kind: { fontSize: 14, lineHeight: 22 },
  text: { paddingVertical: 6, fontSize: 12, lineHeight: 20 },
});
