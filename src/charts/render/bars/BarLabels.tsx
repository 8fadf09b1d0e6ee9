import { ChartSvgText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { chartXLabelStep, shouldShowChartXLabel } from '../kit/formats';

interface VerticalXLabelProps {
  x: number;
  label: string;
  chartHeight: number;
}

/** The date of a bar, read upwards from the bottom of the drawing. */
export function VerticalXLabel({ x, label, chartHeight }: VerticalXLabelProps) {
  const { textSubtle } = useXeltoTheme();
  const y = chartHeight - 4;
  return (
    <ChartSvgText
      x={x}
      y={y}
      fontSize={8}
      fontWeight="600"
      fill={textSubtle}
      // Half the height of the letters beside the middle of the bar.
      transform={`rotate(-90 ${x} ${y}) translate(0 3)`}
    >
      {label}
    </ChartSvgText>
  );
}

/** The height of the letters, which stand across the axis. */
const ROOM = 9;

/** As many labels as there is room for, the first and the last always among them. */
export function shownLabels(count: number, slot: number): number[] {
  const step = chartXLabelStep(count);
  const last = count - 1;
  return Array.from({ length: count }, (_, at) => at).filter(
    (at) =>
      shouldShowChartXLabel(at, count, step) &&
      (at === 0 || at === last || (last - at) * slot >= ROOM),
  );
}

interface BarLabelsProps {
  labels: readonly string[];
  centres: readonly number[];
  slot: number;
  chartHeight: number;
}

export const BarLabels = ({ labels, centres, slot, chartHeight }: BarLabelsProps) =>
  shownLabels(labels.length, slot).map((at) => (
    <VerticalXLabel
      key={at}
      x={centres[at] ?? 0}
      label={labels[at] ?? ''}
      chartHeight={chartHeight}
    />
  ));
