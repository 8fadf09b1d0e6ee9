/*
 * Shows a run as a table of kilometres with pace, heart rate and cadence. The splits are computed
 * from the stream, and the fastest and slowest are taken from that list to place the star and to
 * scale the bars. Each row gets plain values and hands its split back through onSelect. The
 * heading and the rows use the same column styles, which keeps them aligned.
 */
import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { kilometresText } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { formatPaceSeconds } from '#/workout-model/pace';
import type { StreamPoint } from '#/workout-model/streams/points';
import { buildRunningSplits, fastestSplit, type RunningSplit } from './runningSplits';

interface RunningAutoSplitsProps {
  stream: StreamPoint[];
  loading?: boolean;
  /** The number of the chosen kilometre. */
  selectedNumber?: number | null;
  onSelect?: (split: RunningSplit) => void;
}

/** The kilometres of a run, each with its pace. */
export function RunningAutoSplits({
  stream,
  loading = false,
  selectedNumber,
  onSelect,
}: RunningAutoSplitsProps) {
  const { accent, textMuted } = useXeltoTheme();
  // Kept until the stream changes, so choosing a kilometre doesn't measure the run again. While
  // loading, the stream is not looked at.
  const splits = useMemo(() => (loading ? [] : buildRunningSplits(stream)), [loading, stream]);
  if (loading) {
    return (
      <NmActivityIndicator
        color={accent}
        accessibilityLabel={t('runningSplits.loading')}
        style={styles.loading}
      />
    );
  }
  const note = [styles.note, { color: textMuted }];
  if (splits.length === 0) {
    return <DataText style={[note, styles.empty]}>{t('runningSplits.empty')}</DataText>;
  }
  // One of the objects in splits, which is why the rows can compare by identity. It is undefined
  // when there is no whole kilometre, and then no row has a star.
  const fastest = fastestSplit(splits);
  // The largest pace is the slowest. The bars are measured against 1.2 times this value, so that
  // the slowest row keeps a visible one: with 360 s as the slowest, it gets 1 - 360 / 432, about
  // 0.17, and a split of 270 s gets 0.375. The lower limit of 1 keeps the divisor above zero.
  const slowest = Math.max(1, ...splits.map(({ paceSecondsPerKm }) => paceSecondsPerKm));
  return (
    <View style={styles.splits}>
      <DataText style={note}>{t('runningSplits.description')}</DataText>
      <Head />
      {splits.map((split) => (
        <SplitRow
          key={split.number}
          split={split}
          bar={Math.max(0.08, 1 - split.paceSecondsPerKm / (slowest * 1.2))}
          fastest={split === fastest}
          selected={split.number === selectedNumber}
          onSelect={onSelect}
        />
      ))}
      <DataText style={note}>{t('runningSplits.footnote')}</DataText>
    </View>
  );
}

function Head() {
  const { textMuted } = useXeltoTheme();
  // The label is also the React key, so the texts must differ from each other. The units stand on
  // a second line.
  const columns = [
    [styles.number, t('runningSplits.kilometre')],
    [styles.pace, `${t('runningMetrics.paceLabel')}\nmin/km`],
    [styles.value, `${t('runningMetrics.heart_rate')}\nbpm`],
    [styles.value, `${t('runningMetrics.cadence')}\nspm`],
  ] as const;
  return (
    <Row style={styles.head}>
      {columns.map(([column, label]) => (
        <DataText key={label} style={[styles.label, column, { color: textMuted }]}>
          {label}
        </DataText>
      ))}
    </Row>
  );
}

interface SplitRowProps {
  split: RunningSplit;
  /** The share of its column that the bar behind the pace takes. */
  bar: number;
  fastest: boolean;
  selected: boolean;
  onSelect?: (split: RunningSplit) => void;
}

/**
 * Null means that nothing was measured and shows the missing sign, while a real 0 is written as a
 * number.
 */
const whole = (value: number | null): string =>
  value === null ? MISSING : workoutDigits(Math.round(value));

/**
 * With memo, a new choice redraws just the rows whose selected flag flips, provided that the
 * caller passes the same onSelect each time.
 */
const SplitRow = memo(({ split, bar, fastest, selected, onSelect }: SplitRowProps) => {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const { text, textMuted, accent, accentText } = theme;
  const value = [styles.text, { color: text }];
  const pace = workoutDigits(formatPaceSeconds(split.paceSecondsPerKm));
  // Shown for a partial split only, since the others are whole kilometres.
  const length = kilometresText(split.distanceM, 2);
  // Shared by the pressable and the plain row. The bar comes before the pace and is positioned
  // absolutely, so it lies behind the text and takes no room.
  const content = (
    <>
      <View style={styles.number}>
        <DataText style={value}>{workoutDigits(split.number)}</DataText>
        {split.partial && (
          <DataText style={[styles.length, { color: textMuted }]}>{length}</DataText>
        )}
      </View>
      <View style={styles.pace}>
        <View
          style={[
            styles.bar,
            { width: `${bar * 100}%`, backgroundColor: fastest ? accent : textMuted },
          ]}
        />
        <DataText style={[value, fastest && { color: accentText }]}>
          {fastest ? `${pace} ★` : pace}
        </DataText>
      </View>
      <DataText style={[value, styles.value]}>{whole(split.heartRate)}</DataText>
      <DataText style={[value, styles.value]}>{whole(split.cadence)}</DataText>
    </>
  );
  // A function, because the pressed state is known only to PressTarget. The border is there in
  // either state and changes its colour alone, so a choice doesn't shift the row.
  const face = (pressed: boolean) => [
    styles.split,
    row,
    { borderColor: selected ? accent : theme.hairline },
    (selected || pressed) && { backgroundColor: theme.surfaceSunken },
  ];
  // Without a handler the row is a plain view, so it doesn't offer a press that does nothing.
  return onSelect ? (
    <PressTarget
      selected={selected}
      onPress={() => onSelect(split)}
      style={({ pressed }) => face(pressed)}
    >
      {content}
    </PressTarget>
  ) : (
    <View style={face(false)}>{content}</View>
  );
});

/**
 * The flex shares add up to 4.15, of which the pace column has 1.5, or about 36 percent, as it
 * also holds the bar.
 */
const styles = StyleSheet.create({
  loading: { minHeight: 56 },
  splits: { gap: 8 },
  note: { fontFamily: xeltoFonts.regular, fontSize: 12, lineHeight: 19 },
  empty: { textAlign: 'center', paddingVertical: 16 },
  head: { paddingHorizontal: 8 },
  label: { fontFamily: xeltoFonts.regular, fontSize: 11, lineHeight: 16, textAlign: 'center' },
  split: { minHeight: 56, paddingHorizontal: 8, borderWidth: 1, borderRadius: 12 },
  number: { flex: 0.65, alignItems: 'center' },
  pace: { flex: 1.5, minHeight: 32, alignItems: 'center', justifyContent: 'center' },
  value: { flex: 1 },
  text: { fontFamily: xeltoFonts.bold, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  length: { fontSize: 10, lineHeight: 14, textAlign: 'center' },
  bar: { position: 'absolute', left: 0, top: 0, bottom: 0, opacity: 0.18, borderRadius: 6 },
});
