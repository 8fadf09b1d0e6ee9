import type { SpeechRecording } from './audioRecorder';
import { fileInMemory } from './browserFiles';

export type { SpeechRecording };

export const SPEECH_TYPE = 'audio/mp4';

/** Some browsers record in formats alone that the server doesn't take; others need a secure page. */
export const audioCaptureSupported = (): boolean =>
  Boolean(globalThis.navigator?.mediaDevices) &&
  globalThis.MediaRecorder?.isTypeSupported(SPEECH_TYPE);

/** The browser asks by itself when a recording begins. */
export const isMicrophoneAllowed = async (): Promise<boolean> => true;

export const askMicrophone = isMicrophoneAllowed;

export async function recordSpeech(): Promise<SpeechRecording> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
  const release = () => {
    for (const track of stream.getTracks()) track.stop();
  };
  try {
    const recorder = new MediaRecorder(stream, { mimeType: SPEECH_TYPE });
    const parts: Blob[] = [];
    recorder.ondataavailable = ({ data }) => parts.push(data);
    // The recorder also stops by itself, when the microphone is pulled out.
    const stopped = new Promise((resolve) => {
      recorder.onstop = resolve;
    });
    recorder.start();
    return {
      async stop() {
        if (recorder.state !== 'inactive') recorder.stop();
        await stopped;
        release();
        return fileInMemory(new Blob(parts, { type: SPEECH_TYPE }), 'assistant.m4a');
      },
    };
  } catch (failure) {
    release();
    throw failure;
  }
}
