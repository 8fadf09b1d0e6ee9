import { type AudioPlayer, createAudioPlayer, setAudioModeAsync } from 'expo-audio';

const players = new Map<string, AudioPlayer>();

/** Plays a short sound from its beginning, beside the user's music and behind a locked screen too. */
export async function playSound(uri: string): Promise<void> {
  let player = players.get(uri);
  if (!player) {
    await setAudioModeAsync({
      playsInSilentMode: true,
      interruptionMode: 'mixWithOthers',
      shouldPlayInBackground: true,
    });
    player = createAudioPlayer({ uri });
    players.set(uri, player);
  }
  player.pause();
  await player.seekTo(0);
  player.play();
}
