import { StyleSheet, View } from 'react-native';
import { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { Drawing, useDrawingId } from '#/design/kit/drawing';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { withOpacity } from '#/design/theme/withAlpha';
import { t } from '#/locale/translate';
import type { StructureSegment } from '#/workout-model/structure/timeline';
import { STRUCTURE_ZONE_COLORS } from '#/workout-model/structure/zoneColors';
import { CHART, notificationStructurePaths, STRIP } from './geometry';
import type { MiniChartSeries } from './workoutLine';

const colorOf = (segment: StructureSegment | undefined): string =>
  STRUCTURE_ZONE_COLORS[segment?.zone ?? 3] ?? STRUCTURE_ZONE_COLORS[3];

interface MiniMetricChartProps extends Omit<MiniChartSeries, 'label'> {
  label: string;
  /** The planned steps to draw behind the line. */
  segments: readonly StructureSegment[];
}

/** A recording at a glance. */
export function MiniMetricChart({
  line,
  fill,
  color,
  label,
  timeEnd,
  domain,
  segments,
}: MiniMetricChartProps) {
  const theme = useXeltoTheme();
  const shade = `metric-${useDrawingId()}`;
  const steps = notificationStructurePaths(segments, timeEnd, CHART.height, domain);
  return (
    <View accessibilityRole="image" accessibilityLabel={t('native.n06b89714eeb2', { p0: label })}>
      <Drawing {...CHART} stretch style={{ height: segments.length > 0 ? 92 : CHART.height }}>
        <Defs>
          <LinearGradient id={shade} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor={color} stopOpacity={0.12} />
            <Stop offset="1" stopColor={color} stopOpacity={0} />
          </LinearGradient>
        </Defs>
        {steps.map((path, at) => (
          <Path key={path} d={path} fill={colorOf(segments[at])} fillOpacity={0.25} />
        ))}
        <Path d={fill} fill={`url(#${shade})`} />
        <Path
          d={line}
          fill="none"
          stroke={color}
          strokeWidth={theme.name === 'dark' ? 1.6 : 1.25}
          vectorEffect="non-scaling-stroke"
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </Drawing>
      <View style={[styles.legend, { backgroundColor: withOpacity(theme.surfaceRaised, 0.7) }]}>
        <View style={[styles.dot, { backgroundColor: color }]} />
        <DataText style={[styles.label, { color: theme.textSubtle, fontFamily: theme.fontBold }]}>
          {label}
        </DataText>
      </View>
    </View>
  );
}

/** The planned steps by themselves. */
export function MiniWorkoutStructure({ segments }: Pick<MiniMetricChartProps, 'segments'>) {
  return (
    <View
      accessibilityRole="image"
      accessibilityLabel={t('workoutDetail.summary.structureTitle')}
      style={styles.strip}
    >
      <Drawing {...STRIP} stretch>
        {notificationStructurePaths(segments).map((path, at) => (
          <Path key={path} d={path} fill={colorOf(segments[at])} />
        ))}
      </Drawing>
    </View>
  );
}

const styles = StyleSheet.create({
  legend: {
    position: 'absolute',
    top: 6,
    right: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 4,
    borderRadius: 6,
    pointerEvents: 'none',
  },
  dot: { width: 5, height: 5, borderRadius: 3 },
  label: { fontSize: 10, lineHeight: 14 },
  strip: { marginTop: 4 },
});
