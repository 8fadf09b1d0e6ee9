import { type ReactNode, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { ChartFullScreen } from '#/charts/render/panel/ChartFullScreen';
import { DSButton } from '#/design/controls/DSButton';
import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme, XeltoThemeProvider } from '#/design/theme/provider';
import { graphite } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { SecToHMS } from '#/workout-model/clock';
import { cardStyle } from '../cardStyle';
import { type StreamHover, useHoverData } from '../chart/hover';
import { MobileWorkoutStreamChart, type StreamChartProps } from '../chart/MobileWorkoutStreamChart';
import { WorkoutMapMetricRow } from '../chart/WorkoutMapMetricRow';
import { WORKOUT_MAP_CHROME } from '../map/chrome';

interface StreamSectionProps {
  chart: Omit<StreamChartProps, 'onHoverIndex' | 'onHoverData' | 'chartHeight'>;
  hover: StreamHover;
  loading: boolean;
  /** In place of the chart. */
  failure?: ReactNode;
  onClear: () => void;
  onSettings: () => void;
}

/** What was recorded over the time, with what the finger is on; also in full screen. */
export function StreamSection(props: StreamSectionProps) {
  const { chart, hover, loading, failure, onClear, onSettings } = props;
  useLocale();
  const theme = useXeltoTheme();
  const { width, height } = useWindowDimensions();
  const [full, setFull] = useState(false);
  const leaveChartFullscreen = () => {
    hover.index.set(null);
    hover.data.set(null);
    setFull(false);
  };
  const stream = (chartHeight?: number) => (
    <View>
      <MobileWorkoutStreamChart
        {...chart}
        onHoverIndex={hover.index.set}
        onHoverData={hover.data.set}
        chartHeight={chartHeight}
      />
      {chart.selection && (
        <PressTarget
          accessibilityLabel={t('native.n5cddf0e48fc7')}
          onPress={onClear}
          style={styles.clear}
        >
          <View style={[styles.clearFace, { backgroundColor: theme.surfaceSunken }]}>
            <Icon name="ion/close" size={18} color={theme.text} />
          </View>
        </PressTarget>
      )}
    </View>
  );
  return (
    <DSGlassSurface entrance style={[cardStyle(theme), styles.card]}>
      <Row style={styles.bar}>
        <BarButton
          icon="mci/tune"
          label={t('native.n7e53933bfdbd')}
          color={theme.text}
          onPress={onSettings}
        />
        <Heading style={styles.title}>{t('analysisLayout.timeline')}</Heading>
        <BarButton
          icon="mci/fullscreen"
          label={t('native.n12c15b5fe159')}
          color={theme.text}
          onPress={() => setFull(true)}
        />
      </Row>
      <View style={styles.readout}>
        <ChartHoverReadout
          hover={hover}
          hint={
            <DataText style={[styles.hint, { color: theme.textSubtle }]}>
              {t('native.n9b70de77dcb7')}
            </DataText>
          }
        />
      </View>
      <LoadingContent
        loading={loading}
        renderContent={() => (
          <View style={{ minHeight: 0.22 * height }}>{failure ?? stream()}</View>
        )}
      />
      <ChartFullScreen
        visible={full}
        onClose={leaveChartFullscreen}
        background={graphite.canvas}
        label={t('analysisLayout.timeline')}
      >
        <XeltoThemeProvider theme="dark">
          <Row style={styles.bar}>
            <BarButton
              icon="mci/tune"
              label={t('native.n7e53933bfdbd')}
              color={WORKOUT_MAP_CHROME.fg}
              onPress={() => {
                leaveChartFullscreen();
                onSettings();
              }}
            />
            <View style={styles.rest}>
              <ChartHoverReadout hover={hover} />
            </View>
            <BarButton
              ref={wayOut}
              icon="mci/fullscreen-exit"
              label={t('native.ncc8a40ff3e26')}
              color={WORKOUT_MAP_CHROME.fg}
              onPress={leaveChartFullscreen}
            />
          </Row>
          <View style={styles.full}>{stream(0.78 * Math.min(width, height))}</View>
        </XeltoThemeProvider>
      </ChartFullScreen>
    </DSGlassSurface>
  );
}

/** Follows the finger by itself: the chart stays as it is. */
function ChartHoverReadout({ hover, hint }: { hover: StreamHover; hint?: ReactNode }) {
  const data = useHoverData(hover);
  if (!data) return hint;
  const time = {
    key: 'time',
    label: t('native.n9699c34220a4'),
    value: SecToHMS(data.timeSeconds),
  };
  return <WorkoutMapMetricRow rows={[time, ...data.rows]} />;
}

interface BarButtonProps extends Pick<PressTargetProps, 'ref'> {
  icon: IconName;
  label: string;
  color: string;
  onPress: () => void;
}

const BarButton = ({ ref, icon, label, color, onPress }: BarButtonProps) => (
  <PressTarget ref={ref} accessibilityLabel={label} onPress={onPress}>
    <Icon name={icon} size={22} color={color} />
  </PressTarget>
);

/** Says that the samples didn't come, and asks for them again. */
export function StreamFailure({ onRetry }: { onRetry?: () => void }) {
  const theme = useXeltoTheme();
  return (
    <View style={styles.failure}>
      <DataText accessibilityRole="alert" style={[styles.hint, { color: theme.text }]}>
        {t('native.n52a856081f5c')}
      </DataText>
      {onRetry && (
        <DSButton variant="secondary" label={t('native.n8ea79cd585d1')} onPress={onRetry} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 4, padding: 8 },
  bar: { gap: 8 },
  title: { flex: 1, fontSize: 14, lineHeight: 22, textAlign: 'center' },
  rest: { flex: 1, minWidth: 0 },
  readout: { minHeight: 40, justifyContent: 'center' },
  hint: { fontSize: 12, lineHeight: 20, textAlign: 'center' },
  full: { paddingHorizontal: 8 },
  clear: { position: 'absolute', top: 0, right: 0 },
  clearFace: {
    width: 30,
    height: 30,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
  },
  failure: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 16 },
});
