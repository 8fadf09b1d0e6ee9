import { StyleSheet, View } from 'react-native';
import { Drawing } from '#/design/kit/drawing';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { clamp } from '#/platform/clamp';
import { useCardChoice } from '../card/cardChoices';
import type { BarItem } from '../data/bars';
import { sportLabel } from '../data/sportLabel';
import { formatZoneHours } from '../kit/formats';
import { Marks, ringPath, ringShareAt } from '../kit/marks';
import { ChartTouch } from '../touch/ChartTouch';
import { seriesColor } from './DataPlot';

const SIZE = 190;

/** Whole minutes: seconds are dropped. */
const clock = (seconds: number): string => formatZoneHours(Math.floor(seconds / 60) / 60);

const ring = (width: number) => ({
  x: SIZE / 2,
  y: SIZE / 2,
  inner: 70 - width / 2,
  outer: 70 + width / 2,
});

interface SportPart extends BarItem {
  color: string;
  /** Its part of the turn. */
  from: number;
  to: number;
}

function partsOf(items: readonly BarItem[]): SportPart[] {
  const kept = items.filter(({ value }) => value > 0 && Number.isFinite(value));
  const total = kept.reduce((sum, { value }) => sum + value, 0);
  let to = 0;
  return kept.map((item, at) => {
    const from = to;
    to += item.value / total;
    return { ...item, color: seriesColor(at), from, to };
  });
}

/** The training time of each sport, one of which can be chosen. Its values are seconds. */
export function SportDurationDonut({ data }: { data: readonly BarItem[] }) {
  // The names of the sports are in the language.
  return <SportRing key={useLocale().locale} parts={partsOf(data)} />;
}

function SportRing({ parts }: { parts: readonly SportPart[] }) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const [selected, select] = useCardChoice<string | undefined>('sport', undefined);
  const total = parts.reduce((sum, { value }) => sum + value, 0);
  const at = parts.findIndex(({ label }) => label === selected);
  const chosen = parts[at];
  const value = chosen?.value ?? total;
  const percent = (seconds: number) => (total > 0 ? ((seconds / total) * 100).toFixed(1) : '0');
  const title = chosen ? sportLabel(chosen.label) : t('sportDuration.total');
  const figures = `${clock(value)} · ${percent(value)}%`;
  return (
    <View style={styles.chart}>
      <View style={styles.ring}>
        <Drawing width={SIZE} height={SIZE}>
          <Marks path={ringPath(ring(24), 0, 1)} fill="#8b97ab" opacity={0.27} />
          {parts.map(({ label, color, from, to }) => (
            <Marks
              key={from}
              path={ringPath(ring(label === selected ? 30 : 24), from, to)}
              fill={color}
            />
          ))}
        </Drawing>
        <ChartTouch
          label={title}
          value={figures}
          onTap={(x, y) => {
            const share = ringShareAt(ring(44), x, y);
            const part = parts.find(
              ({ from, to }) => share !== undefined && share >= from && share < to,
            );
            if (part) select(part.label);
          }}
          onStep={(by) => select(parts[clamp(at + by, 0, parts.length - 1)]?.label)}
        />
      </View>
      <ChartText style={[styles.title, { color: theme.text }]}>{title}</ChartText>
      <ChartText style={[styles.figures, { color: theme.textMuted }]}>{figures}</ChartText>
      <View style={styles.list}>
        {parts.map((part) => {
          const isSelected = part.label === selected;
          const share = `${percent(part.value)}% · ${clock(part.value)}`;
          return (
            <PressTarget
              key={part.from}
              selected={isSelected}
              onPress={() => select(part.label)}
              style={[styles.row, row, isSelected && { borderColor: part.color }]}
            >
              <View style={[styles.dot, { backgroundColor: part.color }]} />
              <ChartText style={[styles.sport, { color: theme.text }]}>
                {sportLabel(part.label)}
              </ChartText>
              <ChartText style={[styles.share, { color: theme.textMuted }]}>{share}</ChartText>
            </PressTarget>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { alignSelf: 'stretch', alignItems: 'center', gap: 4 },
  ring: { width: SIZE, height: SIZE },
  title: { fontSize: 14, fontWeight: '700', textAlign: 'center' },
  figures: { fontSize: 13, textAlign: 'center' },
  list: { alignSelf: 'stretch', paddingTop: 6 },
  row: {
    justifyContent: 'flex-start',
    gap: 10,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  dot: { width: 12, height: 12, borderRadius: 6 },
  sport: { flex: 1, fontSize: 13 },
  share: { fontSize: 12 },
});
