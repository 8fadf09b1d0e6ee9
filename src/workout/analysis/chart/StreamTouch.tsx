/*
 * Turns what fingers and keys do into a sample index, and that index into a cursor, dots, a
 * read-out and reports to the parent. ChartTouch passes its events to the selection gesture, which
 * calls `inspect` for the sample to read and keeps a pending range while one is being drawn.
 * Pinches go to the time window instead, and steps by key move the index directly. The index alone
 * decides the read-out, so a new one renders this component and leaves the drawn lines as they
 * are.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChartCursor } from '#/charts/render/kit/ChartCursor';
import type { useTimeWindow } from '#/charts/render/kit/useTimeWindow';
import { ChartTouch } from '#/charts/render/touch/ChartTouch';
import { HOLD_MS } from '#/charts/render/touch/useTouchReports';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { SecToHMS } from '#/workout-model/clock';
import type { SampledWorkout } from '../samples/sampledWorkout';
import type { StreamSelection } from '../selection';
import { normalizeY } from './axes';
import type { StreamColumns } from './columns';
import type { StreamDrawing } from './drawing';
import { HoldRing } from './HoldRing';
import type { StreamHoverData } from './hover';
import { type StreamPlot, xOfTime } from './linePaths';
import { streamReadout } from './readout';
import { SelectionBand } from './SelectionBand';
import { type PowerUnit, SERIES, type StreamVisibility, seriesLabel } from './series';
import { useStreamSelection } from './useStreamSelection';

interface StreamTouchProps {
  samples: SampledWorkout;
  columns: StreamColumns;
  drawn: StreamDrawing;
  plot: StreamPlot;
  window: ReturnType<typeof useTimeWindow>;
  visible: StreamVisibility;
  powerUnit: PowerUnit;
  weightKg?: number | null;
  selection: StreamSelection | null;
  onSelectionChange?: (range: StreamSelection) => void;
  onHoverIndex?: (index: number | null) => void;
  onHoverData?: (data: StreamHoverData | null) => void;
}

/** The height of the line that says what fingers can do. */
export const HINT_HEIGHT = 26;

/** By keys and screen readers the cursor goes through what is seen in so many steps. */
const STEPS = 100;

/**
 * What moves over the lines of a workout, and the finger that moves it. The sample under the finger is
 * kept here, so that the drawing stays as it is.
 */
export function StreamTouch(props: StreamTouchProps) {
  const { samples, columns, drawn, plot, window, visible, selection } = props;
  const { points } = samples;
  const { accent, accentText, accentBorder, textMuted } = useXeltoTheme();
  const [index, inspect] = useState<number | null>(null);
  // Set while a finger rests. It places the ring and gives the cursor the stronger accent colour.
  const [rest, setRest] = useState<{ x: number; y: number }>();
  const gesture = useStreamSelection({
    points,
    plot,
    selection,
    onChange: props.onSelectionChange,
    onInspect: inspect,
  });
  const { powerUnit, weightKg } = props;
  const read = (at: number) => streamReadout({ samples, index: at, visible, powerUnit, weightKg });
  const readout = index === null ? null : read(index);
  // The control always needs a value to speak, so without a cursor it tells of the last sample
  // that is seen.
  const told = readout ?? read(drawn.seen.last);

  const { onHoverIndex, onHoverData } = props;
  // At once, so that the marker on the map and the figures keep pace with the cursor.
  useLayoutEffect(() => onHoverIndex?.(index), [index, onHoverIndex]);
  // The read-out is made again in each render, so the object itself can't tell whether anything
  // changed. Its text can: the effect below runs only when a figure or the time differs, and a
  // parent that renders on each report starts no endless round.
  const readoutKey = JSON.stringify(readout);
  const tellReadout = useEffectEvent(() => onHoverData?.(readout));
  // biome-ignore lint/correctness/useExhaustiveDependencies: told of each new read-out
  useLayoutEffect(() => tellReadout(), [readoutKey]);
  // Runs only when the component goes away, so that no marker or figure stays behind. As an effect
  // event it calls the callbacks of the latest render, though the effect that uses it has no
  // dependencies.
  const leave = useEffectEvent(() => {
    onHoverIndex?.(null);
    onHoverData?.(null);
  });
  useEffect(() => () => leave(), []);

  // With samples 0 to 312 in sight the stride is round(3.12) = 3. Without a cursor the count
  // starts one stride before the first sample, so that a step forward lands on sample 0 and not on
  // 3. Fewer than 50 intervals would round to 0, hence at least 1.
  const step = (by: 1 | -1) => {
    const { first, last } = drawn.seen;
    const stride = Math.max(1, Math.round((last - first) / STEPS));
    inspect(clamp((index ?? first - stride) + by * stride, first, last));
  };
  // NaN fails both comparisons below, so no cursor is drawn without an index. After a zoom the
  // index can also lie outside the plot: then the cursor hides, but the read-out stays.
  const time = index === null ? Number.NaN : (columns.times[index] ?? Number.NaN);
  const inSight = time >= plot.seconds[0] && time <= plot.seconds[1];
  // Heights use the same axes as the lines, so the dots lie on them. A heart rate of 140 on an
  // axis from 55 to 195 stands at 85 / 140 = 0.61, about 121 above the bottom of a plot 200 high.
  // Index -1 finds nothing and gives no dots.
  const dots = SERIES.flatMap(({ key, color }) => {
    const value = columns.smooth[key][index ?? -1] ?? Number.NaN;
    if (!visible[key] || Number.isNaN(value)) return [];
    const height = normalizeY(value, drawn.axes[key]) * (plot.bottom - plot.top);
    return [{ y: plot.bottom - height, color }];
  });
  // A range that is being drawn hides the selected one until the gesture ends.
  const shown = gesture.pending ?? selection;
  const selecting = gesture.pending !== undefined;
  return (
    <>
      {shown && <SelectionBand points={points} plot={plot} selection={shown} />}
      {inSight && (
        <ChartCursor
          plot={plot}
          x={xOfTime(plot, time)}
          dots={dots}
          color={rest ? accent : accentText}
          dash="none"
        />
      )}
      <DataText
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.hint, { color: selecting ? accentText : textMuted }]}
      >
        {t(selecting ? 'native.n70fd78af0011' : 'native.n47d8cd7748da')}
      </DataText>
      {selecting && <View style={[styles.outline, { borderColor: accentBorder }]} />}
      {rest && <HoldRing {...rest} duration={HOLD_MS} color={accent} />}
      <ChartTouch
        label={SERIES.filter(({ key }) => visible[key])
          .map(({ key }) => seriesLabel(key, samples))
          .join(', ')}
        value={
          told
            ? [SecToHMS(told.timeSeconds), ...told.rows.map(({ value }) => value)].join(', ')
            : undefined
        }
        cursor={gesture.cursor}
        resetKey={points}
        onBegin={() => {
          window.hold();
          gesture.begin();
        }}
        onSelect={gesture.select}
        onRest={setRest}
        onHold={gesture.hold}
        onEnd={gesture.end}
        onPinch={window.pinch}
        onStep={step}
      />
    </>
  );
}

/**
 * The hint and the outline let touches through, as they lie over the area that fingers use.
 */
const styles = StyleSheet.create({
  hint: {
    position: 'absolute',
    left: 8,
    right: 8,
    bottom: 0,
    height: HINT_HEIGHT,
    lineHeight: HINT_HEIGHT,
    fontSize: 11,
    textAlign: 'center',
    pointerEvents: 'none',
  },
  outline: {
    ...StyleSheet.absoluteFill,
    borderWidth: 2,
    borderRadius: 6,
    pointerEvents: 'none',
  },
});
