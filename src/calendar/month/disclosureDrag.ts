const FAR = 24;
const SHORT = 8;
/** In points a millisecond. */
const FAST = 0.35;

/** Whether the month is open after a drag: a long or a quick one decides, any other changes nothing. */
export function calendarDisclosureTarget(
  expanded: boolean,
  dy: number,
  vy = 0,
  cancelled = false,
): boolean {
  const decides = Math.abs(dy) > FAR || (Math.abs(dy) > SHORT && Math.abs(vy) > FAST);
  return decides && !cancelled ? dy > 0 : expanded;
}
