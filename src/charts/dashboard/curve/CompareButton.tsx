/*
 * Shows on a button which days a curve is compared with, and opens a bottom sheet in which others
 * can be chosen. Whether the sheet is open is the one state kept here; the preset and the dates
 * come from the parent. A choice travels from PdcCompareRangeControls through `onApply` to the
 * parent, whose new props then change the text on the button.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { NmLoader } from '#/design/sheets/NmLoader';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { dayCount } from '#/locale/dayCount';
import { PdcCompareRangeControls } from './PdcCompareRangeControls';
import { type ComparePreset, PDC_LABELS } from './peakTypes';

interface CompareButtonProps {
  /**
   * Gives the button its text only. PdcCompareRangeControls works out its own preset from the
   * three dates below, so preset and dates must belong together.
   */
  preset: ComparePreset;
  compareStart: string;
  compareEnd: string;
  rangeEndDate: string;
  /** The curve of those days is on its way. */
  loading?: boolean;
  onApply?: (preset: ComparePreset, range?: CurveDateRange) => void;
}

/** Says with which days a curve is compared, and lets the user choose others. */
export function CompareButton({ preset, loading, onApply, ...compared }: CompareButtonProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const [open, setOpen] = useState(false);
  // A number of days is worded by `dayCount`, while 'all' and 'custom' have their names in
  // PDC_LABELS.
  const range = typeof preset === 'number' ? dayCount(preset) : PDC_LABELS.range(preset);
  return (
    <>
      <PressTarget
        accessibilityLabel={`${PDC_LABELS.compare} ${range}`}
        expanded={open}
        aria-busy={loading}
        onPress={() => setOpen(true)}
        style={[styles.button, row, { borderColor: theme.hairline }]}
      >
        <ChartText style={[styles.text, { color: theme.text }]}>{range}</ChartText>
        <View style={styles.sign}>
          {loading ? (
            <NmLoader decorative size="xs" accentColor={theme.accentText} />
          ) : (
            <Icon name="ion/chevron-down" size={14} color={theme.textMuted} />
          )}
        </View>
      </PressTarget>
      <DSBottomSheet visible={open} onClose={() => setOpen(false)} title={PDC_LABELS.compare}>
        <PdcCompareRangeControls
          {...compared}
          onApply={(...chosen) => {
            // Closes for a preset and for custom days alike, and also when the parent gave no
            // `onApply`. The arguments go on unchanged, with the range that comes along for
            // 'custom'.
            setOpen(false);
            onApply?.(...chosen);
          }}
        />
      </DSBottomSheet>
    </>
  );
}

const styles = StyleSheet.create({
  button: { gap: 2, paddingHorizontal: 10, borderWidth: 1, borderRadius: 12 },
  // The loader is wider than the chevron, and the button stays as it is.
  sign: { width: 24, alignItems: 'center' },
  text: { fontSize: 13, lineHeight: 20, fontWeight: '700' },
});
