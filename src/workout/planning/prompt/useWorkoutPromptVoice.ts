/*
 * Adds user-facing texts and a toggle button's logic to the plain voice session. Failures are
 * turned into a translated message, kept for display and also passed to the caller. The single
 * status is split into flags for the view.
 */
import { useState } from 'react';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import type { Id } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useVoiceSession } from './useVoiceSession';

interface VoicePromptOptions {
  /** The athlete whom the prompt is about. */
  userId: Id;
  locale: string;
  disabled: boolean;
  onTranscript: (text: string) => void;
  onError: (text: string) => void;
}

const FAILED = 'workoutBuilder.ai.voiceTranscribeFailed';

/** What goes wrong on this device; the server has words of its own. */
const deviceFailures = new Map<string, TextKey>([
  ['short', 'workoutBuilder.ai.voiceTooShort'],
  ['permission', 'workoutBuilder.ai.voicePermissionDenied'],
  ['empty', FAILED],
  ['recording', FAILED],
]);

function voiceFailureText(failure: unknown): string {
  // A thrown value that isn't an Error yields two empty strings, misses the table and gets its
  // text from the API helper.
  const { name = '', message = '' } = failure instanceof Error ? failure : {};
  // So browsers call it.
  const refused = name === 'NotAllowedError' || name === 'PermissionDeniedError';
  // The name wins over the message: a NotAllowedError with any wording gives the permission text,
  // while "short" is found by message. What isn't in the table is treated as an answer from the
  // server.
  const key = deviceFailures.get(refused ? 'permission' : message);
  return key ? t(key) : extractApiErrorMessage(failure, t(FAILED));
}

/** Turns speech into text for the prompt of a workout. */
export function useWorkoutPromptVoice({
  userId,
  locale,
  disabled,
  onTranscript,
  onError,
}: VoicePromptOptions) {
  // An error is stored with the user and language it arose under, and is hidden once either
  // differs, without an effect to clear it.
  const about = `${userId} ${locale}`;
  const [error, setError] = useState<{ about: string; text: string }>();
  const fail = async (failure: unknown) => {
    // When this reports that it dealt with an ended session, no voice error is shown on top.
    if (await leaveEndedSession(failure, { overForms: true })) return;
    const text = voiceFailureText(failure);
    setError({ about, text });
    onError(text);
  };
  const voice = useVoiceSession({ userId, locale, onTranscript, onError: fail });
  const { status, elapsed, isSupported, isBusy } = voice;
  return {
    elapsed,
    errorMessage: error?.about === about ? error.text : undefined,
    isSupported,
    isRecording: status === 'recording',
    isRequesting: status === 'requesting',
    isTranscribing: status === 'transcribing',
    isBusy,
    cancelRecording() {
      // Cancelling also removes the last error, so a reopened sheet doesn't show it again.
      setError(undefined);
      voice.cancel();
    },
    toggleRecording() {
      // Tested before the disabled check, so a running recording can still be stopped after the
      // button was disabled.
      if (status === 'recording') return voice.stop();
      if (disabled || !isSupported) return;
      setError(undefined);
      voice.start();
    },
  };
}

export type WorkoutPromptVoice = ReturnType<typeof useWorkoutPromptVoice>;
