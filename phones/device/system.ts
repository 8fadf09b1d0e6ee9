export type System = 'android' | 'ios';

export const systems: readonly System[] = ['android', 'ios'];

/** Tells the script's side of React Native something. */
export type Tell = (event: string, about: unknown) => void;

export type Fail = (fault: string) => void;
