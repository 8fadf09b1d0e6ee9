/*
 * Lets the user choose the days of a chart, either from a row of presets or by two dates. One call
 * renders one part, so a screen that wants both places the component twice with the same values.
 * It holds no state: choices go out through the callbacks and come back as props.
 */
import { StyleSheet, useWindowDimensions } from 'react-native';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { besideContent } from '#/design/layout';
import { t } from '#/locale/translate';
import { DateButtons } from './DateButtons';
import { type ChosenRange, CUSTOM_RANGE, RANGE_OPTIONS } from './ranges';

interface ChartDateRangeControlsProps extends ChosenRange {
  onRangeChange: (range: number) => void;
  onCustomStartChange: (date: string) => void;
  onCustomEndChange: (date: string) => void;
  /** "custom" has the dates, which only a custom range needs. */
  part?: 'presets' | 'custom';
}

/** Which days a chart shows. Screens may put its two parts in different places. */
export function ChartDateRangeControls({
  range,
  customStart,
  customEnd,
  onRangeChange,
  onCustomStartChange,
  onCustomEndChange,
  part = 'presets',
}: ChartDateRangeControlsProps) {
  // The hook runs before the parts divide, so both call the same hooks.
  const marginHorizontal = besideContent(useWindowDimensions().width);
  if (part === 'custom') {
    // Gives nothing for a preset, so a screen can leave this part in place.
    return range === CUSTOM_RANGE ? (
      <DateButtons
        start={customStart}
        end={customEnd}
        onStartChange={onCustomStartChange}
        onEndChange={onCustomEndChange}
      />
    ) : null;
  }
  return (
    <DSSegmented<number>
      scrollable
      size="sm"
      accessibilityLabel={t('native.n08047cb3b52f')}
      options={RANGE_OPTIONS.map(({ value, label }) => ({ value, label: t(label) }))}
      value={range}
      onChange={onRangeChange}
      style={[styles.presets, { marginHorizontal }]}
    />
  );
}

const styles = StyleSheet.create({ presets: { flexGrow: 0 } });
