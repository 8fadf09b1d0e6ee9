import { StyleSheet } from 'react-native';
import { useSeenColor } from '#/charts/render/palette';
import { DSFilterChip } from '#/design/controls/DSFilterChip';
import { XeltoSwitch } from '#/design/controls/XeltoSwitch';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { SERIES, type SeriesKey, seriesLabel } from '../chart/series';
import { formatStructureOffset } from '../map/preferences';
import type { SampledWorkout } from '../samples/sampledWorkout';
import { SettingsDialog } from './SettingsDialog';
import { SmoothingSlider } from './SmoothingSlider';
import type { AnalysisSettings } from './useAnalysisSettings';

interface ChartSettingsProps {
  visible: boolean;
  onClose: () => void;
  settings: AnalysisSettings;
  samples: SampledWorkout;
  /** There is a plan to draw. */
  hasStructure: boolean;
  hasWeight: boolean;
}

const CHIPS: readonly SeriesKey[] = ['power', 'hr', 'speed', 'cadence', 'elevation'];

/** What the chart of a workout shows, and how. It stays open while its controls are used. */
export function ChartSettings({
  settings,
  samples,
  hasStructure,
  hasWeight,
  ...dialog
}: ChartSettingsProps) {
  const theme = useXeltoTheme();
  const seen = useSeenColor();
  const text = [styles.text, { color: theme.text }];
  return (
    <SettingsDialog {...dialog} title={t('native.n7e53933bfdbd')}>
      <XeltoSwitch
        label={t('analysisLayout.zoomTogether')}
        value={settings.autoZoomOnSelection}
        onValueChange={settings.setAutoZoom}
      />
      {hasStructure && settings.structureOn && <StructureOffset settings={settings} />}
      <SmoothingSlider value={settings.smoothLevel} onCommit={settings.setSmoothLevel} />
      <DataText style={text}>{t('native.n4d41d6a5c1e8')}</DataText>
      <Row style={styles.chips}>
        {CHIPS.map((key) => (
          <DSFilterChip
            key={key}
            label={seriesLabel(key, samples)}
            toneColor={seen(SERIES.find((series) => series.key === key)?.color ?? '')}
            active={settings.visible[key]}
            onPress={() => settings.toggleChartSeries(key)}
          />
        ))}
        <DSFilterChip
          label="W/kg"
          active={settings.powerUnit === 'wkg'}
          disabled={!hasWeight}
          onPress={settings.togglePowerUnit}
        />
        {hasStructure && (
          <DSFilterChip
            label={t('native.n562564a81c69')}
            active={settings.structureOn}
            onPress={settings.toggleStructure}
          />
        )}
      </Row>
    </SettingsDialog>
  );
}

const STEP_SECONDS = 30;

/** Moves the plan along the recording. */
function StructureOffset({ settings }: { settings: AnalysisSettings }) {
  const theme = useXeltoTheme();
  const { structureOffsetSec: offset, shiftStructureOffset, resetStructureOffset } = settings;
  const moved = offset !== 0;
  const step = (seconds: number) => (
    <PressTarget
      accessibilityLabel={`${t('native.n562564a81c69')} ${formatStructureOffset(seconds)}`}
      onPress={() => shiftStructureOffset(seconds)}
    >
      <Icon
        name={seconds < 0 ? 'ion/chevron-back' : 'ion/chevron-forward'}
        size={22}
        color={theme.text}
      />
    </PressTarget>
  );
  return (
    // The time of the chart runs to the right in every language.
    <Row rtl={false} style={styles.offset}>
      {step(-STEP_SECONDS)}
      <PressTarget
        disabled={!moved}
        onPress={resetStructureOffset}
        style={[styles.pill, { backgroundColor: moved ? theme.accent : theme.control }]}
      >
        <DataText style={[styles.text, { color: moved ? theme.onAccent : theme.text }]}>
          {moved ? formatStructureOffset(offset) : t('native.n562564a81c69')}
        </DataText>
      </PressTarget>
      {step(STEP_SECONDS)}
    </Row>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: 13, lineHeight: 21 },
  chips: { flexWrap: 'wrap', gap: 8 },
  offset: { justifyContent: 'center', gap: 8 },
  pill: { minWidth: 110, paddingHorizontal: 16, borderRadius: 24 },
});
