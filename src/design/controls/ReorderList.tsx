import { memo, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type AccessibilityActionEvent, Animated, Platform, StyleSheet, View } from 'react-native';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { tick } from '#/platform/haptics';
import type { PressTargetProps } from '../motion/PressTarget';
import { useReducedMotion } from '../motion/reducedMotion';
import { announce } from '../text/announce';
import { useXeltoTheme } from '../theme/provider';
import { moveItem } from './reorder';
import { useReorder } from './useReorder';

export interface ReorderRow {
  index: number;
  /** In the user's hand. */
  lifted: boolean;
  /**
   * For the `PressTarget` by which the row is moved: lifted by a long press, a step at a time by the
   * arrow keys and the actions of screen readers.
   */
  handle: Partial<PressTargetProps>;
  /** For buttons that move it a step; none where there is no way. */
  moveUp?: () => void;
  moveDown?: () => void;
}

interface ReorderListProps<Item> {
  items: readonly Item[];
  keyOf: (item: Item) => string;
  /** What screen readers call it. */
  nameOf: (item: Item) => string;
  renderRow: (item: Item, row: ReorderRow) => ReactNode;
  /** The list keeps no order of its own: it follows the items. */
  onReorder: (items: Item[]) => void;
  /** True from the moment a row is lifted until it lies in its place. */
  onDragChange?: (dragging: boolean) => void;
  disabled?: boolean;
  /** Between two rows. */
  gap?: number;
}

/**
 * A column whose rows the user puts into another order. In a `FormScrollView` or a `Page` it scrolls
 * along when a row is carried to an edge. Lists may stand in the rows of another one.
 */
export function ReorderList<Item>({
  items,
  keyOf,
  nameOf,
  renderRow,
  onReorder,
  onDragChange,
  disabled = false,
  gap = 0,
}: ReorderListProps<Item>) {
  const theme = useXeltoTheme();
  const [frames] = useState(() => new Map<string, RowState>());
  const [carried, setCarried] = useState<{ id: string; height: number }>();
  const lifted = carried?.id;

  const put = (from: number, to: number) => {
    const item = items[from];
    if (item === undefined || disabled) return;
    onReorder(moveItem(items, from, to));
    const position = formatMeasure(to + 1);
    announce(t('charts.library.dropped', { title: nameOf(item), position }));
  };
  const { hands, place, panHandlers } = useReorder({
    rows() {
      let top = 0;
      return items.flatMap((item) => {
        const frame = frames.get(keyOf(item));
        if (!frame) return [];
        const box = { top, height: frame.height };
        top += frame.height + gap;
        return { box, shift: frame.shift };
      });
    },
    onLift(at) {
      const item = at === undefined ? undefined : items[at];
      onDragChange?.(item !== undefined);
      if (item === undefined) {
        setCarried(undefined);
        return;
      }
      const id = keyOf(item);
      setCarried({ id, height: frames.get(id)?.height ?? 0 });
      tick();
      announce(t('charts.library.pickedUp', { title: nameOf(item) }));
    },
    onDrop: put,
  });

  const latest = useRef({ put, lifted });
  useEffect(() => {
    latest.current = { put, lifted };
  });
  const [moves] = useState<RowMoves>(() => ({
    step(from, to) {
      if (latest.current.lifted === undefined) latest.current.put(from, to);
    },
    lift: hands.lift,
    // The list takes the finger over when it moves; one that lets go at once never gets there.
    letGo: () => void setTimeout(() => hands.hasMoved() || hands.drop()),
  }));

  return (
    <View {...panHandlers} style={{ gap }}>
      {carried && (
        <Animated.View
          style={[
            styles.gap,
            { height: carried.height, transform: [{ translateY: place }] },
            { borderColor: theme.accentBorder, backgroundColor: theme.accentSoft },
          ]}
        />
      )}
      {items.map((item, index) => (
        <Frame
          key={keyOf(item)}
          id={keyOf(item)}
          frames={frames}
          moving={lifted !== undefined}
          lifted={lifted === keyOf(item)}
          item={item}
          index={index}
          title={nameOf(item)}
          last={index === items.length - 1}
          disabled={disabled}
          moves={moves}
          renderRow={renderRow as ListRowProps['renderRow']}
        />
      ))}
    </View>
  );
}

/** The same ones for as long as the list stands. */
interface RowMoves {
  step: (from: number, to: number) => void;
  lift: (at: number) => void;
  letGo: () => void;
}

interface ListRowProps {
  item: unknown;
  index: number;
  title: string;
  lifted: boolean;
  last: boolean;
  disabled: boolean;
  moves: RowMoves;
  renderRow: (item: unknown, row: ReorderRow) => ReactNode;
}

/** Of a long list only the rows are drawn anew that changed or moved. */
const ListRow = memo(
  ({ item, index, title, lifted, last, disabled, moves, renderRow }: ListRowProps) => {
    const still = disabled || lifted;
    const moveUp = still || index === 0 ? undefined : () => moves.step(index, index - 1);
    const moveDown = still || last ? undefined : () => moves.step(index, index + 1);
    return renderRow(item, {
      index,
      lifted,
      moveUp,
      moveDown,
      handle: {
        disabled,
        delayLongPress: 300,
        onLongPress: () => moves.lift(index),
        onPressOut: moves.letGo,
        accessibilityActions: [
          { name: 'increment', label: t('charts.library.moveDown', { title }) },
          { name: 'decrement', label: t('charts.library.moveUp', { title }) },
        ],
        onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) =>
          (nativeEvent.actionName === 'increment' ? moveDown : moveUp)?.(),
        ...(Platform.OS === 'web' && {
          onKeyDown(event) {
            const move = { ArrowDown: moveDown, ArrowUp: moveUp }[event.nativeEvent.key];
            if (!move) return;
            event.preventDefault();
            move();
          },
        }),
      },
    });
  },
);

interface RowState {
  height: number;
  shift: Animated.Value;
}

interface FrameProps extends ListRowProps {
  id: string;
  frames: Map<string, RowState>;
  moving: boolean;
}

/** Knows how high its row is, and moves it while one is carried. */
const Frame = memo(({ id, frames, moving, ...row }: FrameProps) => {
  const reduced = useReducedMotion();
  const [frame] = useState<RowState>(() => ({ height: 0, shift: new Animated.Value(0) }));
  useLayoutEffect(() => {
    frames.set(id, frame);
    return () => void frames.delete(id);
  }, [id, frame, frames]);
  useLayoutEffect(() => {
    if (!moving) frame.shift.setValue(0);
  }, [moving, frame]);
  const grown = row.lifted && !reduced ? [{ scale: 1.015 }] : [];
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => {
        frame.height = nativeEvent.layout.height;
      }}
      // In its new place a row needs no shift any more, and both come at once.
      style={[
        moving && { transform: [{ translateY: frame.shift }, ...grown] },
        row.lifted && styles.lifted,
      ]}
    >
      <ListRow {...row} />
    </Animated.View>
  );
});

const styles = StyleSheet.create({
  lifted: { zIndex: 1, elevation: 10 },
  /** Where the lifted row will come to lie. */
  gap: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: 12,
    pointerEvents: 'none',
  },
});
