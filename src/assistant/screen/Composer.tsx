import { StyleSheet, View } from 'react-native';
import { useHeld } from '#/backend/store/held';
import { Action } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { Field } from '#/design/feature/Field';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { ownLayer } from '#/design/motion/ownLayer';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { Icon } from '#/design/text/Icon';
import { twoDigits } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import type { Talk } from '../talk';
import type { AssistantVoice } from './useAssistantVoice';

interface ComposerProps {
  talk: Talk;
  voice: AssistantVoice;
  /** No question can be asked now. */
  locked: boolean;
  open: boolean;
  onToggle: () => void;
  onSent: () => void;
  /** The keyboard is up and leaves room for little else. */
  typing: boolean;
}

/** Where a question is spoken or typed. */
export function Composer({ talk, voice, locked, open, onToggle, onSent, typing }: ComposerProps) {
  const { locale } = useLocale();
  const { panel } = useFeatureColors();
  const text = useHeld(talk.text);
  const hasText = text !== '';
  const disabled = locked || voice.isBusy;
  return (
    <DSGlassSurface style={[styles.panel, { backgroundColor: panel }]}>
      {!typing && <VoiceRow voice={voice} locked={locked} onToggle={onToggle} hasText={hasText} />}
      {(open || hasText) && (
        <>
          <Field
            losesNothing
            multiline
            // Whoever opens it wants to write; a text that is still there waits.
            autoFocus={open}
            value={text}
            onChange={talk.text.set}
            placeholder={t('assistant.placeholder')}
            disabled={disabled}
          />
          <Action
            main
            label={t('assistant.send')}
            disabled={disabled || text.trim() === ''}
            onPress={() => {
              void talk.send(locale);
              onSent();
            }}
          />
        </>
      )}
    </DSGlassSurface>
  );
}

interface VoiceRowProps extends Pick<ComposerProps, 'voice' | 'locked' | 'onToggle'> {
  hasText: boolean;
}

function VoiceRow({ voice, locked, onToggle, hasText }: VoiceRowProps) {
  const colors = useFeatureColors();
  const { status, elapsed, isBusy, isSupported } = voice;
  const recording = status === 'recording';
  const waiting = isBusy && !recording;
  const line = {
    idle: t(hasText ? 'assistant.voice.type' : 'assistant.voice.record'),
    error: t(hasText ? 'assistant.voice.type' : 'assistant.voice.record'),
    requesting: t('assistant.voice.requesting'),
    recording: `${t('assistant.voice.recording')} · 0:${twoDigits(elapsed)}`,
    transcribing: t('assistant.voice.transcribing'),
  }[status];
  return (
    <>
      <Row style={styles.row}>
        <PressTarget
          accessibilityLabel={t(recording ? 'assistant.voice.stop' : 'assistant.voice.record')}
          disabled={!recording && (locked || waiting || !isSupported)}
          onPress={recording ? voice.stop : voice.start}
          style={[
            styles.microphone,
            { backgroundColor: colors.accent, opacity: locked || !isSupported ? 0.4 : 1 },
          ]}
        >
          {waiting ? (
            <NmActivityIndicator color={colors.onAccent} />
          ) : (
            <Icon
              name={recording ? 'mci/stop' : 'mci/microphone'}
              size={28}
              color={colors.onAccent}
            />
          )}
        </PressTarget>
        <View style={styles.column}>
          <Copy live={waiting}>{line}</Copy>
          {!isBusy && <Copy muted>{t('assistant.voice.autoSend')}</Copy>}
          <Action
            label={t(isBusy ? 'assistant.voice.cancel' : 'assistant.voice.type')}
            onPress={isBusy ? voice.cancel : onToggle}
          />
        </View>
      </Row>
      {status === 'error' && (
        <Copy live muted>
          {t('assistant.voice.error')}
        </Copy>
      )}
      {!isSupported && <Copy muted>{t('assistant.voice.unsupported')}</Copy>}
    </>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 8, marginHorizontal: 16, padding: 12, borderRadius: 18 },
  row: { gap: 12 },
  // Chromium would leave a lighter square around it on glass when it is no longer see-through.
  microphone: { width: 60, height: 60, borderRadius: 30, ...ownLayer },
  column: { flex: 1, gap: 2 },
});
