/*
 * Draws the grid, the unit, the curves and the labels of the time axis from a drawing worked out
 * beforehand. Scales and paths come ready in CurvesPlot, so nothing is measured here. A line's
 * look decides its dress: a plain stroke without one, a faint area for a reference, and a coloured
 * gradient for any other.
 */
import { Defs, G, Mask, Path, Rect } from 'react-native-svg';
import { GridRows } from '#/charts/render/kit/ChartFrame';
import { DrawingGradient, useDrawingId } from '#/design/kit/drawing';
import { ChartSvgText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { axisDuration } from './axisDuration';
import type { CurvesPlot } from './plot';

/** From short lengths to long ones. */
const SUBJECT = ['#29d4c6', '#7c3aed', '#df2063'];

interface CurveLinesProps {
  drawing: CurvesPlot;
  unit: string;
}

/** All that stands still while a finger moves over it. */
export function CurveLines({ drawing, unit }: CurveLinesProps) {
  const { textMuted } = useXeltoTheme();
  const { plot, yTicks, axisLabels, seriesLines, x, y } = drawing;
  // The unit is turned by 90 degrees about this very point, so it reads upwards and stays centred:
  // with a plot from 20 to 220 it sits at 120.
  const middle = (plot.top + plot.bottom) / 2;
  // Later elements are painted over earlier ones, so the curves lie above the grid, and the last
  // of seriesLines lies on top.
  return (
    <>
      <GridRows
        plot={plot}
        color="rgba(107,114,130,0.26)"
        dash="5 5"
        size={11}
        rows={yTicks.map((tick) => ({ y: y(tick), label: String(tick) }))}
      />
      <ChartSvgText
        x={10}
        y={middle}
        transform={`rotate(-90 10 ${middle})`}
        fontSize={10}
        fill={textMuted}
        textAnchor="middle"
      >
        {unit.toUpperCase()}
      </ChartSvgText>
      {seriesLines.map((line) => (
        <CurveLine key={line.id} line={line} plot={plot} />
      ))}
      {axisLabels.map(({ interval }) => (
        <ChartSvgText
          key={interval}
          x={x(interval)}
          y={plot.bottom + 16}
          fontSize={11}
          fill={textMuted}
          textAnchor="middle"
        >
          {axisDuration(interval)}
        </ChartSvgText>
      ))}
    </>
  );
}

interface CurveLineProps {
  line: CurvesPlot['seriesLines'][number];
  plot: CurvesPlot['plot'];
}

function CurveLine({ line: { look, color, linePath, areaPath }, plot }: CurveLineProps) {
  // Gradients and masks are found by id through url(#…). Each line needs its own, or one could be
  // painted with the colours of another.
  const id = useDrawingId();
  const { left, right, top, bottom } = plot;
  const round = { fill: 'none', strokeLinecap: 'round', strokeLinejoin: 'round' } as const;
  // Without a look there is no area, and no definitions are needed.
  if (!look) return <Path {...round} d={linePath} stroke={color} strokeWidth={2.5} />;
  if (look === 'reference') {
    // One colour from 22% at the top to 2% at the bottom, so the area stays behind the other
    // curve.
    const fade = [0.22, 0.02].map((opacity) => ({ color, opacity }));
    return (
      <>
        <Defs>
          <DrawingGradient id={id} top={top} bottom={bottom} stops={fade} />
        </Defs>
        <Path d={areaPath} fill={`url(#${id})`} />
        <Path {...round} d={linePath} stroke={color} strokeWidth={2} opacity={0.85} />
      </>
    );
  }
  // White in a mask lets through as much as its opacity: the area shows at 78% at the top, 32% in
  // between and 4% at the bottom.
  const white = [0.78, 0.32, 0.04].map((opacity) => ({ color: '#FFFFFF', opacity }));
  // The colours run along the lengths while the fading runs downwards. One linear gradient has a
  // single direction, so the second is laid on as a mask. The stroke stands outside the masked
  // group and keeps its full strength down to the bottom.
  return (
    <>
      <Defs>
        <DrawingGradient id={id} {...plot} stops={SUBJECT.map((stop) => ({ color: stop }))} />
        <DrawingGradient id={`${id}fade`} top={top} bottom={bottom} stops={white} />
        <Mask id={`${id}mask`}>
          <Rect
            x={left}
            y={top}
            width={right - left}
            height={bottom - top}
            fill={`url(#${id}fade)`}
          />
        </Mask>
      </Defs>
      <G mask={`url(#${id}mask)`}>
        <Path d={areaPath} fill={`url(#${id})`} />
      </G>
      <Path {...round} d={linePath} stroke={`url(#${id})`} strokeWidth={3} />
    </>
  );
}
