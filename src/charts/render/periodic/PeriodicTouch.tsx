/*
 * Turns touches, mouse movement and keys into a selected time, a moved or enlarged window, and
 * reports of the days that were opened. A place is changed into a time by the same scale as the
 * drawing's, then into the nearest sample. The selection is stored as a time rather than an index,
 * so it still means the same day when the samples change. The cursor and the readout are drawn
 * from it, and the spoken value falls back to the last sample.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Plot } from '#/design/kit/drawing';
import type { Range } from '#/design/kit/plot';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { useCardChoice } from '../card/cardChoices';
import { ChartCursor, ChartReadout } from '../kit/ChartCursor';
import { chartDay, singleDateFormat } from '../kit/days';
import { nearestAt } from '../kit/nearest';
import { firstFrom } from '../kit/paths';
import { linearScale } from '../kit/scales';
import type { useTimeWindow } from '../kit/useTimeWindow';
import type { PeriodicSeries } from '../load/points';
import { ChartTouch } from '../touch/ChartTouch';
import { type Sample, shortNumber } from './axes';

interface PeriodicTouchProps {
  series: readonly PeriodicSeries[];
  /** The times that can be selected: those of the series that aren't hidden. */
  samples: readonly Sample[];
  plot: Plot;
  ends: Range;
  window: ReturnType<typeof useTimeWindow>;
  onDatePress?: (start: string, end: string) => void;
}

interface Selection {
  time: number;
  /** A mouse that passes over selects as well, but its click doesn't end that. */
  hovered: boolean;
}

/** Follows the finger over the chart. What is selected is its own, so that the drawing stays as it is. */
export function PeriodicTouch({
  series,
  samples,
  plot,
  ends,
  window,
  onDatePress,
}: PeriodicTouchProps) {
  const [selected, select] = useCardChoice<Selection | undefined>('period', undefined);
  // The selection as it was when the touch began. By the time of the tap `selected` may already be
  // the sample under the finger, so it can't tell a second tap from a first.
  const before = useRef<number>(undefined);
  const last = samples.at(-1);
  const seen: Range = [window.start, window.end];
  const x = linearScale(seen, ...ends);

  // Outside the plot nothing is found. In the margin between the plot and `ends` the place is
  // moved to the nearer end, so that the outer half of the first and last bar responds too.
  const sampleAt = (place: number) =>
    place < plot.left || place > plot.right
      ? undefined
      : samples[nearestAt(samples, x.invert(clamp(place, ...ends)), ({ time }) => time)];
  // With ten samples in sight and none selected, forward gives the first, index 0, and back gives
  // index 8.
  const step = (by: 1 | -1) => {
    const inSight = samples.filter(({ time }) => time >= seen[0] && time <= seen[1]);
    // Who hasn't chosen any hears the last one: back leads to the one before it, and on to the first.
    const start = by > 0 ? -1 : nearestAt(inSight, last?.time ?? 0, ({ time }) => time);
    // A selection that was panned out of sight continues from the sample in sight that is nearest
    // to it.
    const from = selected ? nearestAt(inSight, selected.time, ({ time }) => time) : start;
    // Stays on the outermost sample at either end; with none in sight there is no `next`, and the
    // selection is kept.
    const next = inSight[clamp(from + by, 0, inSight.length - 1)];
    if (next) select({ time: next.time, hovered: false });
  };
  // Finds nothing when the selected time belonged to a series that has since been hidden.
  const open = () => {
    const sample = samples.find(({ time }) => time === selected?.time);
    if (sample) onDatePress?.(sample.startDate, sample.endDate);
  };
  // The slider always has something to say once there are samples, while the readout waits for a
  // real selection.
  const read = selected ?? last;
  const values = read ? valuesAt(series, read.time) : [];
  const date = read && singleDateFormat(samples.map(({ time }) => time))(read.time);
  return (
    <>
      {selected && selected.time >= seen[0] && selected.time <= seen[1] && (
        <ChartCursor plot={plot} x={x(selected.time)} dash="4 3" />
      )}
      {selected && date && <Values date={date} values={values} />}
      <ChartTouch
        value={date && [date, ...values.map(({ text }) => text)].join(', ')}
        resetKey={samples}
        onBegin={() => {
          window.hold();
          // A hovered time counts as none, so that the click which follows the hover keeps it
          // selected.
          before.current = selected?.hovered ? undefined : selected?.time;
        }}
        onSelect={({ x: place, by, travel }) => {
          // One finger moves an enlarged chart, and selects only while the whole time is in sight.
          // Returning here keeps a pan from changing the selection.
          if (by === 'drag' && window.zoomed) {
            window.pan(travel);
            return;
          }
          const sample = sampleAt(place);
          if (sample) select({ time: sample.time, hovered: by === 'hover' });
        }}
        onTap={(place) => {
          const sample = sampleAt(place);
          if (!sample) return;
          // A tap on what was selected ends the selection, yet its days are still reported below.
          if (sample.time === before.current) select(undefined);
          onDatePress?.(sample.startDate, sample.endDate);
        }}
        onDoubleTap={
          window.zoomed
            ? () => {
                // The first tap of the two may have selected something, which is cleared along
                // with the zoom.
                window.reset();
                select(undefined);
              }
            : undefined
        }
        onPinch={(pinch) => {
          select(undefined);
          window.pinch(pinch);
        }}
        onStep={step}
        onOpen={onDatePress && open}
      />
      {window.zoomed && <ZoomReset zoom={window.zoom} onPress={window.reset} />}
    </>
  );
}

interface SeriesValue {
  key: string;
  color: string;
  text: string;
}

/** Days and weeks lie side by side: a value counts on the days that it stands for, and on no other. */
function valuesAt(series: readonly PeriodicSeries[], time: number): SeriesValue[] {
  const day = chartDay(time);
  return series.map(({ key, label, color, points }) => {
    // The step of 1 ms makes this the last point at or before the time. Before the first point the
    // index is -1, which gives no point.
    const point = points[firstFrom(points, time + 1, ({ x }) => x) - 1];
    // A week that starts on 6 May and ends on 12 May counts for 8 May; on 13 May only the label is
    // left. The days are compared as text, which relies on dates written with the year first.
    const text = point && day <= point.endDate ? `${label}: ${shortNumber(point.y)}` : label;
    return { key: key + label, color, text };
  });
}

function Values({ date, values }: { date: string; values: readonly SeriesValue[] }) {
  const theme = useXeltoTheme();
  return (
    <ChartReadout>
      <Row style={[styles.values, { backgroundColor: theme.surfaceRaised }]}>
        <ChartText style={[styles.value, { color: theme.text }]}>{date}</ChartText>
        {values.map(({ key, color, text }) => (
          <Row key={key} style={styles.series}>
            <View style={[styles.dot, { backgroundColor: color }]} />
            <ChartText numberOfLines={1} style={[styles.value, { color }]}>
              {text}
            </ChartText>
          </Row>
        ))}
      </Row>
    </ChartReadout>
  );
}

function ZoomReset({ zoom, onPress }: { zoom: number; onPress: () => void }) {
  // One decimal is kept for whole factors too, as in ×2.0.
  const text = `⊖ ×${zoom.toFixed(1)}`;
  return (
    <PressTarget
      accessibilityLabel={t('performance.pmcResetZoom')}
      hitSlop={8}
      onPress={onPress}
      style={styles.reset}
    >
      <ChartText style={styles.resetText}>{text}</ChartText>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  values: {
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: 10,
    paddingHorizontal: 8,
    borderRadius: 8,
  },
  series: { gap: 4 },
  dot: { width: 5, height: 5, borderRadius: 2.5 },
  value: { fontSize: 11, lineHeight: 18 },
  reset: {
    position: 'absolute',
    right: 8,
    bottom: 44,
    minHeight: 28,
    paddingHorizontal: 8,
    borderRadius: 8,
    backgroundColor: 'rgba(26,31,43,0.82)',
  },
  resetText: { fontSize: 11, color: '#FFFFFF' },
});
