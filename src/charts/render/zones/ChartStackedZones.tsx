import { StyleSheet, View } from 'react-native';
import { G } from 'react-native-svg';
import { useDrawingWidth } from '#/design/kit/drawing';
import { ChartSvgText, ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { BarLabels, VerticalXLabel } from '../bars/BarLabels';
import { ChosenBar } from '../bars/ChosenBar';
import { useChartBarTouch } from '../bars/useChartBarTouch';
import { ZONE_KEYS, type ZoneWeek } from '../data/zones';
import { ChartReadout } from '../kit/ChartCursor';
import { ChartFrame, GridRows } from '../kit/ChartFrame';
import { ChartLegend, CutLegend } from '../kit/ChartLegend';
import { type ChartDates, isCut } from '../kit/days';
import { barDates, formatZoneHours } from '../kit/formats';
import { CutMarks, FadedMarks } from '../kit/marks';
import { CYAN, ZONE_COLORS } from '../palette';
import { ChartTouch } from '../touch/ChartTouch';
import { placeWeeks, STACK_RADIUS } from './geometry';

interface ChartStackedZonesProps {
  data: readonly ZoneWeek[];
  height?: number;
  /** The days that were read: weeks that reach beyond them aren't whole. */
  read?: ChartDates;
}

/** The hours in each zone, week by week, zone 1 at the bottom. */
export function ChartStackedZones({ data, height = 220, read }: ChartStackedZonesProps) {
  const theme = useXeltoTheme();
  const [width, onLayout] = useDrawingWidth(300);
  const labels = data.map(({ week }) => week);
  const { plot, bars, centres, slot, rows, zones } = placeWeeks(data, width, height);
  const { selectedIdx, touch } = useChartBarTouch(labels, centres);
  const dates = barDates(labels);

  const cut = data.map((week) => isCut(week, read));
  const weeks = (places: readonly number[]) =>
    [false, true].map((ofCut) => (
      <Zones
        key={String(ofCut)}
        cut={ofCut}
        weeks={places.filter((at) => cut[at] === ofCut).map((at) => zones([at]))}
      />
    ));

  const chosen = selectedIdx === undefined ? undefined : data[selectedIdx];
  const bar = selectedIdx === undefined ? undefined : bars[selectedIdx];
  const told = chosen ?? data.at(-1);
  const reading = told && {
    date: dates.single[selectedIdx ?? data.length - 1],
    hours: `Z1–Z5: ${ZONE_KEYS.map((key) => told[key].toFixed(1)).join(' / ')} h`,
  };
  return (
    <View>
      <ChartFrame
        width={width}
        height={height}
        onLayout={onLayout}
        over={
          <>
            {chosen && bar && selectedIdx !== undefined && (
              <ChosenBar bar={bar} height={height} color={CYAN} radius={STACK_RADIUS}>
                {weeks([selectedIdx])}
                <VerticalXLabel
                  x={bar.x + bar.width / 2}
                  label={dates.axis[selectedIdx] ?? ''}
                  chartHeight={height}
                />
              </ChosenBar>
            )}
            {chosen && reading && (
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
            <ChartTouch {...touch} value={reading && `${reading.date}, ${reading.hours}`} />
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
          {weeks([...data.keys()])}
          <BarLabels labels={dates.axis} centres={centres} slot={slot} chartHeight={height} />
        </G>
      </ChartFrame>
      <ChartLegend items={ZONE_COLORS.map((color, at) => ({ label: `Z${at + 1}`, color }))} />
      {cut.includes(true) && <CutLegend color={theme.textMuted} />}
    </View>
  );
}

interface ZonesProps {
  /** For each week, by zones. */
  weeks: readonly (readonly string[])[];
  cut: boolean;
}

const Zones = ({ weeks, cut }: ZonesProps) =>
  ZONE_COLORS.map((color, zone) => {
    const paths = weeks.map((week) => week[zone] ?? '');
    return cut ? (
      <CutMarks key={color} path={paths.join('')} color={color} />
    ) : (
      <FadedMarks key={color} paths={paths} color={color} opacity={0.6} />
    );
  });

const styles = StyleSheet.create({
  date: { fontSize: 10 },
  hours: { fontSize: 11, fontWeight: '700' },
});
