/*
 * Draws one effort as a card that unfolds on a press. The card works out the change from the
 * previous record, the colours of the rank and the distance text, and uses the same results for
 * the screen and for screen readers. Whether it is unfolded is its own state; the effort, the
 * highlight and the way to the workout come from the caller. Unfolded, it passes the effort on to
 * a block of details, which leaves out what it has no value for.
 */
import { type Ref, useState } from 'react';
import { type HostInstance, StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { CardMotionView } from '#/design/motion/cardEntrance';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { ChartText } from '#/design/text/ChartText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { graphite, type ThemeName, xeltoColors, xeltoFonts } from '#/design/theme/tokens';
import { localeValue, t } from '#/locale/translate';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { roundedRecordDistance } from './goal/goalRules';
import { otherPowerText, type RecordMetric, recordUnit, recordValueText } from './query/values';

export interface RecordEffort {
  id: number;
  metric: RecordMetric;
  value: number;
  /**
   * Unchecked, as are the other unknown fields; it goes through a number helper before it is used.
   */
  previousValue?: unknown;
  /** 1 is the best; heart rates have none. */
  rank: number | null;
  title: string;
  date?: string;
  /**
   * Ready-made text, shown as it is.
   */
  duration: string | null;
  /** In metres. */
  distance: unknown;
  tss: unknown;
  /** Of power, in the other unit. */
  secondaryValue: unknown;
  sport: string | null;
}

interface RecordEffortCardProps extends RecordEffort {
  /**
   * Gives the card an accent border, which takes precedence over the gold one of rank 1.
   */
  highlighted?: boolean;
  /**
   * Without it the details have no link to the workout.
   */
  onOpenWorkout?: () => void;
  ref?: Ref<HostInstance>;
}

/**
 * Ranks 1 to 3 in order. They must stay six-digit hex colours, because the badge appends two
 * digits of opacity: '1A' makes about a tenth, '80' about half.
 */
const RANK_COLORS = ['#F2C562', '#C4D1DF', '#D9A07A'];

/** How much better than the record before it, in whole seconds or watts; 0 without a difference. */
function effortChange({
  metric,
  value,
  previousValue,
}: Pick<RecordEffort, 'metric' | 'value' | 'previousValue'>): number {
  const previous = positiveNumber(previousValue);
  // Heart rates aren't judged as better or worse. Watts per kilo are left out because whole
  // numbers are too coarse for them: 4.1 and 4.4 would both round to 4.
  if (previous === null || metric === 'heart_rate' || metric === 'wkg') return 0;
  // Both values are rounded before they are subtracted, so that the difference fits whole figures:
  // 250.4 after 249.6 is 250 less 250, which is no change.
  const gain = Math.round(value) - Math.round(previous);
  // A lower pace is the better one, so its sign is turned: 290 seconds after 300 give a gain of
  // -10 and a change of 10. Subtracting from 0 keeps an equal pace at 0, where a bare minus would
  // make it -0.
  return metric === 'pace' ? 0 - gain : gain;
}

/**
 * The direction lies in the word and the amount goes in without a sign: -5 watts become 5 with the
 * word for below. Call it with a change other than 0, since 0 would be worded as a loss.
 */
function changeText(change: number, metric: RecordMetric): string {
  const words = metric === 'pace' ? (['faster', 'slower'] as const) : (['above', 'below'] as const);
  return t(`effort.${words[change > 0 ? 0 : 1]}`, { change: Math.abs(change) });
}

/**
 * Undefined leaves the choice to the caller, which falls back to the muted colour. That happens
 * without a change, and for a loss in the light theme.
 */
const changeColor = (change: number, theme: ThemeName): string | undefined => {
  if (change > 0) return theme === 'dark' ? graphite.accentText : xeltoColors.green[700];
  return change < 0 && theme === 'dark' ? graphite.negative : undefined;
};

/**
 * A rounded distance of 0 is a real result, for an effort of less than a kilometre, so it is told
 * apart from null. Undefined drops the distance from the facts and from the spoken value.
 */
function distanceText(metres: unknown): string | undefined {
  const distance = roundedRecordDistance(metres);
  if (distance === null) return undefined;
  return distance === 0 ? t('effort.underOneKilometre') : t('effort.kilometres', { distance });
}

/** One effort; a press shows more of it, and the way to its workout. */
export function RecordEffortCard({
  highlighted = false,
  onOpenWorkout,
  ref,
  ...effort
}: RecordEffortCardProps) {
  const { id, metric, value, rank, title, date, duration, distance } = effort;
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  // Kept in the card itself, so opening one effort doesn't close another.
  const [expanded, setExpanded] = useState(false);
  // Rank 1 takes index 0. No rank gives index -1 and a rank of 4 gives index 3; both find nothing,
  // and the badge then gets the sunken ground and muted text.
  const rankColor = RANK_COLORS[(rank ?? 0) - 1];
  const dark = theme.name === 'dark';
  // On white the metals can't be read: there they are the ground.
  const rankText = (dark ? rankColor : rankColor && theme.text) ?? theme.textMuted;
  const border = rank === 1 ? 'rgba(242,197,98,0.55)' : theme.hairline;
  const small = [styles.small, { color: theme.textMuted }];
  // Feeds the spoken value, the foot's text and its colour, which therefore agree. At 0 the foot
  // shows toggleText instead.
  const change = effortChange(effort);
  const toggleText = t(expanded ? 'effort.hideDetails' : 'effort.showDetails');
  const length = distanceText(distance);
  // The glass and the shade come first so that they lie behind the content, and they let touches
  // through. The details stand outside the summary's press target: their link is a target of its
  // own, and a press on them doesn't fold the card.
  return (
    <CardMotionView
      ref={ref}
      testID={`record-effort-${id}`}
      style={[styles.card, { borderColor: highlighted ? theme.accentText : border }]}
    >
      <DSGlassSurface style={[styles.glass, { backgroundColor: theme.surfaceRaised }]} />
      {dark && <View style={styles.shade} />}
      <PressTarget
        accessibilityLabel={t('effort.details', { title })}
        value={[
          `${recordValueText(value, metric)} ${recordUnit(metric)}`,
          date,
          duration,
          length,
          rank === 1 && t('effort.best'),
          change !== 0 && changeText(change, metric),
        ]}
        expanded={expanded}
        onPress={() => setExpanded(!expanded)}
        style={styles.summary}
      >
        <Row style={styles.head}>
          <View
            style={[
              styles.badge,
              {
                backgroundColor: rankColor ? rankColor + (dark ? '1A' : '80') : theme.surfaceSunken,
              },
            ]}
          >
            {rank === null ? (
              <Icon name="ion/heart-outline" size={18} color={theme.textMuted} />
            ) : (
              <ChartText style={[styles.rank, { color: rankText }]}>{rank}</ChartText>
            )}
          </View>
          <View style={styles.words}>
            <ChartText
              numberOfLines={expanded ? undefined : 2}
              style={[styles.title, { color: theme.text, textAlign }]}
            >
              {title}
            </ChartText>
            {date && (
              <ChartText calendar style={[small, { textAlign }]}>
                {date}
              </ChartText>
            )}
          </View>
          <View style={styles.figures}>
            <ChartText live={highlighted} style={[styles.value, { color: theme.text }]}>
              {recordValueText(value, metric)}
            </ChartText>
            <ChartText live={highlighted} style={small}>
              {recordUnit(metric)}
            </ChartText>
          </View>
        </Row>
        <Row style={styles.facts}>
          {duration && <Fact icon="ion/time-outline" text={duration} />}
          {length && <Fact icon="ion/navigate-outline" text={length} />}
          {rank === 1 && (
            <ChartText style={[styles.small, styles.bold, { color: bestColor(theme.name) }]}>
              {t('effort.best')}
            </ChartText>
          )}
        </Row>
        <Row style={styles.foot}>
          <ChartText
            style={[
              styles.small,
              styles.bold,
              { color: changeColor(change, theme.name) ?? theme.textMuted },
            ]}
          >
            {change ? changeText(change, metric) : toggleText}
          </ChartText>
          <Icon
            name={expanded ? 'ion/chevron-up' : 'ion/chevron-down'}
            size={16}
            color={theme.textMuted}
          />
        </Row>
      </PressTarget>
      {expanded && <Details {...effort} onOpenWorkout={onOpenWorkout} />}
    </CardMotionView>
  );
}

/** Gold can't be read on white. */
const bestColor = (theme: ThemeName) => (theme === 'dark' ? RANK_COLORS[0] : '#8A5A00');

function Fact({ icon, text }: { icon: IconName; text: string }) {
  const { textMuted } = useXeltoTheme();
  return (
    <Row style={styles.fact}>
      <Icon name={icon} size={14} color={textMuted} />
      <ChartText style={[styles.small, { color: textMuted }]}>{text}</ChartText>
    </Row>
  );
}

/**
 * The whole effort is accepted, so the card can spread it without picking fields.
 */
type DetailsProps = RecordEffort & Pick<RecordEffortCardProps, 'onOpenWorkout'>;

function Details({ metric, tss, secondaryValue, sport, onOpenWorkout }: DetailsProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  // Compared with null further down, so a load of 0 still gets its line.
  const load = serverNumber(tss);
  // Missing entries are falsy and are skipped when the lines are drawn. A line's text is also its
  // key, so the texts must differ from one another.
  const lines = [
    load !== null && t('effort.load', { load: Math.round(load) }),
    otherPowerText(secondaryValue, metric),
    sport,
  ];
  return (
    <View style={[styles.details, { borderTopColor: theme.hairline }]}>
      {lines.map(
        (line) =>
          line && (
            <ChartText key={line} style={[styles.small, { color: theme.textMuted, textAlign }]}>
              {line}
            </ChartText>
          ),
      )}
      {onOpenWorkout && (
        <PressTarget onPress={onOpenWorkout}>
          <Row style={styles.fact}>
            <ChartText kind="large" tone="accent" bold>
              {t('effort.open')}
            </ChartText>
            <Icon
              name={localeValue('ion/chevron-back-outline', 'ion/chevron-forward-outline')}
              size={16}
              color={theme.accentText}
            />
          </Row>
        </PressTarget>
      )}
    </View>
  );
}

/**
 * The glass has a radius of 21 inside the card's 22 because the card's border is 1 wide. The card
 * cuts off what overflows, which keeps the square shade within the round corners.
 */
const styles = StyleSheet.create({
  card: { borderWidth: 1, borderRadius: 22, overflow: 'hidden' },
  glass: { ...StyleSheet.absoluteFill, borderRadius: 21, pointerEvents: 'none' },
  shade: {
    ...StyleSheet.absoluteFill,
    backgroundColor: 'rgba(18,24,23,0.34)',
    pointerEvents: 'none',
  },
  summary: { alignItems: 'stretch', gap: 10, padding: 16 },
  head: { alignItems: 'center', gap: 12 },
  badge: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
  },
  rank: { fontFamily: xeltoFonts.numberBold, fontSize: 16, lineHeight: 22 },
  words: { flex: 1, minWidth: 0 },
  title: { fontFamily: xeltoFonts.bold, fontSize: 14, lineHeight: 23 },
  small: { fontSize: 12, lineHeight: 20 },
  bold: { fontFamily: xeltoFonts.bold },
  figures: { alignItems: 'center' },
  value: { fontFamily: xeltoFonts.numberBold, fontSize: 26, lineHeight: 32 },
  facts: { flexWrap: 'wrap', alignItems: 'center', columnGap: 14, rowGap: 4 },
  fact: { alignItems: 'center', gap: 5 },
  foot: { alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  details: { gap: 4, padding: 16, borderTopWidth: 1 },
});
