/*
 * Builds the card about a best record: its title, value, explanation and scope over a veiled
 * picture, and below them the goal section where one applies. The props go whole to the hero,
 * which works out the gain and the text in the other unit and leaves out the line of whichever is
 * missing. The storage key is only handed on.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { localeValue, t } from '#/locale/translate';
import { Gradient } from '#/platform/Gradient';
import { formatAnnualImprovement } from '#/workout-model/recordValues';
import { otherPowerText, type RecordMetric, recordUnit, recordValueText } from '../query/values';
import { recordPicture } from './artwork';
import { GoalSection } from './GoalSection';
import { recordImprovement } from './goalRules';

interface RecordProgressSummaryProps {
  metric: RecordMetric;
  /** The best record's; null without one. */
  value: number | null;
  previousValue?: unknown;
  /** How long the effort is. */
  interval: string;
  /** Names the period and the sport. */
  scope: string;
  storageKey: string;
  /** Of power, in the other unit. */
  secondaryValue?: unknown;
  /**
   * Changes the title for heart rate alone, but the explanation asks for a "Max" key under any
   * metric, so a metric passed with it needs that text.
   */
  isMaximum?: boolean;
}

/** What the best record means, how it got better, and the goal beyond it. */
export function RecordProgressSummary(props: RecordProgressSummaryProps) {
  const { metric, value, storageKey } = props;
  const dark = useXeltoTheme().name === 'dark';
  // The shade comes first so that it lies under the hero. Heart rate gets no goal section, as the
  // goal rules answer null for it, and without a value there is nothing to measure a goal against.
  return (
    <DSGlassSurface entrance testID="record-progress-glass" style={styles.card}>
      {dark && <View style={styles.shade} />}
      <Hero {...props} />
      {metric !== 'heart_rate' && value !== null && (
        <GoalSection metric={metric} value={value} storageKey={storageKey} />
      )}
    </DSGlassSurface>
  );
}

/** Darkest where the words stand. */
const VEIL = {
  dark: ['rgba(18,24,23,0.12)', 'rgba(18,24,23,0.30)', 'rgba(18,24,23,0.55)'],
  light: ['rgba(18,24,23,0.20)', 'rgba(18,24,23,0.75)', 'rgba(18,24,23,0.93)'],
};

function titleOf({ metric, interval, isMaximum }: RecordProgressSummaryProps): string {
  // The text for power takes the interval in; the other titles get it appended.
  if (metric === 'power' || metric === 'wkg') return t('recordGoal.best.power', { interval });
  const kind = metric === 'heart_rate' && isMaximum ? 'heart_rateMax' : metric;
  return `${t(`recordGoal.best.${kind}`)} · ${interval}`;
}

function Hero(props: RecordProgressSummaryProps) {
  const { metric, value, previousValue, scope, secondaryValue, isMaximum = false } = props;
  const { name } = useXeltoTheme();
  const { row, textAlign } = useAppLayout();
  // Null for heart rate, W/kg, a missing earlier value or no gain. Power from 300 to 315 gives 5,
  // and so does pace from 300 to 285, where less is better.
  const improvement = value === null ? null : recordImprovement(value, previousValue, metric);
  // Power isn't checked for here: under any metric but wkg a positive number is labelled W/kg, so
  // secondaryValue belongs with power and wkg only.
  const other = otherPowerText(secondaryValue, metric);
  // The gradient keeps its direction, so the mirrored form takes the colours in reverse and its
  // middle stop at 0.55, which is 1 - 0.45.
  const veil = localeValue(VEIL[name], VEIL[name].toReversed());
  const text = [styles.text, { textAlign }];
  return (
    <View style={styles.hero}>
      <Image
        aria-hidden
        source={recordPicture(metric)}
        blurRadius={2}
        fadeDuration={0}
        resizeMode="cover"
        style={[styles.picture, { opacity: name === 'dark' ? 0.3 : 0.85 }]}
      />
      <Gradient
        colors={veil}
        stops={localeValue([0, 0.45, 1], [0, 0.55, 1])}
        direction="right"
        style={StyleSheet.absoluteFill}
      />
      <ChartText accessibilityRole="header" style={[text, styles.title]}>
        {titleOf(props)}
      </ChartText>
      <View style={[row, styles.record]}>
        <ChartText
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.75}
          style={styles.value}
        >
          {recordValueText(value, metric)}
        </ChartText>
        <ChartText style={[styles.text, styles.unit]}>{recordUnit(metric)}</ChartText>
      </View>
      <ChartText style={text}>{t(`recordGoal.about.${metric}${isMaximum ? 'Max' : ''}`)}</ChartText>
      {other && <ChartText style={text}>{other}</ChartText>}
      {improvement !== null && (
        <ChartText style={[text, styles.improvement]}>
          {t(metric === 'pace' ? 'recordGoal.improvedPace' : 'recordGoal.improved', {
            percent: formatAnnualImprovement(improvement),
          })}
        </ChartText>
      )}
      <ChartText style={text}>{scope}</ChartText>
    </View>
  );
}

/**
 * The words are light in both themes because both veils are dark; changing one calls for changing
 * the other.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 24, overflow: 'hidden' },
  shade: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(18,24,23,0.34)' },
  hero: { minHeight: 260, justifyContent: 'flex-end', gap: 6, padding: 20, overflow: 'hidden' },
  picture: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
  text: { fontSize: 12, lineHeight: 20, color: '#E1E6E1' },
  title: { fontFamily: xeltoFonts.bold, fontSize: 14, lineHeight: 22 },
  record: { alignItems: 'flex-end', gap: 8 },
  value: {
    flexShrink: 1,
    fontFamily: xeltoFonts.numberBold,
    fontSize: 52,
    lineHeight: 60,
    color: '#FFFFFF',
  },
  unit: { paddingBottom: 10, fontSize: 14 },
  improvement: { color: '#B8E87F' },
});
