import { Vibration } from 'react-native';

/** iPhones vibrate for as long as they always do. */
export const vibrate = (ms: number): void => Vibration.vibrate(ms);
