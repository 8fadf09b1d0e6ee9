import { StyleSheet } from 'react-native';
import { Defs, G } from 'react-native-svg';
import type { Plot } from '#/design/kit/drawing';
import { DrawingGradient, useDrawingId, useDrawingWidth } from '#/design/kit/drawing';
import { ChartSvgText, ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { BarLabels, VerticalXLabel } from '../bars/BarLabels';
import { ChosenBar } from '../bars/ChosenBar';
import { useChartBarTouch } from '../bars/useChartBarTouch';
import { ZONE_KEYS, type ZoneWeek } from '../data/zones';
import { ChartReadout } from '../kit/ChartCursor';
import { ChartFrame, GridRows } from '../kit/ChartFrame';
import { formatChartDayMonth, formatZoneHours } from '../kit/formats';
import { Marks } from '../kit/marks';
import { CYAN, ZONE_COLORS } from '../palette';
import { ChartTouch } from '../touch/ChartTouch';
import { placeWeeks, STACK_RADIUS } from './geometry';

interface ChartStackedZonesProps {
  data: readonly ZoneWeek[];
  height?: number;
}

/** The hours in each zone, week by week, zone 1 at the bottom. */
export function ChartStackedZones({ data, height = 220 }: ChartStackedZonesProps) {
  const theme = useXeltoTheme();
  const [width, onLayout] = useDrawingWidth(300);
  const labels = data.map(({ week }) => week);
  const { plot, bars, centres, slot, rows, zones } = placeWeeks(data, width, height);
  const { selectedIdx, touch } = useChartBarTouch(labels, centres);

  const chosen = selectedIdx === undefined ? undefined : data[selectedIdx];
  const bar = selectedIdx === undefined ? undefined : bars[selectedIdx];
  const reading = chosen && {
    date: formatChartDayMonth(chosen.week),
    hours: `Z1–Z5: ${ZONE_KEYS.map((key) => chosen[key].toFixed(1)).join(' / ')} h`,
  };
  return (
    <ChartFrame
      {...{ width, height, onLayout }}
      over={
        <>
          {chosen && bar && selectedIdx !== undefined && (
            <ChosenBar {...{ bar, height }} color={CYAN} radius={STACK_RADIUS}>
              <Zones plot={plot} paths={zones([selectedIdx])} />
              <VerticalXLabel x={bar.x + bar.width / 2} label={chosen.week} chartHeight={height} />
            </ChosenBar>
          )}
          {reading && (
            <ChartReadout>
              <ChartText style={[styles.date, { color: theme.textSubtle }]}>
                {reading.date}
              </ChartText>
              <ChartText
                style={[styles.hours, { color: theme.name === 'dark' ? CYAN : theme.text }]}
              >
                {reading.hours}
              </ChartText>
            </ChartReadout>
          )}
          <ChartTouch
            {...touch}
            label={t('performance.touchChart')}
            value={reading && `${reading.date}, ${reading.hours}`}
          />
        </>
      }
    >
      <GridRows
        plot={plot}
        size={9}
        gap={4}
        dash="3 6"
        rows={rows.map(({ hours, y }) => ({ y, label: formatZoneHours(hours) }))}
      />
      <ChartSvgText x={plot.right} y={12} fontSize={10} textAnchor="end" fill={theme.textSubtle}>
        {t('sportDuration.unit')}
      </ChartSvgText>
      <G opacity={chosen ? 0.45 : 1}>
        <Zones plot={plot} paths={zones([...data.keys()])} />
        <BarLabels {...{ labels, centres, slot }} chartHeight={height} />
      </G>
    </ChartFrame>
  );
}

function Zones({ plot: { top, bottom }, paths }: { plot: Plot; paths: readonly string[] }) {
  const id = useDrawingId();
  return ZONE_COLORS.map((color, at) => (
    <G key={color}>
      <Defs>
        <DrawingGradient
          id={`${id}${at}`}
          {...{ top, bottom }}
          stops={[{ color }, { color, opacity: 0.6 }]}
        />
      </Defs>
      <Marks path={paths[at] ?? ''} fill={`url(#${id}${at})`} />
    </G>
  ));
}

const styles = StyleSheet.create({
  date: { fontSize: 10 },
  hours: { fontSize: 11, fontWeight: '700' },
});
