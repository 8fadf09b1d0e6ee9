import { StyleSheet, View } from 'react-native';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { twoDigits } from '#/locale/digits';
import { t } from '#/locale/translate';
import type { WorkoutPromptVoice } from './useWorkoutPromptVoice';
import { VoiceWaveform } from './VoiceWaveform';

const RECORDING = '#ff5f73';

interface VoiceCardProps {
  voice: WorkoutPromptVoice;
  generating: boolean;
}

function titleOf({ isRequesting, isRecording, isTranscribing }: WorkoutPromptVoice): string {
  if (isRequesting) return t('workoutBuilder.ai.voiceRequesting');
  if (isRecording) return t('native.n5933fbcd8a5b');
  return t(isTranscribing ? 'native.n56648608c076' : 'native.nadde1d60f1f8');
}

function timerOf({ isRecording, isTranscribing, elapsed }: WorkoutPromptVoice): string {
  if (isTranscribing) return '•••';
  const seconds = isRecording ? elapsed : 0;
  return [seconds / 60, seconds % 60].map(twoDigits).join(':');
}

/** Where a workout is described by speaking. */
export function VoiceCard({ voice, generating }: VoiceCardProps) {
  const theme = useXeltoTheme();
  const { isRecording, isSupported, isRequesting, isTranscribing } = voice;
  const panel = { backgroundColor: theme.surfaceSunken, borderColor: theme.hairline };
  return (
    <View style={[styles.card, panel]}>
      <Row style={styles.top}>
        <View style={styles.texts}>
          <DataText live="changes" kind="title" bold>
            {titleOf(voice)}
          </DataText>
          <DataText kind="smallLoose" tone="subtle">
            {t(isSupported ? 'native.nf66c5cde3372' : 'native.nb23181c134c0')}
          </DataText>
        </View>
        <DSIconButton
          variant="custom"
          size="lg"
          color={isRecording ? RECORDING : brandAction.background}
          icon={
            <Icon
              name={isRecording ? 'ion/stop' : 'ion/mic-outline'}
              size={26}
              color={isRecording ? '#FFFFFF' : brandAction.foreground}
            />
          }
          accessibilityLabel={t(isRecording ? 'native.n75d012fac236' : 'native.n85168f95dd5b')}
          disabled={!isSupported || generating || isRequesting || isTranscribing}
          onPress={voice.toggleRecording}
        />
      </Row>
      <Row style={[styles.wave, { backgroundColor: theme.surfaceRaised }]}>
        <VoiceWaveform active={isRecording} color={isRecording ? RECORDING : theme.accent} />
        <DataText style={[styles.timer, { color: theme.text }]}>{timerOf(voice)}</DataText>
      </Row>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 12, borderWidth: 1, borderRadius: 18 },
  top: { gap: 12 },
  texts: { flex: 1, gap: 2 },
  wave: { justifyContent: 'space-between', paddingHorizontal: 14, minHeight: 42, borderRadius: 14 },
  timer: { minWidth: 48, fontSize: 15, textAlign: 'center' },
});
