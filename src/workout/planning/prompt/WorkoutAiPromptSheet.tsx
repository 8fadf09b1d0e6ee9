/*
 * Lets the user speak or type a wish, sends it to be written into a workout, and shows the result
 * as a preview that further wishes can revise. Spoken text lands in the same prompt field as typed
 * text, so both go through one request path. Each answer replaces the stored preview and
 * conversation id, and the next request carries them back to the server. The form around the sheet
 * receives a workout when the user applies the preview; closing or changing the user drops it but
 * keeps the typed prompt.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { GeneratePromptBody } from '#/backend/api/workoutCalls';
import { holdRestart } from '#/backend/services/restartHolds';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { firstField } from '#/design/sheets/firstField';
import { DataText } from '#/design/text/DataText';
import { Unsaved, useUnsaved } from '#/design/text/unsavedInput';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { positiveNumber } from '#/workout-model/numbers';
import type { WorkoutAiPromptSheetProps } from '../formPieces';
import { GeneratedPreview } from './GeneratedPreview';
import { generateWorkout, type WrittenWorkout } from './generateWorkout';
import { useWorkoutPromptVoice } from './useWorkoutPromptVoice';
import { VoiceCard } from './VoiceCard';

const warn = (text1: string) => Toaster({ type: 'error', text1 });

/** Writes a workout from what the user says or types, and changes it until he takes it over. */
export function WorkoutAiPromptSheet({
  visible,
  onClose,
  userId,
  workoutTypeId,
  workoutSettings,
  currentStructure,
  onApply,
}: WorkoutAiPromptSheetProps) {
  const { locale } = useLocale();
  const [prompt, setPrompt] = useState('');
  // It outlives the sheet, but not the form around that.
  useUnsaved(prompt.trim() !== '');

  // A closed sheet, or another athlete, begins a new conversation.
  const visit = `${userId} ${visible}`;
  const [written, setWritten] = useState<Partial<WrittenWorkout> & { visit: string }>({ visit });
  // Resetting while rendering, not in an effect, means no frame shows a preview from an earlier
  // visit. The key changes both on closing and on opening: for user 7 it goes from "7 true" to "7
  // false" and back, so each opening starts without preview or conversation id.
  if (written.visit !== visit) setWritten({ visit });
  const { preview, conversationId } = written;
  // The guard is keyed by the same visit, which ties an answer to the conversation that asked for
  // it.
  const { write, busy: generating } = useRequestGuard(visit);

  const voice = useWorkoutPromptVoice({
    userId,
    locale,
    disabled: generating,
    // Speech is added after what is already typed, with one space between: "easy ride" and "one
    // hour" give "easy ride one hour". The outer trim removes the leading space when the prompt
    // was empty.
    onTranscript: (text) => setPrompt((before) => `${before.trim()} ${text}`.trim()),
    onError: warn,
  });
  const busy = generating || voice.isBusy;
  // As an effect event it reaches the current recording without being a dependency, so the effect
  // below reruns for visibility alone.
  const stopListening = useEffectEvent(voice.cancelRecording);
  useEffect(() => {
    if (!visible) return undefined;
    // The hold lasts exactly as long as the sheet is visible. The cleanup also runs on unmount, so
    // neither the hold nor a recording outlives the sheet.
    const release = holdRestart();
    return () => {
      release();
      stopListening();
    };
  }, [visible]);

  const generate = () => {
    const wish = prompt.trim();
    // Busy covers recording and transcribing too, so a request can't leave while more text may
    // still arrive for the prompt.
    if (busy) return;
    if (!wish) return warn(t('workoutBuilder.ai.emptyPrompt'));
    if (!positiveNumber(userId)) return warn(t('native.n773563281486'));
    // A revision builds on the latest preview; the first request builds on what the form holds. A
    // structure without steps is left out of the request below.
    const structure = preview?.structure ?? currentStructure;
    const request: GeneratePromptBody = {
      prompt: wish,
      conversation_id: conversationId,
      current_structure: structure.structure.length ? structure : undefined,
      user_id: userId,
      workout_type_id: workoutTypeId ?? undefined,
      locale,
      workout_settings: workoutSettings,
    };
    void write(async (answer) => {
      try {
        const workout = await generateWorkout(request);
        // An answer for a visit that has ended changes nothing: the preview stays empty and the
        // prompt keeps its text.
        if (!answer.isCurrent()) return;
        // This replaces the whole record, so an answer without a conversation id also clears the
        // old one.
        setWritten({ visit, ...workout });
        // Cleared after success only, so a failed wish can be sent again without retyping.
        setPrompt('');
      } catch (failure) {
        if (!answer.isCurrent()) return;
        await reportFailure(failure, answer, {
          title: 'native.n28954419dfe6',
          fallback: t('workoutBuilder.ai.generateFailed'),
        });
      }
    });
  };

  const apply = () => {
    if (!preview) return;
    // The preview is handed over before closing, because closing changes the visit and discards
    // it.
    onApply(preview);
    setPrompt('');
    onClose();
  };

  // Both buttons share one running label and differ at rest.
  const label = (atRest: 'generate' | 'revise') =>
    t(`workoutBuilder.ai.${generating ? 'generating' : atRest}`);
  return (
    <DSBottomSheet
      visible={visible}
      onClose={onClose}
      title={t('workoutBuilder.ai.title')}
      subtitle={t('workoutBuilder.ai.subtitle')}
      footer={
        <>
          <DSButton variant="ghost" label={t('native.nfa7af603d430')} onPress={onClose} />
          {preview ? (
            <DSButton
              label={t('workoutBuilder.ai.apply')}
              disabled={busy}
              onPress={apply}
              style={styles.main}
            />
          ) : (
            <DSButton
              label={label('generate')}
              loading={generating}
              disabled={busy}
              onPress={generate}
              style={styles.main}
            />
          )}
        </>
      }
    >
      <Unsaved when={preview !== undefined} />
      <View style={styles.column}>
        <VoiceCard voice={voice} generating={generating} />
        <DSInput
          multiline
          {...firstField()}
          // The wish is there again when the sheet is.
          losesNothing
          label={t('native.n0461249fd084')}
          placeholder={t(`workoutBuilder.ai.${preview ? 'revise' : 'prompt'}Placeholder`)}
          value={prompt}
          editable={!busy}
          onChangeText={setPrompt}
        />
        {preview && (
          <DSButton
            variant="neutral"
            label={label('revise')}
            loading={generating}
            disabled={busy || !prompt.trim()}
            onPress={generate}
          />
        )}
        {voice.errorMessage && !voice.isRecording && (
          <DataText accessibilityRole="alert" kind="medium" tone="error">
            {voice.errorMessage}
          </DataText>
        )}
        {preview && <GeneratedPreview preview={preview} />}
      </View>
    </DSBottomSheet>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, paddingBottom: 4 },
  main: { flex: 1 },
});
