/*
 * Binds a voice session to a component: one session exists per user and language, and its status
 * and seconds are mirrored into React state. The returned functions act on whichever session is
 * current. Changing user or language cancels the old session and builds a new one whose uploads
 * carry the new values.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import type { Id } from '#/backend/types';
import { audioCaptureSupported } from '#/platform/audioRecorder';
import { createAudioCapture } from './audioCapture';
import { type VoiceSessionStatus, WorkoutVoiceSession } from './WorkoutVoiceSession';

interface VoiceOptions {
  /** The user whom the speech is about. */
  userId: Id;
  locale: string;
  onTranscript: (text: string) => void;
  onError: (failure: unknown) => void;
}

/** Turns speech into text; what another user or language began is dropped. */
export function useVoiceSession({ userId, locale, onTranscript, onError }: VoiceOptions) {
  const [status, setStatus] = useState<VoiceSessionStatus>('idle');
  const [elapsed, setElapsed] = useState(0);
  const current = useRef<WorkoutVoiceSession>(null);
  // Effect events call the latest callbacks, so a new function on each render doesn't rebuild the
  // session and cut off a recording.
  const hear = useEffectEvent(onTranscript);
  const fail = useEffectEvent(onError);

  useEffect(() => {
    const session = new WorkoutVoiceSession({
      createCapture: createAudioCapture,
      async transcribe(form) {
        // The form already holds the audio; the session's own user and language are added, not
        // those of a later render.
        form.append('user_id', String(userId));
        form.append('locale', locale);
        const answer = await ApiService.transcribePromptAudio(form);
        // A missing transcript becomes an empty text, which the session turns into its "empty"
        // failure.
        return String(answerField(answer, 'transcript') ?? '');
      },
      onStatus: setStatus,
      onElapsed: setElapsed,
      onTranscript: hear,
      onError: fail,
    });
    current.current = session;
    return () => {
      // Cancelled silently, because the two resets below already put the displayed state back.
      void session.cancel(false);
      setStatus('idle');
      setElapsed(0);
    };
  }, [userId, locale]);

  return {
    status,
    elapsed,
    isSupported: audioCaptureSupported(),
    isBusy: status !== 'idle' && status !== 'error',
    // Until the effect has run there is no session, and the call does nothing.
    start: () => void current.current?.start(),
    stop: () => void current.current?.stop(),
    cancel: () => void current.current?.cancel(),
  };
}
