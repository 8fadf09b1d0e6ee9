import { optIn, startReplay } from '#/platform/replay';

let started = false;

/** Records how the app is used, once per process; a build without a key records nothing. */
export function initUXCam(): void {
  const key = process.env.EXPO_PUBLIC_UXCAM_KEY;
  if (started || !key) return;
  started = true;
  optIn();
  startReplay(key, {
    tagScreens: true,
    recogniseGestures: true,
    manySessions: true,
    logNetwork: false,
    hideTextFields: true,
  });
}
