/*
 * Draws the power profile as bars over dashed class bounds and turns touches into a choice of bar.
 * The bars are placed once per render, and the drawing, the cursor and the touch handling all read
 * those places. The choice itself belongs to the parent: a drag, tap or step only calls onSelect,
 * and the new bar comes back as selected. While nothing is selected, the best bar of the read
 * group supplies the spoken value and the point from which steps begin.
 */
import { Line } from 'react-native-svg';
import { useDrawingWidth } from '#/design/kit/drawing';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import type { PowerProfileBar, PowerProfileGroup } from '../data/powerProfile';
import { ChartCursor } from '../kit/ChartCursor';
import { ChartFrame } from '../kit/ChartFrame';
import { barsPath, Marks } from '../kit/marks';
import { nearestAt } from '../kit/nearest';
import { ChartTouch } from '../touch/ChartTouch';
import { bestBar, type PowerBarPlace, powerBarPlaces, scoreY } from './barPlaces';
import { POWER_PROFILE_CLASS_BANDS } from './classes';
import { effortName } from './PowerReading';

interface PowerBarsProps {
  groups: readonly PowerProfileGroup[];
  /** The one that is read. */
  group: PowerProfileGroup;
  height: number;
  selected?: PowerProfileBar;
  /** Also told when a finger that moves along the bars has reached one. */
  onSelect: (interval: string, index: number, dragged: boolean) => void;
}

export function PowerBars({ groups, group, height, selected, onSelect }: PowerBarsProps) {
  const [width, onLayout] = useDrawingWidth(260);
  const places = powerBarPlaces(groups, width);
  const shown = selected ?? bestBar(group.bars);
  // Bars are compared by identity, so selected must be the very object held in groups. Without a
  // match this is -1, and a step forward then lands on the first bar.
  const at = places.findIndex(({ bar }) => bar === shown);
  // The cursor needs a real selection; the best bar that merely stands in gets none.
  const marked = selected && places[at];

  // A drag reports many positions over one bar, so a bar that is already selected isn't told
  // again.
  const select = (place: PowerBarPlace | undefined, dragged = false) => {
    if (place && place.bar !== selected) onSelect(place.group.intervalKey, place.index, dragged);
  };
  // Bars may be as thin as a hair: the nearest one is meant.
  const selectAt = (x: number, dragged = false) =>
    select(places[nearestAt(places, x, (place) => place.x + place.width / 2)], dragged);
  return (
    <ChartFrame
      width={width}
      height={height}
      onLayout={onLayout}
      over={
        <>
          {marked && (
            <ChartCursor plot={{ top: 0, bottom: height }} x={marked.x + marked.width / 2} />
          )}
          <ChartTouch
            label={t('charts.powerProfile.ariaChart')}
            value={`${effortName(group.intervalKey, selected)}: ${formatMeasure(shown?.wkg, 2)} ${t('charts.powerProfile.valueUnit')}`}
            resetKey={groups}
            onSelect={({ x, by }) => by === 'drag' && selectAt(x, true)}
            onTap={(x) => selectAt(x)}
            onStep={(by) => select(places[clamp(at + by, 0, places.length - 1)])}
          />
        </>
      }
    >
      <PowerDrawing places={places} group={group} width={width} height={height} />
    </ChartFrame>
  );
}

interface PowerDrawingProps {
  places: readonly PowerBarPlace[];
  group: PowerProfileGroup;
  width: number;
  height: number;
}

/**
 * The lower end of the scale and then the upper end of each band: 0, 15, 27 and so on up to 100.
 * Neighbouring bands share a bound, so each line is drawn once.
 */
const BOUNDS = [0, ...POWER_PROFILE_CLASS_BANDS.map(({ max }) => max)];

function PowerDrawing({ places, group, width, height }: PowerDrawingProps) {
  const theme = useXeltoTheme();
  // Collects either the read group's bars or all the others into one path, since each path has a
  // single fill. The group is matched by identity. A score of 0 would put the top on the bottom
  // edge; in a height of 200 it is held at 199, so the bar still shows.
  const path = (ofGroup: boolean) =>
    barsPath(
      places
        .filter((place) => (place.group === group) === ofGroup)
        .map(({ bar, ...place }) => ({
          ...place,
          top: Math.min(height - 1, scoreY(bar.normalized, height)),
          bottom: height,
        })),
      [4, 0],
    );
  return (
    <>
      {BOUNDS.map((score) => (
        <Line
          key={score}
          x1={0}
          x2={width}
          y1={scoreY(score, height)}
          y2={scoreY(score, height)}
          stroke={theme.hairline}
          strokeDasharray="4 4"
        />
      ))}
      <Marks
        path={path(false)}
        fill={theme.name === 'dark' ? '#82917b' : '#7e8a80'}
        opacity={0.65}
      />
      <Marks path={path(true)} fill="#98d93f" />
    </>
  );
}
