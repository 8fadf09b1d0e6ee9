/*
 * Lists the devices in a sheet, each with a text line, a progress bar and, in some phases, a
 * button that starts its retry. It holds no state: rows and the busy flag come from the caller, so
 * progress moves as the caller renders again. The two buttons below the list only call back, and
 * closing is the caller's task.
 */
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { TitledSheet } from '#/design/sheets/TitledSheet';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoType } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { type DeviceRow, phaseLabel } from './deviceRows';

interface DeviceProgressSheetProps {
  visible: boolean;
  rows: readonly DeviceRow[];
  /**
   * Applies to the whole sheet: while it is set, the sync button of every row is disabled,
   * including rows that are themselves at rest.
   */
  busy: boolean;
  onClose: () => void;
  onConnections: () => void;
}

/** Each device with its progress and, when it rests, a button that syncs it. */
export function DeviceProgressSheet({
  visible,
  rows,
  busy,
  onClose,
  onConnections,
}: DeviceProgressSheetProps) {
  return (
    <TitledSheet visible={visible} onClose={onClose} title={t('deviceSync.title')}>
      <FormScrollView style={styles.rows}>
        {rows.map((row) => (
          <DeviceProgress key={row.id} row={row} busy={busy} />
        ))}
      </FormScrollView>
      <DSButton
        variant="neutral"
        label={t('deviceSync.connections')}
        onPress={onConnections}
        style={styles.wide}
      />
      <DSButton
        variant="ghost"
        label={t('dailyCheckin.close')}
        onPress={onClose}
        style={styles.wide}
      />
    </TitledSheet>
  );
}

/**
 * Only these phases offer the sync button. A phase missing here, such as 'complete', shows its
 * progress without one, so a new phase from which a sync may start has to be added.
 */
const restingPhases = new Set(['error', 'paused', 'idle', 'waiting']);

/**
 * The percentage is used as it comes, as text, as bar width and as the progress value, and is
 * expected to lie between 0 and 100. At 40 the fill covers 40% of the track.
 */
function DeviceProgress({ row, busy }: { row: DeviceRow; busy: boolean }) {
  const theme = useXeltoTheme();
  // The bar is a plain view whose fill is placed by alignItems, so the edge it grows from is
  // switched by hand for right-to-left languages.
  const { isRtl } = useLocale();
  const { name, phase, percent, details, retry } = row;
  // The bar's own label leaves out the percentage, because aria-valuenow already tells it to
  // screen readers.
  const label = phaseLabel(phase);
  return (
    <View style={styles.row}>
      <DataText style={[xeltoType.small, { color: theme.text }]}>
        {[name, label, `${percent}%`].join(' · ')}
      </DataText>
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={`${name} ${label}`}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={percent}
        style={[
          styles.track,
          { backgroundColor: theme.hairline, alignItems: isRtl ? 'flex-end' : 'flex-start' },
        ]}
      >
        <View style={[styles.fill, { width: `${percent}%`, backgroundColor: theme.accent }]} />
      </View>
      {details && (
        <DataText style={[xeltoType.small, { color: theme.textMuted }]}>{details}</DataText>
      )}
      {restingPhases.has(phase) && (
        <DSButton size="sm" label={t('deviceSync.sync')} disabled={busy} onPress={retry} />
      )}
    </View>
  );
}

/**
 * The list is as high as its rows up to 380 and scrolls beyond that, which keeps the two buttons
 * below it in reach.
 */
const styles = StyleSheet.create({
  rows: { maxHeight: 380, flexGrow: 0 },
  row: { paddingVertical: 12, gap: 8 },
  track: { height: 5, borderRadius: 3, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: 3 },
  wide: { width: '100%' },
});
