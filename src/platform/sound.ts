import { type AudioPlayer, createAudioPlayer } from 'expo-audio';
import { allowCues } from './soundSession';

const players = new Map<string, AudioPlayer>();

/** Plays a short sound from its beginning, unless somebody is speaking to the phone. */
export async function playSound(uri: string): Promise<void> {
  if (!(await allowCues())) return;
  const player = players.get(uri) ?? createAudioPlayer({ uri });
  players.set(uri, player);
  // An iPhone ends an app that winds back what it hasn't loaded.
  if (player.currentTime > 0) await player.seekTo(0);
  player.play();
}
