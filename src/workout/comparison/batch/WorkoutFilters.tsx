/*
 * Shows the two filters for the workouts on offer: a row of athletes, and a choice of time window
 * with date buttons for a range of one's own. It holds no state; the parent passes in the current
 * filter and window together with the days that window covers, and gets each change through
 * onFilter or onWindow. The row of athletes is left out when the list is empty.
 */
import { StyleSheet } from 'react-native';
import type { Athlete } from '#/backend/types';
import { DateButtons } from '#/charts/dashboard/range/DateButtons';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import {
  type CurveDateRange,
  formatDateForApi,
  isoToJalaliPicker,
} from '#/charts/render/kit/pickerDates';
import { DSFilterChip } from '#/design/controls/DSFilterChip';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { ScrollingStrip } from '#/design/controls/ScrollingStrip';
import { useAppLayout } from '#/design/layout';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { athleteName } from '#/shell/chrome/athleteName';

/** So many days back from today, or days of the user's choice. */
export type BatchWindow = number | CurveDateRange;

/**
 * The day counts are also the values of the segments, so they must differ from one another and
 * from 0, which marks the user's own range.
 */
const BATCH_WINDOW_PRESETS = [
  { days: 7, label: 'display.s92a2806bdee4' },
  { days: 14, label: 'display.s6be85c056a40' },
  { days: 30, label: 'display.s2383650f4533' },
  { days: 90, label: 'display.sa8879ca1b534' },
  { days: 180, label: 'display.sbd01398232a8' },
  { days: 365, label: 'display.sb9d5b8c48d31' },
] as const;

interface WorkoutFiltersProps {
  /** Among whom a coach chooses. */
  athletes: readonly Athlete[];
  /** An athlete's id, or "all". */
  filter: string;
  onFilter: (filter: string) => void;
  window: BatchWindow;
  /** The days of the window. */
  range: CurveDateRange;
  /**
   * Gets a number for a preset, or a full range. Changing one date sends the other along
   * unchanged, and the order of the two is not checked here; useCandidates reads nothing for a
   * range that starts after its end.
   */
  onWindow: (window: BatchWindow) => void;
}

/** Whose workouts are offered, and from when. */
export function WorkoutFilters({
  athletes,
  filter,
  onFilter,
  window,
  range,
  onWindow,
}: WorkoutFiltersProps) {
  const { isRtl } = useLocale();
  // A range has no number to mark a segment with, so 0 takes its place in the control. Since 0 is
  // falsy, choosing that segment hands over the current range: someone who switches from 30 days
  // begins with those same 30 days and adjusts them.
  const custom = typeof window !== 'number';
  // Ids become text because the filter is text, and "all" comes first as the one value that is no
  // id.
  const people = [
    { value: 'all', label: t('native.nfdca9a4dc0b5') },
    ...athletes.map((each) => ({ value: String(each.id), label: athleteName(each) })),
  ];
  return (
    <ChartNeuCard>
      {athletes.length > 0 && (
        <>
          <Label>{t('native.n0a12fb4ffc71')}</Label>
          <ScrollingStrip fromEnd={isRtl}>
            <Row accessibilityRole="radiogroup" style={styles.chips}>
              {people.map(({ value, label }) => (
                <DSFilterChip
                  key={value}
                  accessibilityRole="radio"
                  label={label}
                  active={value === filter}
                  onPress={() => onFilter(value)}
                />
              ))}
            </Row>
          </ScrollingStrip>
        </>
      )}
      <Label>{t('native.n08047cb3b52f')}</Label>
      <DSSegmented
        scrollable
        size="sm"
        accessibilityLabel={t('native.n08047cb3b52f')}
        options={[
          ...BATCH_WINDOW_PRESETS.map(({ days, label }) => ({ value: days, label: t(label) })),
          { value: 0, label: t('native.nba9227f6c947') },
        ]}
        value={custom ? 0 : window}
        onChange={(days) => onWindow(days || range)}
      />
      {custom && (
        <DateButtons
          start={isoToJalaliPicker(range.start)}
          end={isoToJalaliPicker(range.end)}
          onStartChange={(date) => onWindow({ ...range, start: formatDateForApi(date) })}
          onEndChange={(date) => onWindow({ ...range, end: formatDateForApi(date) })}
        />
      )}
    </ChartNeuCard>
  );
}

/**
 * Sets the text alignment from the app layout, so the captions follow the direction of the layout.
 */
function Label({ children }: { children: string }) {
  const { textMuted } = useXeltoTheme();
  const { textAlign } = useAppLayout();
  return <DataText style={[styles.label, { color: textMuted, textAlign }]}>{children}</DataText>;
}

const styles = StyleSheet.create({
  chips: { gap: 8 },
  label: { fontSize: 12, lineHeight: 20 },
});
