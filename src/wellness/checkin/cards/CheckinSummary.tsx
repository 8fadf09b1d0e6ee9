/*
 * Shows one saved check-in: its status, the day and time, the safety answer, the reasons, the four
 * ratings and the body readings with their sources. The texts are put together first and drawn
 * afterwards, with gaps filled by a fixed sign or word so that a missing value stays visible. The
 * status text is exported because the card above the summary shows it as well.
 */
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { metricText, questionKeys } from '../checkinModel';
import { readingKeys, readingName } from '../readings';
import type { DailyCheckinMetric, DailyCheckinRecord } from '../types';
import { clockInZone } from '../zoneDay';

/**
 * A record without a status reads as 'saved'.
 */
export const statusText = ({ status }: DailyCheckinRecord): string =>
  t(`dailyCheckin.${status ?? 'saved'}`);

/** A saved check-in. */
export function CheckinSummary({ record }: { record: DailyCheckinRecord }) {
  useLocale();
  const theme = useXeltoTheme();
  const { answers, biometrics, reasons } = record;
  const text = [styles.text, { color: theme.textMuted }];
  // Three cases are kept apart: true is yes, false is no, and null or undefined is shown as
  // missing. A plain truth test would turn an unanswered question into a no.
  const ill = answers.illness_or_unusual_pain;
  // Each inner list becomes one line, its parts joined by a dot. The late note adds a part only
  // when the record was received late. The time is that of the record's own zone, not of the
  // reader's.
  const lines = [
    [t('dailyCheckin.subjective'), compactDayText(record.local_date)],
    [
      `${t('dailyCheckin.submittedAt')} ${clockInZone(record.timezone, record.completed_at) || MISSING}`,
      ...(record.received_late ? [t('dailyCheckin.lateSync')] : []),
    ],
    [
      t('dailyCheckin.safety'),
      ill == null ? MISSING : t(ill ? 'dailyCheckin.yes' : 'dailyCheckin.no'),
    ],
    ...reasons.map((reason) => [t(`dailyCheckin.reasons.${reason}`)]),
  ].map((parts) => parts.join(' · '));
  // A rating of 4 reads '4/5' after its label. The label also keeps these texts distinct when two
  // ratings are equal, which matters because they serve as keys below.
  const felt = questionKeys.map(
    (key) => `${t(`dailyCheckin.short.${key}`)} ${workoutDigits(`${answers[key] ?? MISSING}/5`)}`,
  );
  return (
    <View style={styles.summary}>
      <DataText kind="large" bold>
        {statusText(record)}
      </DataText>
      {lines.map((line) => (
        <DataText key={line} style={text}>
          {line}
        </DataText>
      ))}
      <Row style={styles.cells}>
        {felt.map((answer) => (
          <DataText key={answer} kind="small">
            {answer}
          </DataText>
        ))}
      </Row>
      <Row style={styles.cells}>
        {readingKeys.map((key) => (
          <View key={key} style={styles.reading}>
            <DataText style={text}>{readingName(key)}</DataText>
            <DataText kind="large" bold>
              {workoutDigits(metricText(biometrics[key]))}
            </DataText>
            <DataText style={text}>{sourceOf(biometrics[key])}</DataText>
          </View>
        ))}
      </Row>
    </View>
  );
}

/**
 * Names where a reading came from. A manual source has a translated name, others are written in
 * capitals: source 'abc' with type 'xyz' gives 'ABC · xyz', and with type 'unknown' just 'ABC'.
 */
function sourceOf(metric: DailyCheckinMetric | null): string {
  if (!metric) return t('dailyCheckin.missing');
  const { source, measurement_type: type } = metric;
  const name = source === 'manual' ? t('dailyCheckin.manual') : source.toUpperCase();
  // Nobody is asked how a typed value was measured.
  return type && type !== 'unknown' ? `${name} · ${type}` : name;
}

const styles = StyleSheet.create({
  summary: { gap: 4 },
  text: { fontSize: 12, lineHeight: 19 },
  cells: { flexWrap: 'wrap', alignItems: 'flex-start', gap: 10, paddingTop: 4 },
  reading: { minWidth: 85, flexGrow: 1 },
});
