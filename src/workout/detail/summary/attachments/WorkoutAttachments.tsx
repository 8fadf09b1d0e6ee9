import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import type { SavedAttachment } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import {
  useWorkoutSummaryStyles,
  useWorkoutSummaryTheme,
  type WorkoutSummaryTheme,
} from '#/design/theme/workoutSummary';
import { t } from '#/locale/translate';
import { SectionCard } from '../kit/SectionCard';
import { AttachmentSheet } from './AttachmentSheet';
import { AttachmentTile } from './AttachmentTile';
import { type Attachment, workoutAttachments } from './attachmentFiles';
import { useAttachments } from './useAttachments';

interface WorkoutAttachmentsProps {
  workoutId: number;
  files?: readonly SavedAttachment[] | null;
  /** The server has stored or removed a file. Without it the files can only be looked at. */
  onChanged: (() => void) | undefined;
}

/** Without a wish to see them all. */
const FIRST_FILES = 3;

/** The photos, videos and PDFs that belong to a workout. */
export const WorkoutAttachments = (props: WorkoutAttachmentsProps) => (
  <AttachmentsCard key={props.workoutId} {...props} />
);

function AttachmentsCard({ workoutId, files, onChanged }: WorkoutAttachmentsProps) {
  const theme = useWorkoutSummaryTheme();
  const styles = useWorkoutSummaryStyles(sheet);
  const { errorText } = useXeltoTheme();
  const { row } = useAppLayout();
  const [expanded, setExpanded] = useState(false);
  const [showsAll, setShowsAll] = useState(false);
  const [open, setOpen] = useState(false);
  const [photo, setPhoto] = useState<Attachment>();
  const work = useAttachments(workoutId, recordsOf(files), () => onChanged?.());
  const { busy, error } = work;

  const listed = workoutAttachments(workoutId, files);
  if (!onChanged && listed.length === 0) return null;
  const count = listed.length > 0 ? ` (${listed.length})` : '';
  const openSheet = (file?: Attachment) => {
    work.setError('');
    setPhoto(file);
    setOpen(true);
  };
  const shown = showsAll ? listed : listed.slice(0, FIRST_FILES);

  return (
    <SectionCard>
      <Row style={styles.head}>
        <PressTarget
          expanded={expanded}
          disabled={busy}
          onPress={() => setExpanded(!expanded)}
          style={[styles.toggle, row]}
        >
          <DataText style={styles.title}>{t('workoutAttachments.title') + count}</DataText>
          <Icon
            name={expanded ? 'ion/chevron-up' : 'ion/chevron-down'}
            size={18}
            color={theme.textMuted}
          />
        </PressTarget>
        {expanded && listed.length > FIRST_FILES && (
          <PressTarget selected={showsAll} onPress={() => setShowsAll(!showsAll)}>
            <DataText style={styles.all}>
              {t(`workoutAttachments.${showsAll ? 'less' : 'all'}`)}
            </DataText>
          </PressTarget>
        )}
      </Row>
      {expanded && (
        <>
          <DataText style={styles.muted}>{t('workoutAttachments.hint')}</DataText>
          {listed.length === 0 && (
            <DataText style={styles.muted}>{t('workoutAttachments.empty')}</DataText>
          )}
          <Row style={styles.tiles}>
            {shown.map((file) => (
              <View key={file.id} style={styles.place}>
                <AttachmentTile
                  file={file}
                  disabled={busy}
                  onOpen={() => (file.kind === 'image' ? openSheet(file) : work.open(file))}
                  onRemove={onChanged && (() => work.remove(file))}
                  onFailure={work.showFailure}
                />
              </View>
            ))}
            {onChanged && (
              <View style={styles.place}>
                <PressTarget
                  disabled={busy}
                  onPress={() => openSheet()}
                  style={({ pressed }) => [styles.add, pressed && styles.pressed]}
                >
                  <Icon name="ion/add" size={28} color={theme.pink} />
                  <DataText style={styles.addText}>{t('workoutAttachments.add')}</DataText>
                </PressTarget>
              </View>
            )}
          </Row>
          {busy && (
            <DataText live style={styles.muted}>
              {t('workoutAttachments.working')}
            </DataText>
          )}
          {error !== '' && !open && (
            <DataText accessibilityRole="alert" style={[styles.muted, { color: errorText }]}>
              {t(error)}
            </DataText>
          )}
        </>
      )}
      <AttachmentSheet
        visible={open}
        photo={photo}
        busy={busy}
        sending={work.sending}
        error={error}
        onClose={() => setOpen(false)}
        onChoose={(kind) => work.add(kind, () => setOpen(false))}
        onFailure={work.showFailure}
      />
    </SectionCard>
  );
}

const sheet = (theme: WorkoutSummaryTheme) => {
  const small = { fontSize: 12, lineHeight: 20 };
  return StyleSheet.create({
    head: { gap: 8, marginVertical: -12 },
    toggle: { flex: 1, justifyContent: 'flex-start', gap: 6 },
    title: {
      flexShrink: 1,
      fontFamily: xeltoFonts.bold,
      fontSize: 15,
      lineHeight: 24,
      color: theme.textPrimary,
    },
    all: { ...small, color: theme.pinkText },
    muted: { ...small, marginTop: 8, color: theme.textSecondary },
    tiles: { flexWrap: 'wrap', alignItems: 'stretch', marginTop: 8, marginHorizontal: -5 },
    place: { width: '50%', padding: 5 },
    add: {
      alignSelf: 'stretch',
      aspectRatio: 1,
      gap: 6,
      padding: 8,
      borderWidth: 1.5,
      borderStyle: 'dashed',
      borderRadius: 16,
      borderColor: theme.textFaint,
    },
    pressed: { opacity: 0.7 },
    addText: { ...small, textAlign: 'center', color: theme.textSecondary },
  });
};
