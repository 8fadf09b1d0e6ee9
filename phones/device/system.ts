export type System = 'android' | 'ios';

export const systems: readonly System[] = ['android', 'ios'];

/** What the user or a flight changes in the system. */
export interface Settings {
  /** A script reads it once, as it starts. */
  zone: string;
  /** How far the phone's date is from the true one. */
  dateOffMs: number;
}

/** Tells the script's side of React Native something. */
export type Tell = (event: string, about: unknown) => void;

export type Fail = (fault: string) => void;
