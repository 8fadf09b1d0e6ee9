import { useContext, useEffect, useRef, useState } from 'react';
import { Animated, PanResponder, type ScrollViewInstance } from 'react-native';
import { clamp } from '#/platform/clamp';
import { isMotionReduced } from '../motion/reducedMotion';
import { FormScrollContext } from '../surfaces/FormScrollView';
import { edgeSpeed, holdInside, placeOf, type RowBox, shifts } from './reorder';

/** How long rows take to make room, and the lifted one to land. */
const MOVE_MS = 160;

/** A row on the screen: where it stands, and how far it is moved from there. */
interface CarriedRow {
  box: RowBox;
  shift: Animated.Value;
}

interface Carrying {
  from: number;
  to: number;
  frames: CarriedRow[];
  /** By the finger, and by the page that scrolled under it. */
  carried: number;
  scrolled: number;
  finger: number | undefined;
}

/** The page around the list, as it stood when the row was lifted. */
interface ScrolledPage {
  view: ScrollViewInstance;
  box: RowBox;
  offset: number;
  end: number;
}

function glide(value: Animated.Value, toValue: number, done?: () => void): void {
  const duration = isMotionReduced() ? 0 : MOVE_MS;
  // By the script, so that the rows stand in their new places in one step with the new order.
  Animated.timing(value, { toValue, duration, useNativeDriver: false }).start(done);
}

function measurePage(
  view: ScrollViewInstance | null | undefined,
  tell: (page: ScrolledPage) => void,
) {
  const content = view?.getInnerViewRef();
  view?.getNativeScrollRef()?.measureInWindow((_x, top, _width, height) =>
    content?.measureInWindow((_left, contentTop, _contentWidth, whole) => {
      const end = Math.max(0, whole - height);
      tell({ view, box: { top, height }, offset: top - contentTop, end });
    }),
  );
}

interface ReorderOptions {
  /** In their order. */
  rows: () => CarriedRow[];
  onLift: (at: number | undefined) => void;
  onDrop: (from: number, to: number) => void;
}

/** Carries one row through the list and tells where it was dropped. */
export function useReorder(options: ReorderOptions) {
  const form = useContext(FormScrollContext);
  const latest = useRef(options);
  useEffect(() => {
    latest.current = options;
  });

  const [place] = useState(() => new Animated.Value(0));
  const [hands] = useState(() => {
    let carrying: Carrying | undefined;
    let page: ScrolledPage | undefined;
    let frame = 0;

    function follow(): void {
      if (!carrying) return;
      const { frames, from, carried, scrolled } = carrying;
      const rows = frames.map(({ box }) => box);
      const way = holdInside(rows, from, carried + scrolled);
      frames[from]?.shift.setValue(way);
      const to = placeOf(rows, from, way);
      if (to === carrying.to) return;
      carrying.to = to;
      shifts(rows, from, to).forEach((shift, at) => {
        const row = frames[at];
        if (row && at === from) place.setValue(row.box.top + shift);
        else if (row) glide(row.shift, shift);
      });
    }

    /** Near an edge the page goes on scrolling though the finger rests. */
    function scrollAlong(before: number): void {
      frame = requestAnimationFrame((now) => {
        if (page && carrying?.finger !== undefined) {
          const way = (edgeSpeed(carrying.finger, page.box) * Math.min(50, now - before)) / 1000;
          const offset = clamp(page.offset + way, 0, page.end);
          const { frames, from, carried, scrolled } = carrying;
          const rows = frames.map(({ box }) => box);
          const beyond = carried + scrolled - holdInside(rows, from, carried + scrolled);
          // No further than the row can follow.
          if (offset !== page.offset && beyond * way <= 0) {
            carrying.scrolled += offset - page.offset;
            page.offset = offset;
            page.view.scrollTo({ y: offset, animated: false });
            follow();
          }
        }
        scrollAlong(now);
      });
    }

    function stop(): void {
      cancelAnimationFrame(frame);
      carrying = undefined;
      page = undefined;
      form?.hold(false);
    }

    return {
      lift(from: number): void {
        if (carrying) return;
        const frames = latest.current.rows();
        carrying = { from, to: from, frames, carried: 0, scrolled: 0, finger: undefined };
        place.setValue(frames[from]?.box.top ?? 0);
        form?.hold(true);
        measurePage(form?.view.current, (measured) => {
          page = carrying && measured;
        });
        scrollAlong(performance.now());
        latest.current.onLift(from);
      },
      /** The finger that lifted the row has moved. */
      isCarrying: () => carrying !== undefined,
      hasMoved: () => carrying?.finger !== undefined,
      carry(carried: number, finger: number): void {
        if (!carrying) return;
        Object.assign(carrying, { carried, finger });
        follow();
      },
      drop(): void {
        if (!carrying) return;
        const { frames, from, to } = carrying;
        const rows = frames.map(({ box }) => box);
        stop();
        const row = frames[from];
        const land = () => {
          latest.current.onLift(undefined);
          if (to !== from) latest.current.onDrop(from, to);
        };
        if (row) glide(row.shift, shifts(rows, from, to)[from] ?? 0, land);
      },
      stop,
    };
  });
  useEffect(() => hands.stop, [hands]);

  const [responder] = useState(() =>
    PanResponder.create({
      onMoveShouldSetPanResponderCapture: hands.isCarrying,
      onPanResponderTerminationRequest: () => false,
      onPanResponderGrant: (_event, { y0 }) => hands.carry(0, y0),
      onPanResponderMove: (_event, { dy, moveY }) => hands.carry(dy, moveY),
      onPanResponderRelease: hands.drop,
      onPanResponderTerminate: hands.drop,
    }),
  );
  return { hands, place, panHandlers: responder.panHandlers };
}
