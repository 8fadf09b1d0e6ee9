/*
 * Builds the two small cards of the agenda, one for a rest day and one for a workout. In both, the
 * information is one large press target, and the controls follow it as siblings, so that pressing
 * them is not a press on the workout. The controls of a workout lie over the card instead of
 * taking part in its layout, so the heading leaves a gap as wide as their number requires. Colours
 * come from style sheets made once per theme, measures from a sheet shared by both.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { ControlsOf, PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { type XeltoTheme, xeltoThemes } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { calendarDayCopy, calendarReadableDuration } from '../days/dayCopy';
import type { CalendarSummaryMetric } from '../days/workouts';
import { CalendarAgendaSurface, useCardEnd } from './CardSurface';
import { MoreActions } from './MoreActions';
import { WorkoutFeedbackSummary, workoutFeedbackLabel } from './WorkoutFeedbackSummary';
import {
  type CalendarCardItem,
  type CalendarWorkoutCardProps,
  calendarDisplayDigits,
  canTick,
  recordsCount,
  spoken,
} from './workoutCardItem';
import {
  ACTION_SIZE,
  ComparisonLines,
  CompletionBox,
  PlayButton,
  SportTile,
  StatusTint,
  statusLabel,
} from './workoutCardParts';

type CompactProps = Pick<CalendarWorkoutCardProps, 'item' | 'themeMode' | 'summaryMetrics'>;

/** A rest day has nothing to measure or start. */
export function RestCard({ item, themeMode }: CompactProps) {
  const theme = useXeltoTheme(themeMode);
  const { row } = useAppLayout();
  // An empty title also falls back to the general word for rest, so the press target and its
  // controls have a name.
  const title = item.title || calendarDayCopy().rest;
  // A long press on the card and the button for more actions call the same handler.
  return (
    <CalendarAgendaSurface
      testID="calendar-agenda-workout-card"
      theme={themeMode}
      rest
      style={styles.restCard}
    >
      <PressTarget
        accessibilityLabel={title}
        onPress={item.onPress}
        onLongPress={item.onLongPress}
        style={[styles.rest, row]}
      >
        <Icon name="ion/leaf-outline" size={18} color={theme.accentText} />
        <DataText numberOfLines={2} style={[styles.restTitle, themed[themeMode].title]}>
          {title}
        </DataText>
      </PressTarget>
      <ControlsOf value={title}>
        <MoreActions themeMode={themeMode} onPress={item.onLongPress} />
      </ControlsOf>
    </CalendarAgendaSurface>
  );
}

/** The workout's card in the week's agenda. */
export function CompactWorkoutCard({ item, themeMode, summaryMetrics = [] }: CompactProps) {
  const theme = useXeltoTheme(themeMode);
  const { row } = useAppLayout();
  const colors = themed[themeMode];
  const records = recordsCount(item);
  // Counts the same four conditions under which Actions draws something. The two must change
  // together: with records, a tick and a play button the heading keeps 3 × ACTION_SIZE free, and
  // one action left out here would lie over the title.
  const actions = [records > 0, canTick(item), item.onPlay, item.shareAction].filter(
    Boolean,
  ).length;
  // One label for the whole press target, gathered from what is otherwise spread over the card.
  // The status is not part of it but goes along as the target's value.
  const label = spoken(
    item.sport,
    item.title,
    item.outcomeLabel,
    workoutFeedbackLabel(item),
    ...(item.resultComparison ?? []),
    ...item.metrics,
  );
  // The tint comes first and so lies beneath the information; the controls come last and lie above
  // it. When there are no actions, neither the gap nor the overlay is rendered, but the button for
  // more actions remains.
  return (
    <CalendarAgendaSurface testID="calendar-agenda-workout-card" theme={themeMode}>
      <StatusTint item={item} />
      <PressTarget
        accessibilityLabel={label}
        value={statusLabel(item)}
        onPress={item.onPress}
        onLongPress={item.onLongPress}
        style={({ pressed }) => [styles.information, pressed && styles.pressed]}
      >
        <View style={[styles.heading, row]}>
          <SportTile
            item={item}
            theme={theme}
            iconColor={theme.textMuted}
            badge
            style={[styles.tile, colors.tile]}
          />
          <View style={styles.words}>
            <DataText numberOfLines={1} style={[styles.title, colors.title]}>
              {item.title}
            </DataText>
            <ComparisonLines item={item} theme={theme} />
            <View style={[styles.report, row]}>
              {item.outcomeLabel && (
                <DataText numberOfLines={1} style={[styles.outcome, colors.quiet]}>
                  {item.outcomeLabel}
                </DataText>
              )}
              <WorkoutFeedbackSummary
                feeling={item.feeling}
                rpe={item.rpe}
                color={theme.textMuted}
              />
            </View>
          </View>
          {actions > 0 && <View style={{ width: actions * ACTION_SIZE }} />}
        </View>
        <Figures item={item} theme={theme} metrics={summaryMetrics} />
      </PressTarget>
      <ControlsOf value={item.title}>
        {actions > 0 && <Actions item={item} theme={theme} records={records} />}
        <MoreActions themeMode={themeMode} onPress={item.onLongPress} />
      </ControlsOf>
    </CalendarAgendaSurface>
  );
}

interface FiguresProps {
  item: CalendarCardItem;
  theme: XeltoTheme;
  /**
   * Shown in the given order. The kind serves as the key, so each kind may occur only once.
   */
  metrics: readonly CalendarSummaryMetric[];
}

/**
 * Looked up by the metric's kind, so a new kind needs an entry here.
 */
const figureLabels = {
  duration: 'calendar.agenda.duration',
  load: 'calendar.agenda.loadShort',
  distance: 'measurePicker.km',
} as const;

/**
 * Durations are put into readable words. From other values a closing " km" is cut off: "12.5 km"
 * becomes "12.5", while "85" stays as it is. The unit is left to the label underneath.
 */
const shownValue = ({ kind, value }: CalendarSummaryMetric): string =>
  kind === 'duration' ? calendarReadableDuration(value) : value.replace(/ km$/, '');

function Figures({ item, theme, metrics }: FiguresProps) {
  const { row } = useAppLayout();
  const colors = themed[theme.name];
  // With neither figures nor a preview the row is left out, and the card spends no gap on it.
  if (metrics.length === 0 && !item.structurePreview) return null;
  // The dividing line belongs on the side facing the figure before: left in a normal row, right in
  // a reversed one. The first figure has none, so three figures get two lines.
  const divided = row.flexDirection === 'row' ? styles.dividedLeft : styles.dividedRight;
  return (
    <View style={[styles.figures, row]}>
      {metrics.map((metric, at) => (
        <View
          key={metric.kind}
          style={[
            styles.figure,
            metric.kind === 'duration' && styles.duration,
            at > 0 && [divided, colors.line],
          ]}
        >
          <DataText
            numberOfLines={2}
            adjustsFontSizeToFit
            minimumFontScale={0.85}
            style={[styles.value, colors.value]}
          >
            {shownValue(metric)}
          </DataText>
          <DataText
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.65}
            style={[styles.small, colors.quiet]}
          >
            {t(figureLabels[metric.kind])}
          </DataText>
        </View>
      ))}
      {item.structurePreview && (
        <View testID="calendar-structure-preview" style={styles.structure}>
          {item.structurePreview}
        </View>
      )}
    </View>
  );
}

interface ActionsProps {
  item: CalendarCardItem;
  theme: XeltoTheme;
  records: number;
}

/** Lies over the card at the end of its lines: a press here doesn't open the workout. */
function Actions({ item, theme, records }: ActionsProps) {
  // The row follows the reading direction, and useCardEnd pins it to the matching side, over the
  // gap that the heading left free.
  const { row } = useAppLayout();
  const end = useCardEnd();
  const gold = theme.name === 'dark' ? '#F8C968' : '#875B12';
  // The records are only information: read out as text, with no press handler. The thin line
  // stands between play and share and is drawn only when both are there.
  return (
    <View style={[styles.actions, row, end]}>
      {records > 0 && (
        <View
          testID="calendar-record-action"
          accessible
          accessibilityRole="text"
          accessibilityLabel={t('calendarWorkoutCard.records', {
            count: calendarDisplayDigits(String(records)),
          })}
          style={[styles.records, row]}
        >
          <Icon name="ion/trophy" size={14} color={gold} />
          <DataText style={[styles.recordCount, { color: gold }]}>{records}</DataText>
        </View>
      )}
      {canTick(item) && <CompletionBox item={item} theme={theme} />}
      {item.onPlay && <PlayButton item={item} theme={theme} />}
      {item.onPlay && item.shareAction && (
        <View style={[styles.line, { backgroundColor: theme.hairline }]} />
      )}
      {item.shareAction}
    </View>
  );
}

/** Made up once, and not for every one of the cards. */
const themedStyles = (theme: XeltoTheme) =>
  StyleSheet.create({
    title: { fontFamily: theme.fontBold, color: theme.text },
    value: { color: theme.text },
    quiet: { color: theme.textMuted },
    tile: { backgroundColor: theme.control },
    line: { borderColor: theme.hairline },
  });
/**
 * Both sheets are made when the module loads, so changing the theme only picks the other one.
 * Styles that depend on more than the theme don't belong here.
 */
const themed = { light: themedStyles(xeltoThemes.light), dark: themedStyles(xeltoThemes.dark) };

/**
 * The thin line is 1 wide with margins of -0.5 on both sides and takes up no width, so the actions
 * stay as wide as the gap counted for them. A duration beside two other figures gets 2 of 4 parts
 * of what the structure leaves. The structure takes 40% within its limits: 120 of 300, but 90 of
 * 200 and 160 of 500.
 */
const styles = StyleSheet.create({
  restCard: { paddingHorizontal: 12 },
  rest: { flexGrow: 1, gap: 10, justifyContent: 'flex-start' },
  restTitle: { flexShrink: 1, fontSize: 13 },
  information: { flexGrow: 1, alignItems: 'stretch', justifyContent: 'space-between', gap: 4 },
  pressed: { opacity: 0.75 },
  heading: { minHeight: 38, alignItems: 'center', gap: 8 },
  tile: { width: 24, height: 28, borderRadius: 8 },
  words: { flex: 1, minWidth: 0, gap: 1 },
  title: { fontSize: 14 },
  report: { alignItems: 'center', gap: 6 },
  outcome: { flexShrink: 1, fontSize: 11 },
  figures: { alignItems: 'center' },
  figure: { flex: 1, alignItems: 'center', paddingHorizontal: 1 },
  // Written in words, it is longer than the others.
  duration: { flex: 2 },
  dividedLeft: { borderLeftWidth: StyleSheet.hairlineWidth },
  dividedRight: { borderRightWidth: StyleSheet.hairlineWidth },
  value: { fontSize: 13, fontWeight: '700', textAlign: 'center' },
  small: { fontSize: 11 },
  structure: { width: '40%', minWidth: 90, maxWidth: 160, height: 34, overflow: 'hidden' },
  actions: { top: 4 },
  records: {
    width: ACTION_SIZE,
    height: ACTION_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
  },
  recordCount: { fontSize: 12, fontWeight: '700' },
  line: { width: 1, height: 16, marginTop: 14, marginHorizontal: -0.5 },
});
