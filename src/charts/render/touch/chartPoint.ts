import { Platform, type ViewStyle } from 'react-native';

interface Place {
  pageX?: number;
  pageY?: number;
  clientX?: number;
  clientY?: number;
  locationX?: number;
  locationY?: number;
  target?: unknown;
}

/** What is read of the touch, pointer and responder events of phones and browsers. */
export interface ChartEvent extends Place {
  nativeEvent?: Place & { touches?: ArrayLike<Place>; changedTouches?: ArrayLike<Place> };
  currentTarget?: unknown;
}

interface Box {
  left: number;
  width: number;
}

/** From the screen to the chart, which may be drawn larger or smaller than it is. */
export const chartPointerX = (clientX: number, { left, width }: Box, chartWidth = width): number =>
  (clientX - left) * (chartWidth > 0 && width > 0 ? chartWidth / width : 1);

const isNumber = (value: unknown): value is number => Number.isFinite(value);

/** Views of phones have the function too, but know only where they stood before they were turned. */
const boxOf = (element: unknown): DOMRect | undefined =>
  Platform.OS === 'web'
    ? (element as Element | null | undefined)?.getBoundingClientRect?.()
    : undefined;

interface ChartPointOptions {
  /** Where the chart stands on the page; phones measure it. */
  layout?: { x: number; width: number };
  /** Of the space that the chart is drawn in, when that isn't the one on the screen. */
  chartWidth?: number;
  /** The chart's own view: events on it know their place in it. */
  view?: unknown;
  turned?: boolean;
}

/** Where in the chart something happened. */
export function chartLocalPoint(
  event: ChartEvent,
  { layout, chartWidth, view, turned = false }: ChartPointOptions = {},
): { locationX: number; locationY: number } {
  const native = event.nativeEvent ?? (event as NonNullable<ChartEvent['nativeEvent']>);
  const { locationX = Number.NaN, locationY = Number.NaN } = native;
  if (view != null && native.target === view && isNumber(locationX)) {
    return { locationX, locationY };
  }
  const touch = native.touches?.[0] ?? native.changedTouches?.[0];
  const pageX = native.pageX ?? touch?.pageX;
  const pageY = native.pageY ?? touch?.pageY;
  const box = boxOf(event.currentTarget);
  if (!box) {
    const measured = layout && layout.width > 0 && isNumber(pageX);
    const place = measured && { left: layout.x, width: layout.width };
    return { locationX: place ? chartPointerX(pageX, place, chartWidth) : locationX, locationY };
  }
  const { scrollX = 0, scrollY = 0 } = globalThis;
  const clientX = event.clientX ?? native.clientX ?? Number(pageX) - scrollX;
  const clientY = event.clientY ?? native.clientY ?? Number(pageY) - scrollY;
  if (!isNumber(clientX) || !isNumber(clientY)) return { locationX, locationY };
  return turned
    ? {
        locationX: chartPointerX(clientY, { left: box.top, width: box.height }, chartWidth),
        locationY: box.right - clientX,
      }
    : { locationX: chartPointerX(clientX, box, chartWidth), locationY: clientY - box.top };
}

/** Browsers scroll the page with upright drags and leave everything else to the chart. */
export const chartTouchStyle =
  Platform.OS === 'web'
    ? ({ touchAction: 'pan-y', userSelect: 'none', cursor: 'crosshair' } as object as ViewStyle)
    : undefined;
