/*
 * Shows the metrics of a run as tiles, as tables of sensor figures, or both, with a guide that
 * opens in a sheet. The panel hands the same metrics to runningTiles and readRunningSensors, which
 * do the reading and formatting, and spreads the results over Tiles and SensorTable. The only
 * state is whether the guide is open. Metrics may be missing altogether, and the header and guide
 * are drawn even then.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RunningMetrics } from '#/backend/types';
import { Copy } from '#/design/feature/Copy';
import { Sheet } from '#/design/feature/Sheet';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import {
  useWorkoutSummaryStyles,
  useWorkoutSummaryTheme,
  type WorkoutSummaryTheme,
} from '#/design/theme/workoutSummary';
import { t } from '#/locale/translate';
import { readRunningSensors, type SensorFigures } from './runningSensors';
import { type RunningTile, runningTiles } from './runningTiles';

/**
 * With selection set, the title gets an addition after a dot, so that figures of a range aren't
 * taken for those of the whole run.
 */
interface RunningMetricsPanelProps {
  metrics?: RunningMetrics | null;
  /** The metrics are those of a range that the user selected. */
  selection?: boolean;
  /**
   * 'summary' leaves out the sensor tables and 'sensors' the tiles. 'all' shows both and also asks
   * runningTiles for the steps, which 'summary' doesn't.
   */
  section?: 'all' | 'summary' | 'sensors';
}

/** What is known of a run. */
export function RunningMetricsPanel({
  metrics,
  selection = false,
  section = 'all',
}: RunningMetricsPanelProps) {
  const styles = useWorkoutSummaryStyles(sheet);
  // Held by the panel because the button that opens the guide and the sheet that closes it are
  // siblings.
  const [guideOpen, setGuideOpen] = useState(false);
  // Decides on the tables, on the note about unavailable sensors and on their list in the guide,
  // so a summary doesn't mention sensors that it wouldn't show.
  const sensors = section !== 'summary';
  // A sensor is in present once one of its figures is known and gets a table; the others come as
  // names in missing, for the guide to list.
  const { present, missing } = readRunningSensors(metrics);
  // Without a selection the second entry is false, or undefined had it no value, and is filtered
  // out before joining, so no dot is left at the end. The same pattern makes the titles of the
  // sensors.
  const title = [t('runningMetrics.title'), selection && t('native.nc83c9020a828')];
  return (
    <NeumorphicSurface entrance radius={22} style={styles.wide} innerStyle={styles.card}>
      <Row style={styles.head}>
        <DataText accessibilityRole="header" style={styles.title}>
          {title.filter(Boolean).join(' · ')}
        </DataText>
        <GuideButton onPress={() => setGuideOpen(true)} />
      </Row>
      {section !== 'sensors' && <Tiles tiles={runningTiles(metrics, section === 'all')} />}
      {sensors &&
        present.map((sensor) => (
          <SensorTable
            key={sensor.key}
            sensor={sensor}
            estimated={sensor.key === 'stride_length' && metrics?.stride_length_estimated === true}
          />
        ))}
      {sensors && missing.length > 0 && (
        <DataText style={styles.muted}>{t('runningMetrics.unavailable')}</DataText>
      )}
      <Sheet
        visible={guideOpen}
        title={t('runningMetrics.guide')}
        onClose={() => setGuideOpen(false)}
      >
        <Copy>{t('runningMetrics.cadenceHelp')}</Copy>
        <Copy>{t('runningMetrics.missingHelp')}</Copy>
        {sensors && missing.length > 0 && <Copy muted>{missing.join(' · ')}</Copy>}
        <Copy>{t('runningMetrics.loadHelp')}</Copy>
        {metrics?.load && (
          <Copy>
            {t(`runningMetrics.${metrics.load.grade_adjusted ? 'gradeAdjusted' : 'noGrade'}`)}
          </Copy>
        )}
      </Sheet>
    </NeumorphicSurface>
  );
}

/**
 * The icon alone says nothing to a screen reader, so the label carries the guide's title. The
 * style is a function because it depends on whether the button is held down.
 */
function GuideButton({ onPress }: { onPress: () => void }) {
  const theme = useWorkoutSummaryTheme();
  const styles = useWorkoutSummaryStyles(sheet);
  return (
    <PressTarget
      accessibilityLabel={t('runningMetrics.guide')}
      onPress={onPress}
      style={({ pressed }) => [styles.guide, pressed && styles.pressed]}
    >
      <Icon name="ion/information-circle-outline" size={22} color={theme.textSecondary} />
    </PressTarget>
  );
}

/**
 * Tiles wrap in rows of three. The label is the React key, so no two tiles may share one. A tile
 * with a dash for its value shows no unit, but a space keeps that line in place, so that the tile
 * is as high as its neighbours.
 */
function Tiles({ tiles }: { tiles: readonly RunningTile[] }) {
  const theme = useWorkoutSummaryTheme();
  const styles = useWorkoutSummaryStyles(sheet);
  return (
    <Row style={styles.tiles}>
      {tiles.map(({ icon, label, value, unit }) => (
        <View key={label} style={styles.place}>
          <View style={styles.tile}>
            <Icon name={icon} size={18} color={theme.pink} />
            <DataText style={styles.label}>{label}</DataText>
            <DataText selectable style={styles.value}>
              {value}
            </DataText>
            <DataText style={styles.unit}>{value === '—' ? ' ' : unit || ' '}</DataText>
          </View>
        </View>
      ))}
    </Row>
  );
}

/**
 * Lowest, average and highest figure side by side. A sensor may know only some of them: one with
 * just an average shows a dash on either side, and the unit stays under all three. The panel sets
 * estimated for the stride length only, and only when the metrics say exactly true.
 */
function SensorTable({ sensor, estimated }: { sensor: SensorFigures; estimated: boolean }) {
  const theme = useWorkoutSummaryTheme();
  const styles = useWorkoutSummaryStyles(sheet);
  const title = [sensor.title, estimated && t('runningMetrics.estimated')];
  return (
    <View style={styles.sensor}>
      <Row style={styles.sensorHead}>
        <Icon name={sensor.icon} size={16} color={theme.pink} />
        <DataText style={styles.sensorTitle}>{title.filter(Boolean).join(' · ')}</DataText>
      </Row>
      <Row>
        {(['min', 'avg', 'max'] as const).map((name) => (
          <View key={name} style={styles.figure}>
            <DataText style={styles.label}>{t(`workoutDetail.summary.${name}`)}</DataText>
            <DataText selectable style={styles.value}>
              {sensor[name] ?? '—'}
            </DataText>
            <DataText style={styles.unit}>{sensor.unit}</DataText>
          </View>
        ))}
      </Row>
    </View>
  );
}

/**
 * Tiles and sensor tables share this one sheet, so a change to label, value or unit shows in both.
 */
const sheet = (theme: WorkoutSummaryTheme) => {
  // Spread into tile and sensor, to give both the same corners and background. The tiles' gaps
  // come from place: its padding of 4 on each side puts 8 between neighbours, and the margin of -4
  // on the row takes the outer 4 back, so the tiles line up with the card's edge. A gap on the row
  // instead would make three thirds too wide for one line.
  const box = { borderRadius: 14, backgroundColor: theme.surfaceInset };
  return StyleSheet.create({
    wide: { alignSelf: 'stretch' },
    card: { gap: 10, padding: 14 },
    head: { justifyContent: 'space-between', gap: 8 },
    title: {
      flex: 1,
      fontFamily: xeltoFonts.bold,
      fontSize: 15,
      lineHeight: 24,
      color: theme.textPrimary,
    },
    guide: { margin: -8 },
    pressed: { opacity: 0.6 },
    tiles: { flexWrap: 'wrap', alignItems: 'stretch', margin: -4 },
    place: { width: `${100 / 3}%`, padding: 4 },
    tile: { ...box, flex: 1, alignItems: 'center', gap: 3, padding: 8 },
    label: {
      flexGrow: 1,
      fontSize: 10,
      lineHeight: 15,
      textAlign: 'center',
      color: theme.textSecondary,
    },
    value: {
      fontFamily: xeltoFonts.bold,
      fontSize: 15,
      lineHeight: 22,
      textAlign: 'center',
      writingDirection: 'ltr',
      color: theme.textPrimary,
    },
    unit: { fontSize: 9, lineHeight: 14, textAlign: 'center', color: theme.textMuted },
    sensor: { ...box, gap: 6, padding: 10 },
    sensorHead: { gap: 6 },
    sensorTitle: {
      flexShrink: 1,
      fontFamily: xeltoFonts.bold,
      fontSize: 12,
      lineHeight: 19,
      color: theme.textPrimary,
    },
    figure: { flex: 1, minWidth: 0, alignItems: 'center' },
    muted: { fontSize: 11, lineHeight: 18, color: theme.textMuted },
  });
};
