/*
 * Draws one metric as SVG from a finished geometry: grid rows with their numbers, the filled area
 * and its line, the dots, and the dates below. The readings arrive placed and in order of time, so
 * little is worked out here beyond how to draw them. Area, line and dots share one thinned copy of
 * the readings, while the dates are looked up in the full list. Later elements lie over earlier
 * ones, which puts the dots on top of the line.
 */
import { Defs, Path } from 'react-native-svg';
import { DrawingGradient, useDrawingId } from '#/design/kit/drawing';
import { ChartSvgText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { uiRoles } from '#/design/theme/uiRoles';
import { GridRows } from '../kit/ChartFrame';
import { axisDateFormat, chartTime } from '../kit/days';
import { dotRadius, dotsPath } from '../kit/marks';
import { areaUnder, straightPath, thinPoints } from '../kit/paths';
import type { MetricGeometry } from './geometry';
import { metricNumber } from './metricTexts';

interface MetricDrawingProps {
  geometry: MetricGeometry;
  color: string;
}

export function MetricDrawing({ geometry, color }: MetricDrawingProps) {
  const theme = useXeltoTheme();
  const id = useDrawingId();
  const { coords, ticks, labelIndices, right, bottom } = geometry;
  // For the shapes alone: `labelIndices` count in `coords`, and in this thinned list they would
  // point at other readings.
  const line = thinPoints(coords);
  // Worked out from the points that are drawn, so that thinning counts towards the room between
  // the dots.
  const radius = dotRadius(line, 3.5);
  // The format is chosen from all the dates together and then applied to one at a time, which
  // keeps the labels of an axis alike.
  const dateText = axisDateFormat(coords.map(({ date }) => chartTime(date)));
  return (
    <>
      <GridRows
        plot={geometry}
        color={uiRoles(theme).chartGrid}
        gap={10}
        size={12}
        rows={ticks.map(({ value, y }) => ({ y, label: metricNumber(value) }))}
      />
      {coords.length > 1 && (
        <>
          <Defs>
            <DrawingGradient
              id={id}
              stops={[
                { color, opacity: 0.22 },
                { color, opacity: 0.01 },
              ]}
            />
          </Defs>
          <Path d={areaUnder(straightPath, line, bottom)} fill={`url(#${id})`} />
          <Path
            d={straightPath(line)}
            fill="none"
            stroke={color}
            strokeWidth={2.5}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        </>
      )}
      <Path
        d={dotsPath(line, radius)}
        fill={color}
        stroke={theme.surfaceRaised}
        // Around dots that stand close it would cut the line into pieces.
        strokeWidth={dotRadius(line, 6) === 6 ? 2 : 0}
      />
      {labelIndices.map((at) => {
        // An index without a reading draws no label.
        const reading = coords[at];
        return (
          reading && (
            <ChartSvgText
              key={at}
              // A month with its year would reach beyond the drawing.
              x={Math.min(reading.x, right - 5)}
              y={bottom + 26}
              textAnchor="middle"
              fontSize={12}
              fill={theme.textMuted}
            >
              {dateText(chartTime(reading.date))}
            </ChartSvgText>
          )
        );
      })}
    </>
  );
}
