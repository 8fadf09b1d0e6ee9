import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { ControlsOf, PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { XeltoTheme } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { ActivityCardSurface, CalendarAgendaSurface } from './CardSurface';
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
  ComparisonLines,
  CompletionBox,
  PlayButton,
  SportTile,
  StatusTint,
  statusLabel,
} from './workoutCardParts';

/** A workout's card with room for all that is known of it. */
export function FullWorkoutCard({
  item,
  themeMode,
  calendar = false,
  rest = false,
  chart,
  children,
  decoration,
}: CalendarWorkoutCardProps) {
  const theme = useXeltoTheme(themeMode);
  const { row } = useAppLayout();
  const rated = calendar && !rest;
  const content = (
    <>
      {rated && <StatusTint item={item} />}
      <PressTarget
        accessibilityLabel={spoken(
          item.sport,
          item.title,
          item.outcomeLabel,
          rated ? workoutFeedbackLabel(item) : undefined,
          ...(item.resultComparison ?? []),
          ...item.metrics,
        )}
        value={rated && statusLabel(item)}
        onPress={item.onPress}
        onLongPress={item.onLongPress}
        style={({ pressed }) => [styles.main, row, pressed && styles.pressed]}
      >
        <SportTile
          item={item}
          theme={theme}
          iconColor={iconColor(item, theme, calendar)}
          badge={rated}
          style={[styles.tile, { backgroundColor: tileColor(item, theme, calendar) }]}
        />
        <Words item={item} theme={theme} rated={rated} />
        {chart && <View style={styles.chart}>{chart}</View>}
      </PressTarget>
      <ControlsOf value={item.title}>
        {!rest && canTick(item) && <CompletionBox item={item} theme={theme} />}
        {item.onPlay && <PlayButton item={item} theme={theme} disc />}
        {item.shareAction}
      </ControlsOf>
    </>
  );
  const card = { testID: 'calendar-workout-card', theme: themeMode, decoration };
  return calendar ? (
    <CalendarAgendaSurface {...card} rest={rest} style={[styles.card, row]}>
      {content}
    </CalendarAgendaSurface>
  ) : (
    <ActivityCardSurface {...card} entrance style={styles.stack}>
      <View style={[styles.card, row]}>{content}</View>
      {children}
    </ActivityCardSurface>
  );
}

function iconColor(item: CalendarCardItem, theme: XeltoTheme, calendar: boolean) {
  const own = item.statusIconColor;
  if (!own && !(theme.name === 'dark' && item.done)) return undefined;
  return calendar ? theme.textMuted : (own ?? theme.accent);
}

function tileColor({ done }: CalendarCardItem, theme: XeltoTheme, calendar: boolean): string {
  if (calendar) return theme.control;
  if (!done) return theme.surfaceSunken;
  return theme.name === 'dark' ? theme.accentSoft : 'rgba(31,174,99,.12)';
}

interface WordsProps {
  item: CalendarCardItem;
  theme: XeltoTheme;
  rated: boolean;
}

function Words({ item, theme, rated }: WordsProps) {
  const { row } = useAppLayout();
  const records = recordsCount(item);
  const bold = { fontFamily: theme.fontBold };
  const start = row.flexDirection === 'row' ? 'flex-end' : 'flex-start';
  return (
    <View style={styles.words}>
      {!item.icon && (
        <DataText numberOfLines={1} style={[styles.sport, bold, { color: theme.textMuted }]}>
          {item.sport}
        </DataText>
      )}
      <View style={[styles.titleRow, row]}>
        <DataText numberOfLines={2} style={[styles.title, bold, { color: theme.text }]}>
          {item.title}
        </DataText>
        {records > 0 && (
          <View style={[styles.records, row]}>
            <Icon name="ion/trophy-outline" size={12} color="#B98115" />
            <DataText style={[styles.small, { color: theme.textMuted }]}>
              {t('calendarWorkoutCard.records', { count: calendarDisplayDigits(String(records)) })}
            </DataText>
          </View>
        )}
      </View>
      <ComparisonLines item={item} theme={theme} />
      {item.outcomeLabel && (
        <DataText numberOfLines={1} style={[styles.small, { color: theme.textMuted }]}>
          {item.outcomeLabel}
        </DataText>
      )}
      <View style={[styles.metrics, row]}>
        {item.metrics.map((metric) => (
          <DataText key={metric} style={[styles.metric, { color: theme.textMuted }]}>
            {metric}
          </DataText>
        ))}
      </View>
      {rated && (
        <WorkoutFeedbackSummary feeling={item.feeling} rpe={item.rpe} color={theme.textMuted} />
      )}
      {item.structurePreview && (
        <View testID="calendar-structure-preview" style={[styles.structure, { alignSelf: start }]}>
          {item.structurePreview}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { minHeight: 0, alignItems: 'center', gap: 8, padding: 10 },
  stack: { minHeight: 0 },
  main: { flex: 1, minWidth: 0, gap: 10, justifyContent: 'flex-start' },
  pressed: { opacity: 0.75 },
  tile: { width: 40, height: 40, borderRadius: 12 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  chart: { width: '48%' },
  sport: { fontSize: 10 },
  titleRow: { alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, fontSize: 14 },
  records: { alignItems: 'center', gap: 4 },
  small: { fontSize: 11 },
  metrics: { flexWrap: 'wrap', columnGap: 10, rowGap: 2 },
  metric: { fontSize: 12, fontWeight: '700' },
  structure: { width: 160, maxWidth: '100%', height: 34, marginTop: 6 },
});
