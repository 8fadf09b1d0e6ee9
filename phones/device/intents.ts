import type { Modules } from './nativeObjects.ts';
import type { Questions } from './questions.ts';
import type { Air } from './radio.ts';

const SWITCH_BLUETOOTH_ON = 'android.bluetooth.adapter.action.REQUEST_ENABLE';
const [DONE, CANCELLED] = [-1, 0];

/** Pages and questions of other Android apps, such as the settings. Each settles as the user comes back. */
export const intentLauncher = (questions: Questions, air: Air): Modules => ({
  ExpoIntentLauncher: {
    startActivity(action: string) {
      const back = () => ({ resultCode: CANCELLED });
      if (action !== SWITCH_BLUETOOTH_ON) return questions.ask(action, { back });
      const yes = () => {
        air.switch(true);
        return { resultCode: DONE };
      };
      return questions.ask('switch Bluetooth on', { yes, no: back });
    },
  },
});
