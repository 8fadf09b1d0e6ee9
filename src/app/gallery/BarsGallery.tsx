import { StyleSheet, View } from 'react-native';
import { ChartBars } from '#/charts/render/bars/ChartBars';
import { buildPeriodicInsight } from '#/charts/render/bars/insight';
import { ChartNeuCard, ChartNeuInsetWell } from '#/charts/render/card/ChartNeuCard';
import { useChartCardTheme } from '#/charts/render/card/chartCardTheme';
import { normZonesByWeek } from '#/charts/render/data/zones';
import { calendarDayTimestamp, chartDay, chartPeriod, DAY_MS } from '#/charts/render/kit/days';
import { ChartHrZones } from '#/charts/render/zones/ChartHrZones';
import { ChartStackedZones } from '#/charts/render/zones/ChartStackedZones';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { localeValue } from '#/locale/translate';
import { zoneWeeks } from './periodSamples';
import { Sample } from './Sample';

const [thisWeek] = chartPeriod(calendarDayTimestamp(), 'week');

/** The last weeks, whose training grows for three weeks and eases in the fourth. */
const weeks = (count: number, usual: number) =>
  Array.from({ length: count }, (_, at) => ({
    label: chartDay(thisWeek - (count - 1 - at) * 7 * DAY_MS),
    value: usual * ([0.9, 1.05, 1.2, 0.6][at % 4] ?? 1) * (1 + 0.25 * Math.sin(at / 6)),
  }));

const load = weeks(13, 420);
const zones = (count: number) => normZonesByWeek(zoneWeeks(count));

function Card() {
  const card = useChartCardTheme();
  const { accentText } = useXeltoTheme();
  return (
    <ChartNeuCard raised="raised">
      <Row style={styles.head}>
        <ChartNeuInsetWell>
          <Icon name="mci/fire" color={accentText} />
        </ChartNeuInsetWell>
        <View>
          <ChartText style={card.eye}>{localeValue('عملکرد', 'Performance')}</ChartText>
          <ChartText style={card.title}>{localeValue('بار تمرین', 'Training load')}</ChartText>
        </View>
      </Row>
      <ChartBars
        tssAxis
        data={load}
        color="#F4B942"
        height={280}
        insight={buildPeriodicInsight(load, 'tss_actual', 'week')}
      />
    </ChartNeuCard>
  );
}

export const BarsGallery = () => (
  <>
    <Sample title="ChartNeuCard, ChartBars: training load by week">
      <Card />
    </Sample>
    <Sample title="As a line; without grid, labels and average">
      <ChartBars data={load} color="#29D4C6" appearance={{ kind: 'line' }} unit="km" />
      <ChartBars
        data={load}
        color="#4A7BE5"
        appearance={{ grid: false, labels: false, average: false }}
      />
    </Sample>
    <Sample title="Two years of hours; intensity; months of 3,000">
      <ChartBars data={weeks(104, 36_000)} color="#8E7BF0" unit="time" />
      <ChartBars data={weeks(8, 0.8)} color="#FF6B3D" unit="intensity" />
      <ChartBars tssAxis data={weeks(6, 2600)} color="#F4B942" />
    </Sample>
    <Sample title="Metres climbed; kilojoules by month">
      <ChartBars data={weeks(8, 9800)} color="#1FAE63" />
      <ChartBars data={weeks(8, 104_000)} color="#8E7BF0" />
    </Sample>
    <Sample title="One bar, none, narrow" row>
      <View style={styles.narrow}>
        <ChartBars data={load.slice(-1)} color="#1FAE63" unit="kcal" />
      </View>
      <View style={styles.narrow}>
        <ChartBars data={[]} color="#1FAE63" />
      </View>
      <View style={styles.narrow}>
        <ChartBars data={load} color="#1FAE63" />
      </View>
    </Sample>
    <Sample title="ChartStackedZones: three months, two years, one week">
      <ChartStackedZones data={zones(12)} height={280} />
      <ChartStackedZones data={zones(104)} />
      <ChartStackedZones data={zones(1)} />
    </Sample>
    <Sample title="ChartHrZones, an inset card">
      <ChartNeuCard inset>
        <ChartHrZones />
      </ChartNeuCard>
    </Sample>
  </>
);

const styles = StyleSheet.create({
  head: { gap: 10 },
  narrow: { width: 170 },
});
