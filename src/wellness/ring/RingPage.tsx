/*
 * Draws one page of the ring's card: the latest value in large type, a chart, its axis and a
 * footnote, or the reason why there is nothing to show. The today flag switches points, time
 * range, axis and footnote together from a week of days to the readings of one day, so a change to
 * one of them has to fit the others.
 */
import { StyleSheet, View } from 'react-native';
import { chartDate } from '#/charts/render/kit/days';
import { RingDataPlot } from '#/charts/render/line/RingDataPlot';
import { ChartName } from '#/charts/render/touch/chartName';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { RING_DAY } from '#/devices/protocols/ring/clock';
import type { RingHistory } from '#/devices/protocols/ring/history';
import type { RingTrends } from '#/devices/protocols/ring/trends';
import { t } from '#/locale/translate';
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
  // Today's points are pulse readings whatever the page is, so today belongs with the pulse page;
  // on another, they would get that metric's name and unit.
  const points = today ? trends.pulseToday : cardPoints(trends, page);
  // The last point counts as the newest, which relies on the points being in order of time.
  // Undefined means an empty page.
  const latest = points.at(-1);
  const muted = [styles.text, { color: theme.textMuted }];
  const units = {
    sleep: { unit: t('ring.hours'), decimals: 1 },
    steps: { unit: t('ring.stepsUnit') },
  };
  // Sleep and steps replace the unit of RING_METRICS; for other pages the lookup gives undefined,
  // and spreading that changes nothing.
  const about = { ...RING_METRICS[page], ...units[page as keyof typeof units] };
  const formatValue = (value: number) => withUnit(value, about);

  const start = today ? trends.today : cardStart(trends);
  // Today runs to the midnight that ends it, while the week ends at the start of today, where its
  // last daily point lies.
  const end = today ? trends.today + RING_DAY : trends.today;
  const axis = today
    ? ['00:00', '12:00', '24:00']
    : [start, start + 3 * RING_DAY, end].map((time) => chartDate(time));

  // Called only where there is a latest point, so the 0 merely satisfies the type. A daily point
  // carries the start of its day, hence the comparison with trends.today.
  const footnote = () => {
    if (page === 'hrv') return t('ring.hrvNote');
    if (today) return t('ring.latestReading');
    const time = latest?.time ?? 0;
    const day = time === trends.today ? t('ring.today') : chartDate(time);
    return page === 'pulse' ? `${day} · ${t('ring.pulseAverage')}` : day;
  };

  // The key gives each mode a plot of its own, so no state carries over between them. The largest
  // gap is a day for the week, and for today a day / 32, which is 1440 / 32 = 45 minutes.
  return (
    <View style={styles.page}>
      <DataText style={muted}>
        {[t(`ring.${page}`), t(today ? 'ring.today' : 'ring.week')].join(' · ')}
      </DataText>
      {latest ? (
        <>
          <DataText
            testID={`ring-latest-${page}`}
            style={[styles.value, { color: theme.text, fontFamily: theme.fontBold }]}
          >
            {formatValue(latest.value)}
          </DataText>
          <ChartName value={t(`ring.${page}`)}>
            <RingDataPlot
              key={String(today)}
              points={points}
              width={width}
              start={start}
              end={end}
              formatValue={formatValue}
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
        <DataText style={muted}>{t(`ring.${emptyReason(page, history)}`)}</DataText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: 6 },
  text: { fontSize: 13, lineHeight: 22 },
  value: { fontSize: 30, lineHeight: 44 },
});
