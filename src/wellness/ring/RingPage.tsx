import { StyleSheet, View } from 'react-native';
import { chartDate } from '#/charts/render/kit/days';
import { RingDataPlot } from '#/charts/render/line/RingDataPlot';
import { ChartName } from '#/charts/render/touch/chartName';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { ringExperienceCopy } from '#/devices/connections/ring/copy';
import { RING_DAY } from '#/devices/protocols/ring/clock';
import type { RingHistory } from '#/devices/protocols/ring/history';
import type { RingTrends } from '#/devices/protocols/ring/trends';
import { useLocale } from '#/locale/useLocale';
import { AxisLine } from './AxisLine';
import { cardPoints, cardStart, emptyReason, type RingPageKey } from './cardPages';
import { RING_METRICS, ringChartPalette, withUnit } from './ringMetrics';

interface RingPageProps {
  page: RingPageKey;
  trends: RingTrends;
  history: RingHistory;
  width: number;
  /** Each reading of today, in place of a week of averages. */
  today: boolean;
  onScrub: (active: boolean) => void;
}

/** One metric on the ring's card. */
export function RingPage({ page, trends, history, width, today, onScrub }: RingPageProps) {
  const theme = useXeltoTheme();
  const copy = ringExperienceCopy(useLocale().locale);
  const points = today ? trends.pulseToday : cardPoints(trends, page);
  const latest = points.at(-1);
  const muted = [styles.text, { color: theme.textMuted }];
  const units = { sleep: { unit: copy.hours, decimals: 1 }, steps: { unit: copy.stepsUnit } };
  const about = { ...RING_METRICS[page], ...units[page as keyof typeof units] };
  const formatValue = (value: number) => withUnit(value, about);

  const start = today ? trends.today : cardStart(trends);
  const end = today ? trends.today + RING_DAY : trends.today;
  const axis = today
    ? ['00:00', '12:00', '24:00']
    : [start, start + 3 * RING_DAY, end].map((time) => chartDate(time));

  const footnote = () => {
    if (page === 'hrv') return copy.hrvNote;
    if (today) return copy.latestReading;
    const time = latest?.time ?? 0;
    const day = time === trends.today ? copy.today : chartDate(time);
    return page === 'pulse' ? `${day} · ${copy.pulseAverage}` : day;
  };

  return (
    <View style={styles.page}>
      <DataText style={muted}>{[copy[page], today ? copy.today : copy.week].join(' · ')}</DataText>
      {latest ? (
        <>
          <DataText
            testID={`ring-latest-${page}`}
            style={[styles.value, { color: theme.text, fontFamily: theme.fontBold }]}
          >
            {formatValue(latest.value)}
          </DataText>
          <ChartName value={copy[page]}>
            <RingDataPlot
              key={String(today)}
              {...{ points, width, start, end, formatValue }}
              {...ringChartPalette(page)}
              maxGap={today ? RING_DAY / 32 : RING_DAY}
              bars={page === 'sleep' || page === 'steps'}
              dateOnly={!today}
              onScrubStateChange={onScrub}
            />
          </ChartName>
          <AxisLine besideValues labels={axis} />
          <DataText calendar style={muted}>
            {footnote()}
          </DataText>
        </>
      ) : (
        <DataText style={muted}>{copy[emptyReason(page, history)]}</DataText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: 6 },
  text: { fontSize: 13, lineHeight: 22 },
  value: { fontSize: 30, lineHeight: 44 },
});
