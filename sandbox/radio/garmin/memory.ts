import type { RecordedRide } from '../rides.ts';

/** A workout from the phone, which may still be on its way. */
export interface SentWorkout {
  /** What the phone calls it, in hexadecimal. */
  id: string;
  number: number;
  file: Uint8Array;
  /** How many bytes have arrived. */
  held: number;
}

/** What a phone that was paired proves itself with. */
export interface PairingKey {
  secret: Uint8Array;
  /** Names the secret without telling it. */
  name: Uint8Array;
}

/** What the watch holds, and how it is today. Tests change it at any time. */
export interface WatchMemory {
  /** An empty file is a ride that was begun and thrown away. */
  rides: RecordedRide[];
  workouts: SentWorkout[];
  /** Those that broke off. They go on where they stopped, also days later. */
  begun: SentWorkout[];
  /** Emptied, it has forgotten them all. */
  phones: PairingKey[];
  /** Shown to the phone in another way while pairing, where the watch asks for one. */
  code: Uint8Array | null;
  model: string;
  product: number;
  unit: number;
  refusesConfiguration: boolean;
  refusesWorkouts: boolean;
  /** Sends the next piece of a file with a wrong byte. */
  damagesPiece: boolean;
}

export const emptyMemory = (
  about: Pick<WatchMemory, 'rides' | 'model' | 'product' | 'unit'>,
): WatchMemory => ({
  ...about,
  workouts: [],
  begun: [],
  phones: [],
  code: null,
  refusesConfiguration: false,
  refusesWorkouts: false,
  damagesPiece: false,
});
