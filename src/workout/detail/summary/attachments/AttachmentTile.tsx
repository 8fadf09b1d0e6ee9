import { StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { AttachmentKind } from '#/workout-model/attachments';
import { AttachmentPhoto } from './AttachmentPhoto';
import type { Attachment } from './attachmentFiles';

export const kindIcons: Record<AttachmentKind, IconName> = {
  image: 'ion/image-outline',
  video: 'ion/play-outline',
  pdf: 'ion/document-text-outline',
};

interface AttachmentTileProps {
  file: Attachment;
  disabled: boolean;
  onOpen: () => void;
  onRemove: (() => void) | undefined;
  onFailure: (failed: boolean) => void;
}

export function AttachmentTile({
  file,
  disabled,
  onOpen,
  onRemove,
  onFailure,
}: AttachmentTileProps) {
  const theme = useWorkoutSummaryTheme();
  const { name, kind, size } = file;
  const label = (key: KeyBelow<'workoutAttachments'>) =>
    `${t(`workoutAttachments.${key}`)}: ${name}`;
  return (
    <View style={[styles.tile, { backgroundColor: theme.surfaceInset }]}>
      <PressTarget
        accessibilityLabel={label('open')}
        disabled={disabled}
        onPress={onOpen}
        style={({ pressed }) => [styles.open, pressed && styles.pressed]}
      >
        <Icon name={kindIcons[kind]} size={34} color={theme.textMuted} />
        {kind === 'image' && (
          <AttachmentPhoto
            file={file}
            resizeMode="cover"
            onFailure={onFailure}
            style={StyleSheet.absoluteFill}
          />
        )}
        <View style={styles.caption}>
          <DataText numberOfLines={1} style={styles.name}>
            {name}
          </DataText>
          {size !== '' && <DataText style={styles.size}>{size}</DataText>}
        </View>
      </PressTarget>
      {onRemove && (
        <PressTarget
          accessibilityLabel={label('remove')}
          disabled={disabled}
          onPress={onRemove}
          style={styles.remove}
        >
          <View style={styles.cross}>
            <Icon name="ion/close" size={16} color="#FFFFFF" />
          </View>
        </PressTarget>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { flex: 1, aspectRatio: 1, borderRadius: 16, overflow: 'hidden' },
  open: { flex: 1, alignSelf: 'stretch', borderRadius: 16, outlineOffset: -3 },
  pressed: { opacity: 0.8 },
  /** Over any photo. */
  caption: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingHorizontal: 10,
    paddingVertical: 6,
    backgroundColor: '#000000A6',
  },
  name: { fontFamily: xeltoFonts.bold, fontSize: 11, lineHeight: 17, color: '#FFFFFF' },
  size: { fontSize: 10, lineHeight: 15, color: '#FFFFFF' },
  remove: { position: 'absolute', top: 0, right: 0 },
  cross: {
    width: 26,
    height: 26,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#000000A6',
  },
});
