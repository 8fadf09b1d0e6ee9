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

/** The package names a view to its native part after 10 ms, which looks for it after another 100. */
const NAMED_MS = 20;
const FOUND_MS = 250;

let uncovering: ReturnType<typeof setTimeout> | undefined;

/** Until the recorder has found these views, it gets no picture of the screen at all. */
function mask({ default: recorder }: Recorder, views: Iterable<View>): void {
  clearTimeout(uncovering);
  recorder.occludeSensitiveScreen(true, false);
  for (const view of views) recorder.occludeSensitiveView(view);
  // Two waits: on a busy phone a single one could be over before the views were even named.
  uncovering = setTimeout(() => {
    uncovering = setTimeout(() => recorder.occludeSensitiveScreen(false, false), FOUND_MS);
  }, NAMED_MS);
}

export function startReplay(key: string, options: ReplayOptions): void {
  if (!key) return;
  started = true;
  run((recorder) => {
    mask(recorder, masked);
    const settings: Configuration = {
      userAppKey: key,
      enableAutomaticScreenNameTagging: options.tagScreens,
      enableAdvancedGestureRecognition: options.recogniseGestures,
      enableMultiSessionRecord: options.manySessions,
      enableNetworkLogging: options.logNetwork,
      occlusions: options.hideTextFields
        ? [{ type: recorder.OcclusionType.OccludeAllTextFields }]
        : [],
    };
    recorder.default.startWithConfiguration(settings);
  });
}

function hide(view: View | null): (() => void) | undefined {
  if (!view) return undefined;
  masked.add(view);
  if (started) run((recorder) => mask(recorder, [view]));
  return () => void masked.delete(view);
}

/** Spread onto a view, keeps what it shows out of every recording of the screen. */
export const replayMask: ViewProps & RefAttributes<View> = {
  accessibilityLabel: 'ph-no-capture',
  importantForAccessibility: 'no',
  collapsable: false,
  ref: hide,
};
