import { StyleSheet, View } from 'react-native';
import { Circle, Path } from 'react-native-svg';
import { Drawing } from '#/design/kit/drawing';
import { Row } from '#/design/Row';
import { ChartSvgText, ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { type DonutSlice, shortTotal } from '../data/donut';
import { sportLabel } from '../data/sportLabel';
import { formatZoneHours } from '../kit/formats';
import { ringPath } from '../kit/marks';
import { NoValues } from '../kit/NoValues';

const RING = { x: 136, y: 96, inner: 52, outer: 82 };

/** Beside each slice, as a share of the turn. */
const GAP = 0.0175 / (2 * Math.PI);

export function ringPaths(shares: readonly number[]): string[] {
  const total = shares.reduce((sum, share) => sum + share, 0);
  if (total <= 0) return [];
  let end = 0;
  return shares.map((share) => {
    const start = end;
    const turn = share / total;
    end += turn;
    // The thinnest slices keep half of their width.
    const gap = Math.min(GAP, turn / 4);
    return ringPath(RING, start + gap, end - gap);
  });
}

const hoursOf = (text: string): number => {
  const [hours, minutes] = text.split(':').map(Number);
  return (hours || 0) + (minutes || 0) / 60;
};

/** The sum of the slices, and the text that says what it is. */
export function centerLabel(slices: readonly DonutSlice[]): [value: string, caption: TextKey] {
  const sum = (read: (slice: DonutSlice) => number) =>
    slices.reduce((total, slice) => total + read(slice), 0);
  if (slices.some(({ hrs }) => hrs.includes(':'))) {
    return [formatZoneHours(sum(({ hrs }) => hoursOf(hrs))), 'native.n2ab791a9498d'];
  }
  // What a slice shows counts, also where its whole number is 0.
  const total = sum(({ rawVal, hrs }) => rawVal || Number(hrs) || 0);
  const text = total >= 1000 ? `${Math.round(total / 1000)}k` : shortTotal(total);
  return [text, 'native.ne892623fb9be'];
}

/** How a total divides, with the total in the middle. */
export function ChartDonut({ data }: { data: readonly DonutSlice[] }) {
  // Its texts are in the language.
  return <Donut key={useLocale().locale} data={data} />;
}

function Donut({ data }: { data: readonly DonutSlice[] }) {
  const theme = useXeltoTheme();
  if (data.length === 0) return <NoValues>{t('native.n3d56c2747d02')}</NoValues>;
  const paths = ringPaths(data.map(({ pct }) => pct));
  const [value, caption] = centerLabel(data);
  const { x, y, inner } = RING;
  return (
    <View style={styles.donut}>
      <Drawing width={2 * x} height={204}>
        <Circle cx={x} cy={y} r={56} fill={theme.surfaceSunken} />
        {data.map(({ label, color }, at) => (
          <Path
            // biome-ignore lint/suspicious/noArrayIndexKey: two sports may have one name
            key={`${label} ${at}`}
            d={paths[at]}
            fill={color}
            stroke={theme.surface}
            strokeWidth={1.5}
          />
        ))}
        <Circle cx={x} cy={y} r={inner} fill="none" stroke={theme.hairline} />
        <ChartSvgText
          x={x}
          y={y - 2}
          textAnchor="middle"
          fontSize={24}
          fontWeight="800"
          fill={theme.text}
        >
          {value}
        </ChartSvgText>
        <ChartSvgText
          x={x}
          y={y + 16}
          textAnchor="middle"
          fontSize={10}
          fontWeight="700"
          fill={theme.textMuted}
        >
          {t(caption)}
        </ChartSvgText>
      </Drawing>
      <Row style={styles.legend}>
        {data.map((slice, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two sports may have one name
          <LegendItem key={`${slice.label} ${at}`} slice={slice} />
        ))}
      </Row>
    </View>
  );
}

function LegendItem({ slice: { label, color, hrs, pct } }: { slice: DonutSlice }) {
  const theme = useXeltoTheme();
  const share = `${Math.round(pct)}%`;
  return (
    <Row style={styles.item}>
      <View style={[styles.dot, { backgroundColor: color }]} />
      <ChartText numberOfLines={1} style={[styles.label, { color: theme.text }]}>
        {sportLabel(label)}
      </ChartText>
      <ChartText style={[styles.figure, { color: theme.text }]}>{hrs}</ChartText>
      <ChartText style={[styles.figure, { color: theme.textMuted }]}>{share}</ChartText>
    </Row>
  );
}

const styles = StyleSheet.create({
  donut: { alignSelf: 'stretch' },
  legend: { flexWrap: 'wrap', columnGap: 12, rowGap: 8 },
  item: { flexGrow: 1, flexBasis: '45%', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  label: { flex: 1, fontSize: 12 },
  figure: { fontSize: 12 },
});
