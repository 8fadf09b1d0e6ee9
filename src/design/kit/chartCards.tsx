import { StyleSheet } from 'react-native';
import { xeltoColors } from '../theme/tokens';
import {
  XeltoAnnotatedLineChart,
  type XeltoAnnotatedLineChartProps,
} from './XeltoAnnotatedLineChart';
import {
  XeltoBarChart,
  XeltoGroupedBarChart,
  type XeltoGroupedBarChartProps,
} from './XeltoBarChart';
import { type ChartCardTexts, XeltoChartCard, type XeltoChartCardProps } from './XeltoChartCard';
import { XeltoFillLineChart, type XeltoFillLineChartProps } from './XeltoFillLineChart';
import {
  XeltoHighlightedBarChart,
  type XeltoHighlightedBarChartProps,
} from './XeltoHighlightedBarChart';
import { type PercentBarItem, XeltoHorizontalBarList } from './XeltoHorizontalBarList';
import { XeltoLineChart, type XeltoLineChartProps } from './XeltoLineChart';
import { XeltoSparkline, type XeltoSparklineProps } from './XeltoSparkline';

type CardOf<ChartProps> = ChartCardTexts & Omit<ChartProps, 'style'>;

/** What the card says itself; the rest is for its chart. */
function cardAndChart<Props extends ChartCardTexts>(props: Props) {
  const { eyebrow, title, subtitle, metric, unit, trend, legend, style, ...chart } = props;
  const { theme } = props;
  return [{ eyebrow, title, subtitle, metric, unit, trend, legend, style, theme }, chart] as const;
}

export function XeltoLineCard(props: CardOf<XeltoLineChartProps>) {
  const [card, chart] = cardAndChart(props);
  return (
    <XeltoChartCard {...card}>
      <XeltoLineChart {...chart} />
    </XeltoChartCard>
  );
}

export function XeltoAnnotatedLineCard(props: CardOf<XeltoAnnotatedLineChartProps>) {
  const [card, chart] = cardAndChart(props);
  return (
    <XeltoChartCard {...card}>
      <XeltoAnnotatedLineChart {...chart} />
    </XeltoChartCard>
  );
}

interface DirectedCard {
  dir?: XeltoChartCardProps['dir'];
}

export function XeltoFillLineCard({
  dir,
  ...props
}: CardOf<XeltoFillLineChartProps> & DirectedCard) {
  const [card, chart] = cardAndChart(props);
  return (
    <XeltoChartCard {...card} tight dir={dir}>
      <XeltoFillLineChart {...chart} />
    </XeltoChartCard>
  );
}

interface XeltoKpiSparklineCardProps
  extends Omit<ChartCardTexts, 'title' | 'subtitle' | 'legend'>,
    Pick<XeltoSparklineProps, 'accent' | 'color' | 'color2' | 'width' | 'height'> {
  data: readonly number[];
  tight?: boolean;
}

export function XeltoKpiSparklineCard({ data, tight, ...props }: XeltoKpiSparklineCardProps) {
  const [card, chart] = cardAndChart(props);
  return (
    <XeltoChartCard {...card} tight={tight}>
      <XeltoSparkline
        {...chart}
        filled
        endDot
        points={data}
        width={chart.width ?? 260}
        height={chart.height ?? 80}
        style={styles.sparkline}
      />
    </XeltoChartCard>
  );
}

interface XeltoBarCardProps extends ChartCardTexts {
  data: readonly {
    label: string;
    value: number;
    color?: string;
    color2?: string;
    onPress?: () => void;
  }[];
  height?: number;
}

export function XeltoBarCard({ data, height, ...card }: XeltoBarCardProps) {
  const { 400: soft, 500: main } = xeltoColors.pink;
  return (
    <XeltoChartCard {...card}>
      <XeltoBarChart
        theme={card.theme}
        chartHeight={height}
        groups={data.map(({ label, color = soft, color2 = main, ...bar }) => ({
          label,
          bars: [{ ...bar, gradient: [color, color2] }],
        }))}
      />
    </XeltoChartCard>
  );
}

export function XeltoGroupedBarCard(props: CardOf<XeltoGroupedBarChartProps>) {
  const [card, chart] = cardAndChart(props);
  return (
    <XeltoChartCard {...card}>
      <XeltoGroupedBarChart {...chart} />
    </XeltoChartCard>
  );
}

export function XeltoHighlightedBarCard(props: CardOf<XeltoHighlightedBarChartProps>) {
  const [card, chart] = cardAndChart(props);
  return (
    <XeltoChartCard {...card}>
      <XeltoHighlightedBarChart {...chart} />
    </XeltoChartCard>
  );
}

interface XeltoZoneCardProps
  extends Pick<
    XeltoChartCardProps,
    'eyebrow' | 'title' | 'subtitle' | 'headerIcon' | 'headerIconBg' | 'dir' | 'theme' | 'style'
  > {
  items: readonly PercentBarItem[];
}

export const XeltoZoneCard = ({ items, ...card }: XeltoZoneCardProps) => (
  <XeltoChartCard {...card}>
    <XeltoHorizontalBarList items={items} dir={card.dir} theme={card.theme} />
  </XeltoChartCard>
);

const styles = StyleSheet.create({ sparkline: { marginTop: 4 } });
