import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { XeltoSurface } from '#/design/controls/XeltoSurface';
import { Row } from '#/design/Row';
import { NmLoadingOverlay } from '#/design/sheets/NmLoadingOverlay';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { sportIcons } from '../dashboard/sportIcons';
import { formatTime } from '../display/format';
import { useRecorderTheme } from '../display/recorderTheme';
import { RecordingExportButton } from '../export/RecordingExportButton';
import { saveRecordingFile } from '../export/saveRecordingFile';
import type { FinishedRecording, RecordingLap } from '../types';
import { averagePulse, figureRows, hasRoute, kilometres } from './figures';
import { useRecordedRide } from './useRecordedRide';

interface RecordSummaryDetailProps {
  recording: FinishedRecording;
  /** Sends it at once. */
  autoSave: boolean;
}

/** One recording: its figures, its files, and its way into the calendar. */
export function RecordSummaryDetail({ recording, autoSave }: RecordSummaryDetailProps) {
  const { replace, remove, back } = useScreen<'recordSummary'>();
  const ride = useRecordedRide(recording, autoSave, (id) => {
    // Whoever has just finished a workout doesn't go back to its start.
    if (autoSave) remove('recordWorkout');
    replace('workout', { id });
  });
  const { uploaded, uploading, preparing, note, tracked, message, push } = ride;
  const [exporting, setExporting] = useState(false);
  const title = t('native.ncebbc87403bf');
  const theme = useXeltoTheme();

  if (uploading || preparing) {
    return (
      <Page title={title} scroll={false}>
        <NmLoadingOverlay
          message={t(uploading ? 'recordSummary.uploading' : 'recordSummary.preparing')}
          detail={t('recordSummary.opensItself')}
        />
        {!uploading && (
          <View style={styles.leave}>
            <DSButton variant="neutral" label={t('recordSummary.leave')} onPress={back} />
          </View>
        )}
      </Page>
    );
  }

  async function handleExport(format: 'gpx' | 'fit') {
    setExporting(true);
    try {
      await saveRecordingFile(recording, format);
    } catch (error) {
      systemAlert(t('recordSummary.exportFailed'), (error as Error).message);
    }
    setExporting(false);
  }
  const empty = recording.samples.length === 0;
  const hasAction = !note && (uploaded ? message && tracked : message || !autoSave);
  const action = uploaded ? 'check' : message ? 'retry' : 'save';
  return (
    <Page
      title={title}
      // It stands with the button: on a small phone it would be out of sight anywhere else.
      bottom={
        (note || message) && (
          <DataText
            accessibilityRole="alert"
            style={[styles.note, { color: note ? theme.textMuted : theme.errorText }]}
          >
            {note ?? message}
          </DataText>
        )
      }
      save={
        hasAction
          ? {
              testID: 'save-recording',
              label: t(`recordSummary.${action}`),
              disabled: exporting || empty,
              onPress: push,
            }
          : undefined
      }
    >
      <Hero recording={recording} />
      <Notes recording={recording} uploaded={uploaded} />
      <Row style={styles.files}>
        {(['gpx', 'fit'] as const).map((format) => (
          <RecordingExportButton
            key={format}
            label={t('recordSummary.export', { format: format.toUpperCase() })}
            disabled={exporting || empty}
            onPress={() => void handleExport(format)}
            style={[
              styles.file,
              { backgroundColor: theme.surfaceRaised },
              exporting && styles.faded,
            ]}
            textStyle={[styles.fileText, { color: theme.text, fontFamily: theme.fontBold }]}
          />
        ))}
      </Row>
      <Figures recording={recording} />
      {recording.laps.length > 0 && <Laps recording={recording} />}
    </Page>
  );
}

function Hero({ recording }: { recording: FinishedRecording }) {
  const theme = useXeltoTheme();
  const { sportType, samples, summary } = recording;
  const [figure, unit] =
    sportType === 'heartRate'
      ? [averagePulse(samples), 'bpm']
      : kilometres(summary.distance).split(' ');
  return (
    <XeltoSurface radius={24} style={styles.hero}>
      <View style={styles.centred}>
        <Icon name={sportIcons[sportType]} size={34} color={theme.accentText} />
        <DataText style={[styles.recorded, { color: theme.text, fontFamily: theme.fontBold }]}>
          {t('recordSummary.recorded')}
        </DataText>
        <View style={styles.figure}>
          <DataText style={[styles.large, { color: theme.text }]}>{figure}</DataText>
          <DataText style={{ color: theme.textMuted }}>{unit}</DataText>
        </View>
        <DataText style={[styles.time, { color: theme.text }]}>
          {formatTime(summary.elapsedTime)}
        </DataText>
        <DataText kind="smallLoose" tone="subtle">
          {t('recordSummary.activeTime')}
        </DataText>
      </View>
    </XeltoSurface>
  );
}

interface NotesProps {
  recording: FinishedRecording;
  uploaded: boolean;
}

function Notes({ recording, uploaded }: NotesProps) {
  const theme = useXeltoTheme();
  const { alert } = useRecorderTheme();
  const { sportType, samples, incomplete } = recording;
  const warnings: TextKey[] = [];
  if (incomplete) warnings.push('recordSummary.incomplete');
  if (sportType !== 'heartRate' && !hasRoute(samples)) warnings.push('recordSummary.noRoute');
  return (
    <View style={styles.notes}>
      <DataText style={[styles.note, { color: theme.textMuted }]}>
        {t(uploaded ? 'recordSummary.accepted' : 'recordSummary.stored')}
      </DataText>
      {warnings.map((key) => (
        <DataText key={key} style={[styles.note, { color: alert }]}>
          {t(key)}
        </DataText>
      ))}
    </View>
  );
}

function Figures({ recording }: { recording: FinishedRecording }) {
  const theme = useXeltoTheme();
  return (
    <XeltoSurface radius={20} style={styles.card}>
      {figureRows(recording).map(([label, value], at) => (
        <Row
          key={label}
          style={[styles.row, at > 0 && [styles.divided, { borderColor: theme.hairline }]]}
        >
          <DataText style={{ color: theme.textMuted }}>{t(label)}</DataText>
          <DataText style={[styles.value, { color: theme.text }]}>{value}</DataText>
        </Row>
      ))}
    </XeltoSurface>
  );
}

const lapKey = ({ trigger }: RecordingLap) =>
  trigger === 'auto' ? 'recordSummary.lapAuto' : 'recordSummary.lapManual';

function Laps({ recording: { laps, sportType } }: { recording: FinishedRecording }) {
  const theme = useXeltoTheme();
  return (
    <XeltoSurface radius={20} style={styles.card}>
      <DataText style={[styles.recorded, { color: theme.text, fontFamily: theme.fontBold }]}>
        {t('native.nffe7c4644418')}
      </DataText>
      {laps.map((lap) => (
        <Row key={lap.index} style={[styles.row, styles.divided, { borderColor: theme.hairline }]}>
          <DataText style={{ color: theme.textMuted }}>
            {t(lapKey(lap), { index: lap.index })}
          </DataText>
          <View>
            <DataText style={[styles.value, styles.lap, { color: theme.text }]}>
              {formatTime(lap.endT - lap.startT)}
            </DataText>
            {sportType !== 'heartRate' && lap.summary && (
              <DataText kind="smallLoose" tone="subtle" style={styles.lap}>
                {kilometres(lap.summary.distance)}
              </DataText>
            )}
          </View>
        </Row>
      ))}
    </XeltoSurface>
  );
}

const styles = StyleSheet.create({
  leave: { padding: 16, zIndex: 101, alignItems: 'center' },
  hero: { padding: 20 },
  centred: { alignItems: 'center', gap: 4 },
  recorded: { fontSize: 17, lineHeight: 28 },
  figure: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  large: { fontSize: 46, lineHeight: 56 },
  time: { fontSize: 20, lineHeight: 28 },
  notes: { gap: 8 },
  note: { fontSize: 13, lineHeight: 22 },
  files: { gap: 10 },
  file: {
    flex: 1,
    minHeight: 48,
    padding: 8,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
  fileText: { fontSize: 13, lineHeight: 20, textAlign: 'center' },
  faded: { opacity: 0.5 },
  card: { padding: 16 },
  row: { justifyContent: 'space-between', gap: 12, paddingVertical: 9 },
  divided: { borderTopWidth: 1 },
  value: { fontSize: 15, lineHeight: 22 },
  lap: { textAlign: 'center' },
});
