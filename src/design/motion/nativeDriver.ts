import { Platform } from 'react-native';

/** Phones animate beside the script; browsers have no such driver and would complain. */
export const useNativeDriver = Platform.OS !== 'web';
