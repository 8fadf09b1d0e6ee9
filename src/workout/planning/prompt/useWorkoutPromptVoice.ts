import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import type { Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { audioCaptureSupported } from '#/platform/audioRecorder';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { createAudioCapture } from './audioCapture';
import { type VoiceSessionStatus, WorkoutVoiceSession } from './WorkoutVoiceSession';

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
const deviceFailures = new Map([
  ['short', 'workoutBuilder.ai.voiceTooShort'],
  ['permission', 'workoutBuilder.ai.voicePermissionDenied'],
  ['empty', FAILED],
  ['recording', FAILED],
]);

function voiceFailureText(failure: unknown): string {
  const { name = '', message = '' } = failure instanceof Error ? failure : {};
  // So browsers call it.
  const refused = name === 'NotAllowedError' || name === 'PermissionDeniedError';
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
  const [status, setStatus] = useState<VoiceSessionStatus>('idle');
  const [elapsed, setElapsed] = useState(0);
  const [errorMessage, setErrorMessage] = useState<string>();
  const current = useRef<WorkoutVoiceSession>(null);

  const hear = useEffectEvent(onTranscript);
  const fail = useEffectEvent(async (failure: unknown) => {
    if (await leaveEndedSession(failure, { overForms: true })) return;
    const text = voiceFailureText(failure);
    setErrorMessage(text);
    onError(text);
  });

  useEffect(() => {
    const session = new WorkoutVoiceSession({
      createCapture: createAudioCapture,
      async transcribe(form) {
        form.append('user_id', String(userId));
        form.append('locale', locale);
        const answer = await ApiService.transcribePromptAudio(form);
        return String(answerField(answer, 'transcript') ?? '');
      },
      onStatus: setStatus,
      onElapsed: setElapsed,
      onTranscript: hear,
      onError: fail,
    });
    current.current = session;
    return () => {
      void session.cancel(false);
      setStatus('idle');
      setElapsed(0);
      setErrorMessage(undefined);
    };
  }, [userId, locale]);

  const isSupported = audioCaptureSupported();
  return {
    elapsed,
    errorMessage,
    isSupported,
    isRecording: status === 'recording',
    isRequesting: status === 'requesting',
    isTranscribing: status === 'transcribing',
    isBusy: status !== 'idle' && status !== 'error',
    cancelRecording() {
      setErrorMessage(undefined);
      void current.current?.cancel();
    },
    toggleRecording() {
      if (status === 'recording') return void current.current?.stop();
      if (disabled || !isSupported) return;
      setErrorMessage(undefined);
      void current.current?.start();
    },
  };
}

export type WorkoutPromptVoice = ReturnType<typeof useWorkoutPromptVoice>;
