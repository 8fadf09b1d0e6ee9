/*
 * Offers the presets for a comparison in two rows of segments, and a sheet with two free days
 * behind 'custom'. Which segment is marked isn't stored but worked out from the dates on each
 * render, so the marking follows the parent. A preset goes to `onApply` at once; custom days go
 * there after they were confirmed in CurveRangeForm.
 */
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { useXeltoTheme } from '#/design/theme/provider';
import { useLocale } from '#/locale/useLocale';
import { CurveRangeForm } from './CurveRangeForm';
import { detectComparePreset } from './compareRange';
import { type ComparePreset, PDC_COMPARE_PRESET_DAYS, PDC_LABELS } from './peakTypes';

interface PdcCompareRangeControlsProps {
  compareStart: string;
  compareEnd: string;
  /** The presets count back from here. */
  rangeEndDate: string;
  loading?: boolean;
  /** The days come with "custom" only. */
  onApply: (preset: ComparePreset, range?: CurveDateRange) => void;
}

/**
 * The first four day presets fill the upper row, the rest share the lower one with 'all' and
 * 'custom'. This is built once on loading and holds bare values; their names are looked up while
 * rendering.
 */
const ROWS: readonly (readonly ComparePreset[])[] = [
  PDC_COMPARE_PRESET_DAYS.slice(0, 4),
  [...PDC_COMPARE_PRESET_DAYS.slice(4), 'all', 'custom'],
];

/** With which days a peak curve is compared. */
export function PdcCompareRangeControls({
  compareStart,
  compareEnd,
  rangeEndDate,
  loading = false,
  onApply,
}: PdcCompareRangeControlsProps) {
  const { accent } = useXeltoTheme();
  useLocale();
  // Also part of the form's key, so opening and closing mount it anew and days picked but not
  // applied are forgotten.
  const [choosing, setChoosing] = useState(false);
  const chosen = detectComparePreset(compareStart, compareEnd, rangeEndDate);
  // Cuts off a time of day, '2025-02-01T08:00' to '2025-02-01'. The form compares these as text,
  // and with the time left on the start, the same day on both sides would count as start after
  // end.
  const range = { start: compareStart.slice(0, 10), end: compareEnd.slice(0, 10) };
  return (
    <Row style={styles.controls}>
      <View style={styles.rows}>
        {ROWS.map((presets) => (
          <DSSegmented
            key={presets[0]}
            size="sm"
            options={presets.map((value) => ({ value, label: PDC_LABELS.range(value) }))}
            value={chosen}
            onChange={(preset) => (preset === 'custom' ? setChoosing(true) : onApply(preset))}
          />
        ))}
      </View>
      {loading && <ActivityIndicator size="small" color={accent} />}
      <DSBottomSheet
        visible={choosing}
        onClose={() => setChoosing(false)}
        title={PDC_LABELS.customRangeTitle}
      >
        <CurveRangeForm
          // Other days may come in while it is open.
          key={`${choosing} ${range.start} ${range.end}`}
          range={range}
          onApply={(days) => {
            // Closes this sheet before reporting, as the parent may close the one around it in
            // answer.
            setChoosing(false);
            onApply('custom', days);
          }}
        />
      </DSBottomSheet>
    </Row>
  );
}

const styles = StyleSheet.create({
  controls: { gap: 8 },
  rows: { flex: 1, gap: 6 },
});
