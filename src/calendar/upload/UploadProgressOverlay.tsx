import { StyleSheet, View } from 'react-native';
import { AppModal } from '#/design/sheets/AppModal';
import { NmLoader } from '#/design/sheets/NmLoader';
import { XeltoProgressBar } from '#/design/sheets/XeltoProgressBar';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { UploadProgress } from './uploadRun';

/** Covers the app while files are on their way, so that nobody changes the athlete beneath them. */
export function UploadProgressOverlay({ progress }: { progress: UploadProgress | undefined }) {
  const theme = useXeltoTheme();
  if (!progress) return null;
  const { current, total, phase } = progress;
  const processing = phase === 'processing';
  return (
    <AppModal visible transparent animationType="none">
      <View style={[styles.page, { backgroundColor: `${theme.surface}F2` }]}>
        <NmLoader size="lg" />
        <Heading live style={styles.title}>
          {t(processing ? 'calendarUpload.processing' : 'native.ndf5ffe6f5fe4')}
        </Heading>
        <XeltoProgressBar
          value={processing ? current - 1 : current}
          max={total}
          label={t('native.n6e4a7dda5670', { p0: current, p1: total })}
          valueLabel={processing ? '…' : `${Math.round((current / total) * 100)}%`}
          accent="pink"
          size="md"
          style={styles.bar}
        />
      </View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 },
  title: { fontSize: 16 },
  bar: { width: '100%', maxWidth: 360 },
});
