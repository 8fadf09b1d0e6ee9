/*
 * Draws the backdrop of the form line: reference bands across the whole plot and, when asked, the
 * areas between the form and zero. The points arrive with x already placed, but y still a form
 * value, since its sign decides the area.
 */
import { Path, Rect } from 'react-native-svg';
import type { Plot } from '#/design/kit/drawing';
import { clamp } from '#/platform/clamp';
import { areaUnder, type PlotPoint, straightPath } from '../kit/paths';
import type { Scale } from '../kit/scales';
import { GREEN } from '../palette';
import { TSB_REFERENCE_BANDS } from '../reference/formBands';

interface FormBandsProps {
  plot: Plot;
  y: Scale;
  filled: boolean;
  /** Their `y` is the form itself. */
  children: readonly PlotPoint[];
}

/** What the form is read against, and where it is above and below zero. */
export function FormBands({ plot, y, filled, children: points }: FormBandsProps) {
  if (points.length === 0) return null;
  // A band that passes the edge is cut there, and one wholly outside gets no height.
  const place = (form: number) => clamp(y(form), plot.top, plot.bottom);
  // Values of the other sign become zero and lie flat on the zero line: 5 and -10 give 5 and 0
  // above, 0 and -10 below.
  const fill = (part: (form: number) => number) =>
    areaUnder(
      straightPath,
      points.map((point) => ({ x: point.x, y: y(part(point.y)) })),
      y(0),
    );
  return (
    <>
      {TSB_REFERENCE_BANDS.map(({ key, min, max, color }) => (
        <Rect
          key={key}
          x={plot.left}
          width={plot.right - plot.left}
          y={place(max)}
          height={place(min) - place(max)}
          fill={color}
          fillOpacity={0.09}
        />
      ))}
      {filled && (
        <>
          <Path d={fill((form) => Math.max(0, form))} fill={GREEN} fillOpacity={0.18} />
          <Path d={fill((form) => Math.min(0, form))} fill="#FF6B3D" fillOpacity={0.14} />
        </>
      )}
    </>
  );
}
