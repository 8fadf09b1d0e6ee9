/*
 * Shows one body reading of the check-in, either as plain text with its source and time or as an
 * input field. The choice depends on whether the form is locked, whether the device's reading is
 * usable and whether something has been typed, and a typed value takes precedence over the
 * device's. Edits are stored in the draft as raw text, so clearing that text is all it takes to
 * return to a usable reading.
 */
import { StyleSheet, View } from 'react-native';
import { DSInput } from '#/design/controls/DSInput';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { MISSING } from '#/locale/digits';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { manualNumber, metricInputInvalid, metricText, usableCheckinMetric } from '../checkinModel';
import { type MetricKey, readingName, typedReadings } from '../readings';
import type { DailyCheckinDay, DailyCheckinDraft, DailyCheckinMetric } from '../types';
import { clockInZone } from '../zoneDay';
import { checkinMaterial } from './checkinMaterial';

interface MetricCellProps {
  metric: MetricKey;
  draft: DailyCheckinDraft;
  today: DailyCheckinDay | null;
  /** What a device measured, or the saved check-in has. */
  reading: DailyCheckinMetric | null | undefined;
  /** A value that the server didn't accept. */
  refused?: number | null;
  /**
   * Locked turns the cell into plain text; disabled keeps the field but stops editing.
   */
  locked: boolean;
  disabled: boolean;
  onChange: (draft: DailyCheckinDraft) => void;
}

/** A reading of the body: what a device has measured stands, where it can't be used one may be typed. */
export function MetricCell({
  metric,
  draft,
  today,
  reading,
  refused,
  locked,
  disabled,
  onChange,
}: MetricCellProps) {
  const text = draft[metric];
  const number = manualNumber(text);
  // Spaces alone count as nothing typed, so a usable reading stays on show.
  const isTyped = text.trim() !== '';
  const usable = usableCheckinMetric(reading);
  const { unit } = typedReadings[metric];
  const label = readingName(metric);
  // Keeps the text as typed, not the number, so half-finished input survives the next render. The
  // rest of the draft is copied unchanged.
  const change = (value: string) => onChange({ ...draft, [metric]: value });

  // A usable reading with nothing typed needs no field. A locked form has none either, and shows
  // the typed number with its unit, such as "48 ms", or else the usable reading, or the sign for a
  // missing value.
  if (locked || (usable && !isTyped)) {
    const typedText = Number.isFinite(number) ? `${number} ${unit}` : MISSING;
    // An empty string leaves out the line with the time.
    const time = clockInZone(today?.timezone ?? '', reading?.observed_at);
    return (
      <View style={styles.cell}>
        <DataText style={styles.label}>{label}</DataText>
        <DataText style={styles.value}>
          {workoutDigits(isTyped ? typedText : usable ? metricText(reading) : MISSING)}
        </DataText>
        <DataText style={styles.note}>{sourceText(isTyped, usable ? reading : null)}</DataText>
        {time !== '' && <DataText style={styles.note}>{workoutDigits(time)}</DataText>}
      </View>
    );
  }
  const impossible = metricInputInvalid(metric, text, number);
  // The refused number is compared with what is typed now, so the mark goes away with the first
  // change: 900 refused marks "900" but not "90". Such a value gets its own message, while one
  // that already fails the local check gets the general one.
  const invalid = impossible || (isTyped && number === refused);
  return (
    <View style={styles.cell}>
      <DataText style={styles.label}>{label}</DataText>
      <DSInput
        losesNothing
        accessibilityLabel={label}
        value={text}
        onChangeText={change}
        editable={!disabled}
        keyboardType="decimal-pad"
        placeholder={t('dailyCheckin.enter')}
        // An empty field needs its width for the hint.
        trailing={isTyped && <DataText style={styles.unit}>{unit}</DataText>}
        rtl={false}
        state={invalid ? 'error' : 'default'}
        containerStyle={styles.field}
      />
      <DataText live="changes" style={[styles.note, invalid && styles.invalid]}>
        {invalid && !impossible
          ? t('dailyCheckin.errors.reading')
          : t(`dailyCheckin.${statusKey(invalid, reading?.quality_status, isTyped)}`)}
      </DataText>
      {usable && (
        <PressTarget
          accessibilityLabel={t('dailyCheckin.useWatch')}
          disabled={disabled}
          onPress={() => change('')}
        >
          <DataText style={styles.link}>{t('dailyCheckin.useWatch')}</DataText>
        </PressTarget>
      )}
    </View>
  );
}

/**
 * A typed value counts as manual even beside a device's reading. The caller passes null for a
 * reading that can't be used, so its source isn't named.
 */
function sourceText(isTyped: boolean, reading: DailyCheckinMetric | null | undefined): string {
  if (isTyped || reading?.source === 'manual') return t('dailyCheckin.manual');
  if (!reading) return t('dailyCheckin.missing');
  return `${t('dailyCheckin.automatic')} · ${reading.source.toUpperCase()}`;
}

/**
 * The first match wins. An invalid input comes before the state of the reading, and a stale or
 * invalid reading is mentioned even when a value is typed: "60" beside an invalid reading still
 * says that the data is invalid.
 */
function statusKey(
  invalid: boolean,
  quality: string | undefined,
  isTyped: boolean,
): KeyBelow<'dailyCheckin'> {
  if (invalid) return 'errors.invalid';
  if (quality === 'stale') return 'stale';
  if (quality === 'invalid') return 'invalidMetric';
  return isTyped ? 'manual' : 'missing';
}

const styles = StyleSheet.create({
  cell: { flex: 1, minWidth: 0, alignItems: 'center', gap: 4 },
  label: { fontSize: 12, lineHeight: 18, textAlign: 'center', color: checkinMaterial.muted },
  value: { fontSize: 21, lineHeight: 32, textAlign: 'center', color: checkinMaterial.ink },
  note: { fontSize: 11, lineHeight: 17, textAlign: 'center', color: checkinMaterial.muted },
  invalid: { color: '#A44332' },
  field: { alignSelf: 'stretch' },
  unit: { marginRight: 14, fontSize: 13, lineHeight: 20, color: checkinMaterial.muted },
  link: {
    fontSize: 12,
    lineHeight: 18,
    textAlign: 'center',
    textDecorationLine: 'underline',
    color: checkinMaterial.ink,
  },
});
