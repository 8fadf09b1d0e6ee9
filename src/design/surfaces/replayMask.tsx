import { type ComponentProps, createContext, type RefCallback, useContext } from 'react';
import { View } from 'react-native';
import { replayMask } from '#/platform/replay';

/** Spread onto the view that draws an athlete's training or health data. */
export const sessionReplayMaskProps = replayMask as Omit<typeof replayMask, 'ref'> & {
  ref: RefCallback<unknown>;
};

/** Whether a mask around all of this hides it already. */
const Masked = createContext(false);

interface ReplayMaskProps extends ComponentProps<typeof View> {
  /** For what opens in a window of its own: the mask of the screen below doesn't reach there. */
  ofWindow?: boolean;
}

/**
 * Keeps what it shows out of every recording of the screen. Screens, sheets and dialogs stand in one;
 * a screen that may be recorded has its own around all that it tells of a person.
 *
 * Inside a control without an `accessibilityLabel` screen readers would say the mask's.
 */
export function ReplayMask({ ofWindow = false, ...props }: ReplayMaskProps) {
  if (useContext(Masked) && !ofWindow) return <View {...props} />;
  return (
    <Masked value={true}>
      <View {...props} {...sessionReplayMaskProps} />
    </Masked>
  );
}
