import { StyleSheet } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import type { Plot } from '#/design/kit/drawing';
import { type Range, spread } from '#/design/kit/plot';
import { ChartText } from '#/design/text/ChartText';
import { chartDate, DAY_MS } from './days';

interface AxisDatesProps {
  plot: Pick<Plot, 'left' | 'right'>;
  range: Range;
  /** Spread evenly; a single one stands in the middle. */
  count: number;
  /** Of each label. */
  width: number;
}

/** Whether the dates of a range name their year, and need more room. */
export const withYears = ([start, end]: Range): boolean => end - start > 300 * DAY_MS;

/** Dates along the bottom of a chart; the outer ones stay inside the plot. */
export function AxisDates({ plot, range, count, width }: AxisDatesProps) {
  const { muted } = useFeatureColors();
  return Array.from({ length: count }, (_, at) => {
    const share = count === 1 ? 0.5 : at / (count - 1);
    const isOuter = share === 0 || share === 1;
    const place = plot.left + share * (plot.right - plot.left);
    return (
      <ChartText
        key={share}
        numberOfLines={2}
        style={[
          styles.date,
          {
            color: muted,
            width,
            left: place - (isOuter ? share : 0.5) * width,
            textAlign: share === 0 ? 'left' : share === 1 ? 'right' : 'center',
          },
        ]}
      >
        {chartDate(spread(at, count, ...range), withYears(range))}
      </ChartText>
    );
  });
}

const styles = StyleSheet.create({
  date: { position: 'absolute', bottom: 4, fontSize: 10, lineHeight: 14 },
});
