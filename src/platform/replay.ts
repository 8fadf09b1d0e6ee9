import type { RefAttributes } from 'react';
import type { View, ViewProps } from 'react-native';
import type { Configuration } from 'react-native-ux-cam';

export interface ReplayOptions {
  tagScreens: boolean;
  recogniseGestures: boolean;
  manySessions: boolean;
  logNetwork: boolean;
  hideTextFields: boolean;
}

type Recorder = typeof import('react-native-ux-cam');

let loading: Promise<Recorder> | undefined;
let started = false;
const masked = new Set<View>();

/** Calls run in their order; a build without the recorder's native part ignores them. */
function run(work: (recorder: Recorder) => void): void {
  loading ??= import('react-native-ux-cam');
  loading.then(work).catch(() => undefined);
}

/** Allows this phone's screen to be recorded. */
export const optIn = (): void => run(({ default: recorder }) => recorder.optIntoVideoRecording());

export function startReplay(key: string, options: ReplayOptions): void {
  if (!key) return;
  started = true;
  run(({ default: recorder, OcclusionType }) => {
    for (const view of masked) recorder.occludeSensitiveView(view);
    const settings: Configuration = {
      userAppKey: key,
      enableAutomaticScreenNameTagging: options.tagScreens,
      enableAdvancedGestureRecognition: options.recogniseGestures,
      enableMultiSessionRecord: options.manySessions,
      enableNetworkLogging: options.logNetwork,
      occlusions: options.hideTextFields ? [{ type: OcclusionType.OccludeAllTextFields }] : [],
    };
    recorder.startWithConfiguration(settings);
  });
}

function hide(view: View | null): (() => void) | undefined {
  if (!view) return undefined;
  masked.add(view);
  if (started) run(({ default: recorder }) => recorder.occludeSensitiveView(view));
  return () => void masked.delete(view);
}

/** Spread onto a view, keeps what it shows out of every recording of the screen. */
export const replayMask: ViewProps & RefAttributes<View> = {
  accessibilityLabel: 'ph-no-capture',
  importantForAccessibility: 'no',
  collapsable: false,
  ref: hide,
};
