/** The services of an iGPSPORT computer; everywhere here they go by their place in this list. */
export const IGP_SERVICES = [
  '6e400001-b5a3-f393-e0a9-e50e24dcca9e',
  '6e400001-b5a3-f393-e0a9-e50e24dcca8e',
  '6e400001-b5a3-f393-e0a9-e50e24dcca7e',
  '6e400001-b5a3-f393-e0a9-e50e24dcca6e',
] as const;

export const CONTROL = 0;
/** Where an iGS520 sends and takes the headers of all frames. */
export const HEADERS = 1;
export const FILES = 2;
export const TRAINING = 3;

/** The characteristic that the phone writes to. */
export const igpTx = (service: string): string => service.replace('0001-', '0002-');
/** The one that the device answers through. */
export const igpRx = (service: string): string => service.replace('0001-', '0003-');
