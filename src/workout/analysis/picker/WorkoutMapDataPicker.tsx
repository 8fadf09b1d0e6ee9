/*
 * Lists the laps or the peaks of a workout as rows that can be pressed to choose a stretch of the
 * recording. Both lists go the same way: rows are built from the workout and its samples,
 * markedRow finds the place of the one that fits the selection, and a press hands the row and its
 * tab to onRowClick. The selection and the active tab belong to the parent, and only the unit of
 * power is kept here. Rows without a range get no onPress and so can't be chosen.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { WorkoutRecord } from '#/backend/types';
import { DSFilterChip } from '#/design/controls/DSFilterChip';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { SecToHMS } from '#/workout-model/clock';
import { isRunningWorkout, runningLapPace } from '#/workout-model/running';
import { lapDurationSec, lapTitle } from '../rows/laps';
import { listedLaps, markedRow } from '../rows/listedRows';
import { formatPeakSelectionTitle, resolvePeakPickerTab } from '../rows/peaks';
import {
  LAPS_TAB,
  type LapModalRow,
  type ListedRow,
  type PeakModalRow,
  type PickerTab,
  POWER_TAB,
} from '../rows/types';
import type { SampledWorkout } from '../samples/sampledWorkout';
import type { AnalysisSelection } from '../selection';
import { columnStyle, PickerRow } from './PickerRow';
import { formatPeakValue, type PowerUnit } from './peakValue';
import { DATA_PICKER_TABS, peakLists, peakTabLabel } from './pickerTabs';

interface ListProps {
  /** Its laps or peaks are listed. */
  workout?: WorkoutRecord | null;
  samples: SampledWorkout;
  selection: AnalysisSelection | null;
  /** Called with rows only that the recording has samples for. */
  onRowClick: (row: ListedRow<LapModalRow | PeakModalRow>, tab: PickerTab) => void;
}

interface WorkoutMapDataPickerProps extends ListProps {
  only: 'laps' | 'peaks';
  /** Of the peaks; one without rows gives way to the first that has some. */
  activeTab?: PickerTab;
  /**
   * Called when a tab is pressed. The shown tab follows from activeTab alone, so a press changes
   * nothing unless the parent answers with a new activeTab.
   */
  onTabChange?: (tab: PickerTab) => void;
  /**
   * Needed for W/kg only where a peak brings no such value of its own.
   */
  weightKg?: number | null;
}

/** The laps or the peaks of a workout; a press chooses the stretch that one covers. */
export function WorkoutMapDataPicker({ only, ...props }: WorkoutMapDataPickerProps) {
  useLocale();
  return (
    <View style={styles.list}>{only === 'laps' ? <Laps {...props} /> : <Peaks {...props} />}</View>
  );
}

/**
 * The headings and the pace of each row hang on the same running flag, so the two fixed columns
 * appear and vanish together with what stands above them.
 */
function Laps({ workout, samples, selection, onRowClick }: ListProps) {
  const { textMuted } = useXeltoTheme();
  const running = isRunningWorkout(workout);
  const rows = listedLaps(samples, workout?.details?.lap_data);
  if (rows.length === 0) return <Nothing />;
  const marked = markedRow(rows, selection);
  // The style that is passed comes last and so wins over the common ones: the first heading
  // stretches, the others take the width of the columns in PickerRow.
  const head = (label: string, style: object): ReactNode => (
    <DataText style={[styles.head, { color: textMuted }, style]}>{label}</DataText>
  );
  return (
    <>
      {running && (
        <Row style={styles.heads}>
          {head(t('analysisLayout.laps'), styles.rest)}
          {head(t('native.n9699c34220a4'), columnStyle)}
          {head(`${t('runningMetrics.paceLabel')}\nmin/km`, columnStyle)}
        </Row>
      )}
      {rows.map((each, at) => {
        // A timer time of 0 counts as known, since ?? passes on only for null and undefined. If
        // lapDurationSec has nothing either, the row shows MISSING.
        const seconds = each.row.total_timer_time ?? lapDurationSec(each.row);
        return (
          <PickerRow
            // biome-ignore lint/suspicious/noArrayIndexKey: laps are known by their places
            key={at}
            title={lapTitle(each.row)}
            value={seconds == null ? MISSING : SecToHMS(Number(seconds))}
            pace={running ? runningLapPace(each.row) : undefined}
            selected={at === marked}
            onPress={each.range ? () => onRowClick(each, LAPS_TAB) : undefined}
          />
        );
      })}
    </>
  );
}

function Peaks({
  workout,
  samples,
  selection,
  onRowClick,
  activeTab = POWER_TAB,
  onTabChange,
  weightKg,
}: Omit<WorkoutMapDataPickerProps, 'only'>) {
  // Held here and not beside the chips, so the choice outlasts a visit to another tab. Changing
  // from peaks to laps and back unmounts Peaks, and it starts with W again.
  const [powerUnit, setPowerUnit] = useState<PowerUnit>('W');
  const running = isRunningWorkout(workout);
  const lists = peakLists(samples, workout);
  const counts = lists.map(({ length }) => length);
  // May differ from activeTab when that list is empty. The parent isn't told of it, which is why
  // onRowClick gets this tab and not activeTab.
  const tab = resolvePeakPickerTab(counts, activeTab);
  const rows = lists[tab] ?? [];
  // Tabs with a count of 0 drop out: with heart rate peaks alone, a single option is left. If no
  // list has rows, all tabs are offered, so that the control isn't empty above the notice.
  const filled = DATA_PICKER_TABS.filter((each) => counts[each.tab]);
  const options = (filled.length > 0 ? filled : DATA_PICKER_TABS).map((each) => ({
    value: each.tab,
    label: peakTabLabel(each, workout),
  }));
  // A place in the rows of this tab, to be compared with at below. Peaks of equal length are thus
  // told apart, and one row at most is marked.
  const marked = markedRow(rows, selection);
  return (
    <>
      <DSSegmented
        size="sm"
        scrollable
        options={options}
        value={tab}
        onChange={(chosen) => onTabChange?.(chosen)}
      />
      {tab === POWER_TAB && rows.length > 0 && (
        <Row accessibilityRole="radiogroup" style={styles.units}>
          {(['W', 'W/kg'] as const).map((unit) => (
            <DSFilterChip
              key={unit}
              appearance="selection"
              accessibilityRole="radio"
              label={unit}
              active={unit === powerUnit}
              onPress={() => setPowerUnit(unit)}
            />
          ))}
        </Row>
      )}
      {rows.length === 0 && <Nothing />}
      {rows.map((each, at) => (
        <PickerRow
          // biome-ignore lint/suspicious/noArrayIndexKey: several may be of the same length
          key={at}
          title={formatPeakSelectionTitle(each.row)}
          value={formatPeakValue(each.row, { tab, running, powerUnit, weightKg })}
          selected={at === marked}
          onPress={each.range ? () => onRowClick(each, tab) : undefined}
        />
      ))}
    </>
  );
}

function Nothing() {
  const { textMuted } = useXeltoTheme();
  return (
    <DataText style={[styles.nothing, { color: textMuted }]}>{t('native.neceacf79f7d1')}</DataText>
  );
}

const styles = StyleSheet.create({
  list: { gap: 4 },
  heads: { gap: 8, paddingHorizontal: 10 },
  head: { fontSize: 11, lineHeight: 16 },
  rest: { flex: 1 },
  units: { gap: 8 },
  nothing: { paddingVertical: 16, fontSize: 13, lineHeight: 21, textAlign: 'center' },
});
