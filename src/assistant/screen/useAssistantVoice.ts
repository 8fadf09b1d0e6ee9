import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';
import type { Id } from '#/backend/types';
import type { LocaleCode } from '#/locale/translate';
import { subscribeAppActive } from '#/platform/appState';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useVoiceSession } from '#/workout/planning/prompt/useVoiceSession';

interface AssistantVoiceOptions {
  userId: Id;
  locale: LocaleCode;
  disabled: boolean;
  onTranscript: (question: string) => void;
}

/** As long as a typed question may be. */
const LONGEST_QUESTION = 4000;

/** Lets a question be spoken. Nobody is recorded who has turned to something else. */
export function useAssistantVoice({
  userId,
  locale,
  disabled,
  onTranscript,
}: AssistantVoiceOptions) {
  const voice = useVoiceSession({
    userId,
    locale,
    onTranscript: (text) => onTranscript(text.slice(0, LONGEST_QUESTION)),
    onError: (failure) => void leaveEndedSession(failure, { overForms: true }),
  });
  const leaveScreen = useEffectEvent(voice.cancel);
  const leaveApp = useEffectEvent(() => {
    // The system's question for the microphone covers the app as well.
    if (voice.status === 'recording') voice.cancel();
  });
  const navigation = useContext(NavigationContext);
  useEffect(() => navigation?.addListener('blur', () => leaveScreen()), [navigation]);
  useEffect(() => subscribeAppActive((active) => !active && leaveApp()), []);
  return {
    ...voice,
    start() {
      if (!disabled && voice.isSupported) voice.start();
    },
  };
}

export type AssistantVoice = ReturnType<typeof useAssistantVoice>;
