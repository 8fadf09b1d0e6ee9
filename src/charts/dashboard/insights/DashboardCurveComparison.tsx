import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { XeltoSwitch } from '#/design/controls/XeltoSwitch';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { CurveRangeForm } from '../curve/CurveRangeForm';
import { type CurveOffset, curveRangeLabel, DASHBOARD_CURVE_OFFSETS } from '../curve/compareRange';

export type CurvePreset = CurveOffset | 'custom';

const PRESETS: readonly CurvePreset[] = ['previous', ...DASHBOARD_CURVE_OFFSETS, 'custom'];

const presetLabel = (preset: CurvePreset): string => t(`charts.dashboardCurve.offsets.${preset}`);

interface DashboardCurveComparisonProps {
  enabled: boolean;
  onEnabledChange: (enabled: boolean) => void;
  preset: CurvePreset;
  /** The days that are compared with. */
  range: CurveDateRange;
  onPreset: (preset: CurveOffset) => void;
  onCustom: (range: CurveDateRange) => void;
  loading: boolean;
  error: boolean;
  empty: boolean;
  onRetry: () => void;
}

/** Whether a curve is compared with the past, and with which part of it. */
export function DashboardCurveComparison({
  enabled,
  onEnabledChange,
  loading,
  error,
  empty,
  onRetry,
  ...choice
}: DashboardCurveComparisonProps) {
  const theme = useXeltoTheme();
  const title = t('charts.dashboardCurve.compare');
  return (
    <View style={[styles.control, { borderTopColor: theme.hairline }]}>
      <XeltoSwitch label={title} value={enabled} onValueChange={onEnabledChange} />
      {enabled && <RangeButton {...choice} title={title} />}
      {enabled && (loading || error || empty) && (
        <LoadingContent
          loading={loading}
          renderContent={() =>
            error ? (
              <PressTarget onPress={onRetry}>
                <ChartText style={[styles.line, { color: theme.accentText }]}>
                  {t('charts.dashboardCurve.retry')}
                </ChartText>
              </PressTarget>
            ) : (
              <ChartText style={[styles.line, { color: theme.textMuted }]}>
                {t('charts.dashboardCurve.noComparison')}
              </ChartText>
            )
          }
        />
      )}
    </View>
  );
}

interface RangeButtonProps
  extends Pick<DashboardCurveComparisonProps, 'preset' | 'range' | 'onPreset' | 'onCustom'> {
  title: string;
}

function RangeButton({ title, preset, range, onPreset, onCustom }: RangeButtonProps) {
  const theme = useXeltoTheme();
  const { row, textAlign } = useAppLayout();
  const [open, setOpen] = useState(false);
  const [custom, setCustom] = useState(false);
  const close = () => setOpen(false);
  const choice = preset === 'custom' ? curveRangeLabel(range) : presetLabel(preset);
  return (
    <>
      <PressTarget
        accessibilityLabel={`${title} · ${choice}`}
        expanded={open}
        onPress={() => {
          setCustom(preset === 'custom');
          setOpen(true);
        }}
        style={[styles.range, row, { borderColor: theme.hairline }]}
      >
        <ChartText style={[styles.choice, { color: theme.text, textAlign }]}>{choice}</ChartText>
        <Icon name="ion/chevron-down" size={14} color={theme.textMuted} />
      </PressTarget>
      <DSBottomSheet visible={open} onClose={close} title={title} subtitle={curveRangeLabel(range)}>
        <View accessibilityRole="radiogroup">
          {PRESETS.map((each) => (
            <Preset
              key={each}
              label={presetLabel(each)}
              chosen={each === preset}
              onPress={() => {
                setCustom(each === 'custom');
                if (each === 'custom') return;
                close();
                onPreset(each);
              }}
            />
          ))}
        </View>
        {custom && (
          <CurveRangeForm
            range={range}
            onApply={(days) => {
              close();
              onCustom(days);
            }}
          />
        )}
      </DSBottomSheet>
    </>
  );
}

interface PresetProps {
  label: string;
  chosen: boolean;
  onPress: () => void;
}

function Preset({ label, chosen, onPress }: PresetProps) {
  const theme = useXeltoTheme();
  const { row, textAlign } = useAppLayout();
  return (
    <PressTarget
      accessibilityRole="radio"
      accessibilityLabel={label}
      checked={chosen}
      onPress={onPress}
      style={[styles.preset, row, chosen && { backgroundColor: theme.accentSoft }]}
    >
      <ChartText
        style={[styles.title, { color: chosen ? theme.accentText : theme.text, textAlign }]}
      >
        {label}
      </ChartText>
      {chosen && <Icon name="ion/checkmark" size={18} color={theme.accentText} />}
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  control: { gap: 8, paddingTop: 8, borderTopWidth: StyleSheet.hairlineWidth },
  title: { flex: 1, fontSize: 13, lineHeight: 20, fontWeight: '700' },
  range: {
    alignSelf: 'stretch',
    gap: 6,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 12,
  },
  choice: { flex: 1, fontSize: 12, lineHeight: 20 },
  line: { fontSize: 12, lineHeight: 20, textAlign: 'center' },
  preset: { alignSelf: 'stretch', paddingHorizontal: 12, borderRadius: 12 },
});
