import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useDocumentUpload } from './useDocumentUpload';

interface HealthDocumentUploadSheetProps {
  visible: boolean;
  onClose: () => void;
  /** Whose report it is. */
  userId?: Id;
  /** The day of the test, as "2025-02-19". */
  testDateHint?: string;
  /** Gets the save's token after an analysis that the user waited for; the sheet then closes. */
  onSuccess?: (token: number) => void;
}

/** Sends a medical report, from which the server reads metrics. */
export function HealthDocumentUploadSheet(props: HealthDocumentUploadSheetProps) {
  const { visible } = props;
  const [opening, setOpening] = useState({ visible, count: 0 });
  if (opening.visible !== visible) {
    setOpening({ visible, count: opening.count + Number(visible) });
  }
  // Each opening begins anew, while a sheet that slides away keeps its content.
  return <Sheet key={opening.count} {...props} />;
}

function Sheet({
  visible,
  onClose,
  userId,
  testDateHint,
  onSuccess,
}: HealthDocumentUploadSheetProps) {
  const theme = useXeltoTheme();
  const { file, note, setNote, phase, error, busy, pick, upload } = useDocumentUpload({
    visible,
    userId,
    testDateHint,
    onSuccess,
    onClose,
  });
  const uploading = phase === 'uploading';
  const progress = phase && t(uploading ? 'display.s23198219abd2' : 'display.s9149b9190351');
  const muted = [styles.text, { color: theme.textMuted }];
  // Before the server has the report it would be lost: until then the sheet waits with its end.
  const [leaving, setLeaving] = useState(false);
  const close = () => (uploading ? setLeaving(true) : onClose());
  const leave = useEffectEvent(() => {
    setLeaving(false);
    if (phase === 'analysing') onClose();
  });
  useEffect(() => {
    if (leaving && !uploading) leave();
  }, [leaving, uploading]);
  return (
    <DSBottomSheet
      visible={visible}
      onClose={close}
      title={t('display.s03925de0f542')}
      subtitle={t('display.s57c66e66fca2')}
      footer={
        <>
          <DSButton
            variant="ghost"
            label={t(phase === 'analysing' ? 'coachRoster.close' : 'display.sfa7af603d430')}
            disabled={uploading}
            onPress={close}
          />
          <DSButton
            label={progress ?? t('display.se4ea616b6883')}
            loading={phase !== undefined}
            disabled={busy || !file}
            onPress={upload}
            style={styles.upload}
          />
        </>
      }
    >
      <View style={styles.content}>
        <DataText style={muted}>{t('display.s3075b55f8428')}</DataText>
        <DSButton
          variant="neutral"
          icon={<Icon name="ion/document-attach-outline" size={18} color={theme.text} />}
          label={t('display.seef3e6a8a691')}
          disabled={busy}
          onPress={pick}
          style={styles.wide}
        />
        {file && (
          <DataText
            numberOfLines={2}
            ellipsizeMode="middle"
            style={[styles.text, { color: theme.text, fontFamily: theme.fontBold }]}
          >
            {file.name}
          </DataText>
        )}
        <DSInput
          multiline
          label={t('native.na98f27387bf4')}
          placeholder={t('display.sffc7c688afe5')}
          value={note}
          onChangeText={setNote}
          editable={!busy}
        />
        {progress && (
          <DataText live style={muted}>
            {progress}
          </DataText>
        )}
        {error !== '' && (
          <DataText live style={[styles.text, styles.error, { color: theme.errorText }]}>
            {error}
          </DataText>
        )}
      </View>
    </DSBottomSheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: 14, paddingVertical: 8 },
  text: { fontSize: 13, lineHeight: 21 },
  wide: { alignSelf: 'stretch' },
  upload: { flex: 1 },
  error: { padding: 12, borderWidth: 1, borderRadius: 12, borderColor: 'currentColor' },
});
