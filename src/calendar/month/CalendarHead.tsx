import { useDeferredValue, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import type { Id } from '#/backend/types';
import { contentColumn } from '#/design/layout';
import { GlassBackdrop } from '#/design/surfaces/glassLayers';
import { useXeltoTheme } from '#/design/theme/provider';
import { withAlpha } from '#/design/theme/withAlpha';
import type { CalendarDay } from '#/locale/dayNumbers';
import { formatViewMonthLabel, jalaliDateKey } from '#/locale/jalali';
import { useScreen } from '#/shell/navigation/useScreen';
import type { CalendarDayMap } from '../days/dayMap';
import { useCalendarToday } from '../days/useCalendarToday';
import { CALENDAR_CONTENT_INSET } from '../look';
import { CalendarReadinessSummary } from '../readiness/CalendarReadinessSummary';
import { CalendarDisclosure } from './CalendarDisclosure';
import { CalendarMonthNavigation } from './CalendarMonthNavigation';
import { CalendarWeekStrip } from './CalendarWeekStrip';
import type { EnsureMonth } from './useMissingMonths';
import { XELTOCalendarGrid } from './XELTOCalendarGrid';

export interface CalendarHeadProps {
  /** Whose days they are. */
  userId: Id | undefined;
  dayByKey: CalendarDayMap;
  selectedDateKey: string;
  /** Any day of the week that is shown. */
  weekAnchor: CalendarDay;
  onSelectDay: (dateKey: string) => void;
  /** Goes so many weeks on, or back for a number below 0. */
  onMoveWeeks: (weeks: number) => void;
  onMoveMonths: (months: number) => void;
  onToday: () => void;
  onOpenDatePicker: () => void;
  onUpload: () => void;
  onEnsureMonth: EnsureMonth;
}

interface Measured {
  onLayout: (event: LayoutChangeEvent) => void;
}

/** How fit the athlete is today, and the week or the month of the selected day. */
export function CalendarHead({
  userId,
  dayByKey,
  selectedDateKey,
  weekAnchor,
  onSelectDay,
  onMoveWeeks,
  onMoveMonths,
  onToday,
  onOpenDatePicker,
  onUpload,
  onEnsureMonth,
  onLayout,
}: CalendarHeadProps & Measured) {
  const theme = useXeltoTheme();
  const { open } = useScreen<'calendar'>();
  const [monthExpanded, setMonthExpanded] = useState(false);
  const today = useCalendarToday();
  const load = dayByKey.get(jalaliDateKey(today.year, today.month, today.dat))?.extra?.today;
  const days = { dayByKey, selectedDateKey, weekAnchor };
  // What is folded away follows after the picture that answers a press.
  const laterDays = useDeferredValue(days);
  const [strip, grid] = monthExpanded ? [laterDays, days] : [days, laterDays];
  const { year, month, day } = weekAnchor;
  return (
    <View
      onLayout={onLayout}
      style={[
        styles.head,
        // Days that scroll by beneath only tint it.
        { borderBottomColor: theme.hairline, backgroundColor: withAlpha(theme.surface, 'E6') },
      ]}
    >
      <View aria-hidden style={styles.glass}>
        <View style={styles.blur}>
          <GlassBackdrop
            allowAndroidBlur
            dark={theme.name === 'dark'}
            blurAmount={10}
            fallbackColor={theme.surface}
          />
        </View>
      </View>
      <View style={contentColumn}>
        <CalendarDisclosure
          expanded={monthExpanded}
          onExpand={() => setMonthExpanded(true)}
          onCollapse={() => setMonthExpanded(false)}
          header={
            <>
              {load && (
                <View style={styles.inset}>
                  <CalendarReadinessSummary
                    today={load}
                    onDetails={() =>
                      open('readinessChart', { athleteId: userId, metric: 'readiness' })
                    }
                  />
                </View>
              )}
              <CalendarMonthNavigation
                label={formatViewMonthLabel(year, month, day)}
                onUpload={onUpload}
                onOpen={onOpenDatePicker}
                onPrevious={() => onMoveMonths(-1)}
                onNext={() => onMoveMonths(1)}
                onToday={onToday}
              />
            </>
          }
          week={
            <View style={styles.inset}>
              <CalendarWeekStrip
                dayByKey={strip.dayByKey}
                selectedDateKey={strip.selectedDateKey}
                weekAnchor={strip.weekAnchor}
                jalaliDate={today}
                onSelect={onSelectDay}
                onMoveWeeks={onMoveWeeks}
              />
            </View>
          }
          month={
            <XELTOCalendarGrid
              dayByKey={grid.dayByKey}
              selectedDateKey={grid.selectedDateKey}
              jalaliDate={today}
              onDayPress={onSelectDay}
              onEnsureMonth={monthExpanded ? onEnsureMonth : undefined}
            />
          }
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  head: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    zIndex: 1,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  glass: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  // Browsers blur less and less towards an edge: this one lies outside.
  blur: { ...StyleSheet.absoluteFill, bottom: -40 },
  inset: { paddingHorizontal: CALENDAR_CONTENT_INSET },
});
