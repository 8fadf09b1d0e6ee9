import { type AudioPlayer, createAudioPlayer } from 'expo-audio';
import { allowCues } from './soundSession';

const players = new Map<string, AudioPlayer>();

/** Plays a short sound from its beginning, unless somebody is speaking to the phone. */
export async function playSound(uri: string): Promise<void> {
  if (!(await allowCues())) return;
  const known = players.get(uri);
  const player = known ?? createAudioPlayer({ uri });
  players.set(uri, player);
  await known?.seekTo(0);
  player.play();
}
