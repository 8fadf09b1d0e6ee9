import {
  type AudioPlayer,
  createAudioPlayer,
  setAudioModeAsync,
  setIsAudioActiveAsync,
} from 'expo-audio';
import { platformName } from './device';

/** Whoever records now: the phone's sound has one setting for all of the app. */
let speaker: object | null = null;
let readyForCues = false;

/**
 * Lets cues sound beside the user's music and behind a locked screen. False while somebody speaks:
 * they would be heard in the recording.
 */
export async function allowCues(): Promise<boolean> {
  if (speaker) return false;
  if (readyForCues) return true;
  readyForCues = true;
  try {
    // In this order: an iPhone stops the music for whatever becomes active and doesn't mix with it.
    await setAudioModeAsync({
      playsInSilentMode: true,
      interruptionMode: 'mixWithOthers',
      shouldPlayInBackground: true,
    });
    // Where that fails the players may still try: each of them asks again.
    await setIsAudioActiveAsync(true).catch(() => undefined);
  } catch (failure) {
    readyForCues = false;
    throw failure;
  }
  return !speaker;
}

/** Silences other apps for a recording; they go on when the answer is called. */
export async function silenceOthers(): Promise<() => Promise<void>> {
  const own = {};
  speaker = own;
  readyForCues = false;
  let silence: AudioPlayer | undefined;
  const giveBack = async () => {
    silence?.release();
    if (speaker !== own) return;
    speaker = null;
    await setIsAudioActiveAsync(false).catch(() => undefined);
  };
  try {
    await setAudioModeAsync({
      allowsRecording: true,
      playsInSilentMode: true,
      interruptionMode: 'doNotMix',
    });
    await setIsAudioActiveAsync(true);
    if (platformName === 'android') {
      // Here other apps make way for players alone. One without a sound will do.
      silence = createAudioPlayer(null, { keepAudioSessionActive: true });
      silence.play();
    }
  } catch (failure) {
    await giveBack();
    throw failure;
  }
  return giveBack;
}
