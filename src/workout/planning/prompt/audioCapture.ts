import { discardFiles } from '#/backend/files/ownFiles';
import {
  askMicrophone,
  isMicrophoneAllowed,
  recordSpeech,
  SPEECH_TYPE,
  type SpeechRecording,
} from '#/platform/audioRecorder';
import { appendFile } from '#/platform/formPart';
import type { LocalFile } from '#/platform/localFile';

/** One recording of speech. What fails has "permission", "recording" or "short" as its message. */
export interface AudioCapture {
  /** Asks for the microphone where that is needed. */
  start(): Promise<void>;
  /** Ends the recording and gives the form that uploads it. */
  stop(): Promise<FormData>;
  /** Ends whatever still goes on and removes the file, at any time. */
  dispose(): Promise<void>;
}

/** The file of a press too short for a word. */
const SHORTEST_BYTES = 512;

export function createAudioCapture(): AudioCapture {
  let starting: Promise<void> | undefined;
  let recording: SpeechRecording | undefined;
  let recorded: Promise<LocalFile> | undefined;
  let disposed = false;

  async function begin(): Promise<void> {
    const allowed = (await isMicrophoneAllowed()) || (await askMicrophone());
    if (!allowed) throw new Error('permission');
    if (!disposed) recording = await recordSpeech();
  }

  function end(): Promise<LocalFile> | undefined {
    recorded = recording?.stop() ?? recorded;
    recording = undefined;
    return recorded;
  }

  return {
    start() {
      starting = begin();
      return starting;
    },
    async stop() {
      const file = recording && (await end());
      if (!file) throw new Error('recording');
      if (file.size < SHORTEST_BYTES) throw new Error('short');
      const form = new FormData();
      appendFile(form, 'audio', { ...file, name: 'assistant.m4a', type: SPEECH_TYPE });
      return form;
    },
    async dispose() {
      disposed = true;
      await starting?.catch(() => undefined);
      const file = await end()?.catch(() => undefined);
      if (file) await discardFiles([file]);
    },
  };
}
