import { memo, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { WorkoutRecord } from '#/backend/types';
import { DSFilterChip } from '#/design/controls/DSFilterChip';
import { besideContent } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { Fill } from '#/design/surfaces/glassLayers';
import { workoutMetricLabel } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { kilometresText } from '#/locale/formatMeasure';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { serverNumber } from '#/workout-model/numbers';
import { formatIntensityPercent } from '#/workout-model/running';
import { trainingLoadLabel } from '../../detail/summary/metrics/trainingLoadLabel';
import { type MapMetric, type StreamHover, useHoverIndex } from '../chart/hover';
import { WorkoutMapMetricRow } from '../chart/WorkoutMapMetricRow';
import { WORKOUT_MAP_CHROME } from '../map/chrome';
import type { MapStyleName } from '../map/mapStyles';
import { WorkoutGpsMap } from '../map/WorkoutGpsMap';
import { placeOf, placesWithin, type SampledWorkout } from '../samples/sampledWorkout';
import type { StreamSelection } from '../selection';
import { statValue } from '../statistics/performanceFields';
import { SettingsDialog } from './SettingsDialog';

interface AnalysisMapProps {
  workout?: WorkoutRecord | null;
  workoutId: number;
  samples: SampledWorkout;
  selection: StreamSelection | null;
  hover: StreamHover;
  focusToken: number;
  /** What the screen's header covers of the map. */
  topInset: number;
  shown: boolean;
}

const STYLES: readonly [MapStyleName, label: TextKey][] = [
  ['street', 'native.nb3a0f099ad41'],
  ['light', 'native.nbe9fd3bd1ba1'],
  ['outdoor', 'native.nb649acc7e6cf'],
  ['dark', 'native.n9a0be82749f7'],
];

/** Where a workout was done, with the figures of all of it. */
export const AnalysisMap = memo((props: AnalysisMapProps) => {
  const { workout, workoutId, samples, selection, hover, focusToken, topInset, shown } = props;
  const theme = useXeltoTheme();
  const { width } = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const side = 12 + besideContent(width);
  const [mapStyle, chooseMapStyle] = useState<MapStyleName>('street');
  const [choosing, setChoosing] = useState(false);
  const line = useMemo(
    () =>
      selection && selection.start !== selection.end
        ? placesWithin(samples.points, selection.start, selection.end)
        : null,
    [samples, selection],
  );
  return (
    <View>
      <HoveredMap
        samples={samples}
        hover={hover}
        mapStyle={mapStyle}
        focusToken={focusToken}
        shown={shown}
        topInset={topInset + 8}
        gpsRoute={samples.route}
        gpsSelection={line}
        fitKey={`${workoutId}-${samples.route.length}`}
        bottomInset={76}
      />
      <PressTarget
        accessibilityLabel={t('native.n2c1e4a69c184')}
        onPress={() => setChoosing(true)}
        style={[styles.settings, { top: topInset - top + 24, right: 0.05 * width }]}
      >
        <Icon name="ion/settings-outline" size={22} color={WORKOUT_MAP_CHROME.fg} />
      </PressTarget>
      <DSGlassSurface
        softEdges
        style={[styles.figures, { left: side, right: side, backgroundColor: theme.surfaceRaised }]}
      >
        {/* Glass alone would be as bright as the map. */}
        {theme.name === 'dark' && <Fill color={WORKOUT_MAP_CHROME.background} />}
        <WorkoutMapMetricRow labels rows={totals(workout)} />
      </DSGlassSurface>
      <SettingsDialog
        visible={choosing}
        onClose={() => setChoosing(false)}
        title={t('native.n2c1e4a69c184')}
      >
        <Row accessibilityRole="radiogroup" style={styles.chips}>
          {STYLES.map(([name, label]) => (
            <DSFilterChip
              key={name}
              accessibilityRole="radio"
              label={t(label)}
              active={name === mapStyle}
              onPress={() => {
                chooseMapStyle(name);
                setChoosing(false);
              }}
            />
          ))}
        </Row>
      </SettingsDialog>
    </View>
  );
});

type HoveredMapProps = Omit<Parameters<typeof WorkoutGpsMap>[0], 'hoverPosition'> & {
  samples: SampledWorkout;
  hover: StreamHover;
};

/** Follows the finger on the chart by itself: only the marker moves. */
function HoveredMap({ samples, hover, ...map }: HoveredMapProps) {
  const index = useHoverIndex(hover);
  const place = index === null ? undefined : placeOf(samples.points[index]);
  return <WorkoutGpsMap {...map} hoverPosition={place} />;
}

function totals(workout: WorkoutRecord | null | undefined): MapMetric[] {
  const row = (key: string, label: string, value: unknown, text: (known: number) => string) => {
    const known = serverNumber(value);
    return known === null ? [] : [{ key, label, value: text(known) }];
  };
  return [
    ...row('time', t('native.n9699c34220a4'), workout?.total_time, SecToHMS),
    ...row('distance', t('analysisLayout.distance'), workout?.distance, (metres) =>
      kilometresText(metres, 1),
    ),
    ...row('load', workoutMetricLabel(trainingLoadLabel(workout)), workout?.tss_actual, statValue),
    ...row('intensity', workoutMetricLabel('IF'), workout?.if_actual, formatIntensityPercent),
  ];
}

const styles = StyleSheet.create({
  settings: {
    position: 'absolute',
    borderRadius: 14,
    backgroundColor: WORKOUT_MAP_CHROME.background,
  },
  figures: {
    position: 'absolute',
    bottom: 12,
    paddingHorizontal: 8,
    borderRadius: 12,
  },
  chips: { flexWrap: 'wrap', gap: 8 },
});
