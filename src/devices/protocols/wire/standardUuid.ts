/** The long form of the ids that Bluetooth itself has given out. */
export const standardUuid = (short: string): string => `0000${short}-0000-1000-8000-00805f9b34fb`;

/** The service in which devices tell their maker, model and versions. */
export const DEVICE_INFORMATION = standardUuid('180a');
