import { requireOptionalNativeModule } from 'expo';
import {
  AudioModule,
  type AudioRecorder,
  getRecordingPermissionsAsync,
  RecordingPresets,
  requestRecordingPermissionsAsync,
} from 'expo-audio';
import { whileAsking } from './appState';
import { platformName } from './device';
import { files } from './files';
import type { LocalFile } from './localFile';
import { silenceOthers } from './soundSession';

export interface SpeechRecording {
  /** Ends it. Whoever gets the file removes it after its use. */
  stop(): Promise<LocalFile>;
}

/** Speech as it is uploaded. */
export const SPEECH_TYPE = 'audio/mp4';

/** An installed package can be older than the script that runs in it. */
export const audioCaptureSupported = (): boolean =>
  requireOptionalNativeModule('ExpoAudio') !== null;

export const isMicrophoneAllowed = async (): Promise<boolean> =>
  (await getRecordingPermissionsAsync()).granted;

/** Asks the user, unless he refused for good. */
export const askMicrophone = async (): Promise<boolean> =>
  (await whileAsking(requestRecordingPermissionsAsync)).granted;

const ownNames = /^assistant-(\d+)\.m4a$/;
const launched = Date.now();

/** An app that is killed leaves its recording behind: the next one removes it. */
async function removeLeftovers(folder: string): Promise<void> {
  for (const name of await files.list(folder)) {
    const begun = ownNames.exec(name)?.[1];
    if (begun && Number(begun) < launched) await files.remove(`${folder}/${name}`);
  }
}

async function startRecorder(fileName: string): Promise<AudioRecorder> {
  const { android, ios, ...preset } = RecordingPresets.HIGH_QUALITY;
  const encoding = platformName === 'android' ? android : ios;
  const recorder = new AudioModule.AudioRecorder({ ...preset, ...encoding, fileName });
  try {
    await recorder.prepareToRecordAsync();
    recorder.record();
    return recorder;
  } catch (failure) {
    recorder.release();
    throw failure;
  }
}

/** Records from the microphone, which has to be allowed. Other apps are silent meanwhile. */
export async function recordSpeech(): Promise<SpeechRecording> {
  const name = `assistant-${Date.now()}`;
  const letOthersSound = await silenceOthers();
  const recorder = await startRecorder(name).catch(async (failure) => {
    await letOthersSound();
    throw failure;
  });
  const path = recorder.uri ?? '';
  await removeLeftovers(path.slice(0, path.lastIndexOf('/'))).catch(() => undefined);
  return {
    async stop() {
      try {
        await recorder.stop();
        return { path, name: `${name}.m4a`, type: SPEECH_TYPE, size: await files.size(path) };
      } catch (failure) {
        await files.remove(path).catch(() => undefined);
        throw failure;
      } finally {
        recorder.release();
        await letOthersSound();
      }
    },
  };
}
