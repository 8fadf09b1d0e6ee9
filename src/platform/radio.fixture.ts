import { bluetooth } from './bluetooth.web';
import { createCentral } from './bluetoothCentral';
import type { Radio } from './bluetoothRadio';

/** Surrounds the app with the devices of this radio. */
export const plugRadio = (radio: Radio): void => {
  Object.assign(bluetooth(), createCentral(radio));
};
