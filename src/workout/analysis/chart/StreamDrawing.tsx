/*
 * Paints paths that are already worked out; no reckoning of the lines happens here and no state is
 * kept. What stands first lies lowest: the plan, then the area below the heights, then the faded
 * power as recorded, and the lines on top. An empty string means there is nothing of that kind,
 * and no element is made for it. The times of the first and last seen samples stand under the two
 * ends of the plot.
 */
import { Path } from 'react-native-svg';
import { InPlot } from '#/charts/render/kit/ChartFrame';
import { useSeenColor } from '#/charts/render/palette';
import { ChartSvgText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { SecToHMS } from '#/workout-model/clock';
import type { Stream } from '#/workout-model/streams/points';
import type { StreamDrawing as Drawn } from './drawing';
import type { StreamPlot } from './linePaths';
import { SERIES } from './series';

interface StreamDrawingProps {
  drawn: Drawn;
  plot: StreamPlot;
  points: Stream;
}

/**
 * Taken by place and not by key, so the faded trace depends on which entry stands first in SERIES.
 */
const powerColor = SERIES[0]?.color;

/** The lines of a workout over what was planned. */
export function StreamDrawing({ drawn, plot, points }: StreamDrawingProps) {
  const { accentSoft, accentBorder, textSubtle } = useXeltoTheme();
  const lineColor = useSeenColor();
  const { lines, profile, trace, plan, seen } = drawn;
  const label = { y: plot.bottom + 12, fontSize: 9, fill: textSubtle };
  // An index without a sample, as in an empty stream, reads as time 0.
  const timeOf = (at: number) => SecToHMS(points[at]?.timeSeconds ?? 0);
  return (
    <>
      <InPlot plot={plot}>
        {plan !== '' && <Path d={plan} fill={accentSoft} stroke={accentBorder} strokeWidth={0.8} />}
        {profile !== '' && <Path d={profile} fill="rgba(146, 146, 146, 0.14)" />}
        {trace !== '' && (
          <Path d={trace} fill="none" stroke={powerColor} strokeWidth={1} strokeOpacity={0.35} />
        )}
        {lines.map(({ key, color, path }) => (
          <Path key={key} d={path} fill="none" stroke={lineColor(color)} strokeWidth={1.8} />
        ))}
      </InPlot>
      <ChartSvgText {...label} x={plot.left}>
        {timeOf(seen.first)}
      </ChartSvgText>
      <ChartSvgText {...label} x={plot.right} textAnchor="end">
        {timeOf(seen.last)}
      </ChartSvgText>
    </>
  );
}
