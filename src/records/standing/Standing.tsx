/*
 * Turns the outcome of a comparison into what the user reads: a failure with a retry button, a
 * message on why there is no standing, or the standing itself. `Standing` makes the choice,
 * `Message` lays out the first two, and `Ready` shows the record, the share of athletes behind it
 * and the distribution. Percentages may come from the server as text or not at all, so they are
 * read as numbers first and left out or derived where they are missing.
 */
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { isMarked, serverNumber } from '#/workout-model/numbers';
import { type RecordMetric, recordUnit, recordValueText } from '../query/values';
import { RecordDistribution } from './RecordDistribution';
import { type RecordComparisonResult, recordStandingPercent } from './standingRules';

interface StandingProps {
  /**
   * Undefined as long as no answer has come.
   */
  data: RecordComparisonResult | undefined;
  metric: RecordMetric;
  /**
   * May be true while data of an earlier answer is still there; the data then wins.
   */
  failed: boolean;
  onRetry: () => void;
}

/**
 * Whole percents only: 87.2 becomes "87%", and anything below 0.5 becomes "0%".
 */
const percentText = (percent: number) => `${Math.round(percent)}%`;

/** What came of a comparison. */
export function Standing({ data, metric, failed, onRetry }: StandingProps) {
  // A failure is shown only when there is nothing else to show. A failed refresh does not take a
  // standing away that is already on the screen.
  if (failed && !data) {
    return (
      <Message title="standing.unavailable">
        <DSButton
          size="sm"
          variant="secondary"
          label={t('standing.retry')}
          onPress={onRetry}
          style={styles.retry}
        />
      </Message>
    );
  }
  // Only this exact status leads to `Ready`, which therefore does not check for a missing answer.
  if (data?.status === 'ready') return <Ready data={data} metric={metric} />;
  // All that is left counts as too few athletes, also a status not known here and an answer that
  // is missing without a failure.
  const kind = data?.status === 'no_record' ? 'noRecord' : 'tooFew';
  // The kind completes both keys, so each one needs a title and a text that ends in "Text".
  return <Message title={`standing.${kind}`} text={`standing.${kind}Text`} />;
}

interface MessageProps {
  title: TextKey;
  /**
   * Left out for a failure, where the retry button takes its place.
   */
  text?: TextKey;
  children?: React.ReactNode;
}

/**
 * The children come last, below the texts, which is where the button belongs.
 */
function Message({ title, text, children }: MessageProps) {
  const theme = useXeltoTheme();
  return (
    <View style={styles.message}>
      <ChartText style={[styles.bold, styles.centred, { color: theme.text }]}>{t(title)}</ChartText>
      {text && (
        <ChartText style={[styles.small, styles.centred, { color: theme.textMuted }]}>
          {t(text)}
        </ChartText>
      )}
      {children}
    </View>
  );
}

/**
 * The large percentage is the share with a worse record. If the server does not send it, it is
 * what remains of 100: with 12.34 better and 0.5 equal it is 87.2, shown as "87%".
 */
function Ready({ data, metric }: { data: RecordComparisonResult; metric: RecordMetric }) {
  const theme = useXeltoTheme();
  const { own_value, is_preliminary } = data;
  // Null means the server did not say, and the line is left out. A real 0 is shown, as it tells
  // the user that nobody is ahead.
  const better = serverNumber(data.better_percent);
  // Here 0 is left out as well, since it would say nothing. A share of 0.3 does pass and reads
  // "0%".
  const equal = serverNumber(data.equal_percent);
  const small = [styles.small, styles.centred, { color: theme.textMuted }];
  // Watts per kilogram have their unit written here; the other metrics take theirs from
  // `recordUnit`.
  const unit = metric === 'wkg' ? 'W/kg' : recordUnit(metric);
  return (
    <View style={styles.ready}>
      {isMarked(is_preliminary) && (
        <View style={[styles.pill, { backgroundColor: theme.accentSoft }]}>
          <ChartText style={[styles.small, { color: theme.accentText }]}>
            {t('standing.preliminary')}
          </ChartText>
        </View>
      )}
      <ChartText style={small}>{t('standing.yourRecord')}</ChartText>
      <ChartText
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.75}
        style={[styles.value, { color: theme.text }]}
      >
        {recordValueText(own_value, metric)}
      </ChartText>
      <ChartText style={small}>{unit}</ChartText>
      <Row style={styles.standing}>
        <ChartText live style={[styles.bold, { color: theme.text }]}>
          {t('standing.betterThan')}
        </ChartText>
        <ChartText live style={[styles.percent, { color: theme.accentText }]}>
          {percentText(recordStandingPercent(data))}
        </ChartText>
        <ChartText live style={[styles.bold, { color: theme.text }]}>
          {t('standing.ofAthletes')}
        </ChartText>
      </Row>
      {better !== null && (
        <ChartText style={small}>
          {t('standing.aheadOfYou', { percent: percentText(better) })}
        </ChartText>
      )}
      <View style={styles.drawing}>
        <RecordDistribution
          data={data}
          unit={unit}
          formatValue={(value) => recordValueText(value, metric)}
        />
      </View>
      <Row style={styles.legend}>
        <View style={[styles.dot, { backgroundColor: theme.accentText }]} />
        <ChartText style={[styles.small, styles.legendText, { color: theme.textMuted }]}>
          {t('standing.legend')}
        </ChartText>
      </Row>
      {equal !== null && equal !== 0 && (
        <ChartText style={small}>{t('standing.equal', { percent: percentText(equal) })}</ChartText>
      )}
    </View>
  );
}

/**
 * `drawing` stretches because `ready` centres its children: centred, it would be only as wide as
 * its content, and the chart measures its own width from it. `legendText` may shrink, so that a
 * long text wraps beside the dot instead of pushing past the edge.
 */
const styles = StyleSheet.create({
  message: { gap: 8, paddingVertical: 20, alignItems: 'center' },
  retry: { alignSelf: 'center' },
  ready: { gap: 6, alignItems: 'center' },
  pill: { paddingHorizontal: 12, paddingVertical: 4, borderRadius: 14 },
  small: { fontSize: 12, lineHeight: 20 },
  bold: { fontFamily: xeltoFonts.bold, fontSize: 14, lineHeight: 24 },
  centred: { textAlign: 'center' },
  value: { fontFamily: xeltoFonts.numberBold, fontSize: 44, lineHeight: 52 },
  standing: { alignItems: 'center', justifyContent: 'center', gap: 8 },
  percent: { fontFamily: xeltoFonts.numberBold, fontSize: 30, lineHeight: 38 },
  drawing: { alignSelf: 'stretch' },
  legend: { alignItems: 'center', justifyContent: 'center', gap: 6 },
  legendText: { flexShrink: 1 },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
