import type { ComponentProps, RefCallback } from 'react';
import { View } from 'react-native';
import { replayMask } from '#/platform/replay';

/** Spread onto the view that draws an athlete's training or health data. */
export const sessionReplayMaskProps = replayMask as Omit<typeof replayMask, 'ref'> & {
  ref: RefCallback<unknown>;
};

/** Keeps what it shows out of every recording of the screen. */
export function ReplayMask(props: ComponentProps<typeof View>) {
  return <View {...props} {...sessionReplayMaskProps} />;
}
