import { useLayoutEffect, useRef, useState } from 'react';
import { PanResponder, Platform, type ViewStyle } from 'react-native';
import { useHeldPage } from '../surfaces/FormScrollView';

interface Drag {
  axis: 'x' | 'y';
  /** How far the finger goes before it drags; until then it may still press. */
  slack: number;
  /** How many times as far it goes along the axis as across it, at least. */
  lead?: number;
  /** Asked before a drag begins. */
  mayStart?: () => boolean;
  /** Gets how far the finger went until then, which the later travel leaves out. */
  onStart?: (travel: number) => void;
  onMove: (travel: number) => void;
  /** The velocity is in points a millisecond. The system may take the finger away: "cancelled". */
  onEnd: (travel: number, velocity: number, cancelled: boolean) => void;
}

/** Browsers scroll with the same finger unless they are told not to. */
const touchAction = (axis: Drag['axis']): ViewStyle | undefined =>
  Platform.OS === 'web'
    ? ({ touchAction: axis === 'x' ? 'pan-y' : 'pan-x' } as ViewStyle)
    : undefined;

/**
 * Follows a finger that moves mainly along one axis, also when it began on a button. Presses and
 * the other axis stay with what lies there.
 */
export function useDrag(drag: Drag) {
  const hold = useHeldPage();
  const latest = useRef({ ...drag, hold });
  useLayoutEffect(() => {
    latest.current = { ...drag, hold };
  });
  const [{ handlers, wasDragged }] = useState(() => {
    let dragged = false;
    let before = 0;
    const end = (travel: number, velocity: number, cancelled: boolean) => {
      // Browsers report a click on the button where the mouse is let go, right after this.
      setTimeout(() => {
        dragged = false;
      });
      latest.current.hold(false);
      latest.current.onEnd(travel, velocity, cancelled);
    };
    const { panHandlers } = PanResponder.create({
      onMoveShouldSetPanResponderCapture(_, { dx, dy }) {
        const { axis, slack, lead = 1, mayStart } = latest.current;
        const [along, across] = axis === 'x' ? [dx, dy] : [dy, dx];
        before = along;
        const drags = Math.abs(along) > slack && Math.abs(along) > lead * Math.abs(across);
        return drags && (mayStart?.() ?? true);
      },
      onPanResponderGrant() {
        dragged = true;
        latest.current.hold(true);
        latest.current.onStart?.(before);
      },
      onPanResponderMove(_, { dx, dy }) {
        latest.current.onMove(latest.current.axis === 'x' ? dx : dy);
      },
      onPanResponderTerminationRequest: () => false,
      onPanResponderRelease(_, { dx, dy, vx, vy }) {
        if (latest.current.axis === 'x') end(dx, vx, false);
        else end(dy, vy, false);
      },
      onPanResponderTerminate: () => end(0, 0, true),
    });
    return { handlers: panHandlers, wasDragged: () => dragged };
  });
  return { handlers, wasDragged, style: touchAction(drag.axis) };
}
