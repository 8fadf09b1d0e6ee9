import { Animated, StyleSheet, View } from 'react-native';
import type { WeekStripDay } from '#/design/calendar/WeekTile';
import { XeltoWeekStrip } from '#/design/calendar/XeltoWeekStrip';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import type { CalendarDay } from '#/locale/dayNumbers';
import { addJalaliDays, type JalaliDate } from '#/locale/jalali';
import { t } from '#/locale/translate';
import { inertProps } from '#/platform/inert';
import type { CalendarDayMap } from '../days/dayMap';
import { buildStripDays } from './buildStripDays';
import { useWeekSlides } from './useWeekSlides';

interface CalendarWeekStripProps {
  /** Any day of the week that is shown. */
  weekAnchor: CalendarDay;
  selectedDateKey: string;
  /** Today. */
  jalaliDate: JalaliDate;
  dayByKey: CalendarDayMap;
  onSelect: (dateKey: string) => void;
  onMoveWeeks: (weeks: number) => void;
}

/** One week; a swipe brings the one before or after it. */
export function CalendarWeekStrip({
  weekAnchor,
  selectedDateKey,
  jalaliDate: today,
  dayByKey,
  onSelect,
  onMoveWeeks,
}: CalendarWeekStripProps) {
  const { year, month, day } = weekAnchor;
  const weeks = [-1, 0, 1].map((by) => {
    const { dat, ...date } = addJalaliDays(year, month, day, 7 * by);
    const days = buildStripDays({ ...date, day: dat }, dayByKey, selectedDateKey, today);
    return { by, days, key: days[0]?.key ?? '' };
  });
  const shown = weeks[1];
  const slides = useWeekSlides(shown?.key ?? '', onMoveWeeks);
  return (
    <View>
      <WeekdayNames days={shown?.days ?? []} />
      <View
        {...slides.drag.handlers}
        role="group"
        aria-label={t('native.ne29a69e50889')}
        onLayout={({ nativeEvent }) => slides.measure(nativeEvent.layout.width)}
        style={[styles.viewport, slides.drag.style]}
      >
        <Animated.View style={{ transform: [{ translateX: slides.offset }] }}>
          {weeks.map(
            ({ by, days, key }) =>
              (by === 0 || slides.measured) && (
                <View
                  key={key}
                  {...inertProps(by !== 0)}
                  style={[styles.week, by !== 0 && styles.beside, { left: slides.placeOf(by) }]}
                >
                  <XeltoWeekStrip
                    minimal
                    hideWeekdays
                    embedded
                    rtl
                    days={days}
                    onDayPress={({ key: dateKey }) => slides.isMoving() || onSelect(dateKey)}
                  />
                </View>
              ),
          )}
        </Animated.View>
      </View>
    </View>
  );
}

/** They stay in place while the weeks slide below them. The days say their weekdays themselves. */
function WeekdayNames({ days }: { days: readonly WeekStripDay[] }) {
  const theme = useXeltoTheme();
  return (
    <Row aria-hidden style={styles.names}>
      {days.map(({ weekday, selected }) => (
        <DataText
          key={weekday}
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.7}
          style={[styles.name, { color: selected ? theme.accentText : theme.textSubtle }]}
        >
          {weekday}
        </DataText>
      ))}
    </Row>
  );
}

const styles = StyleSheet.create({
  // Room for the shadow of the selected day, also inside each week: none peeks in beside another.
  viewport: { overflow: 'hidden', marginHorizontal: -12 },
  week: { paddingHorizontal: 12, paddingBottom: 8 },
  beside: { position: 'absolute', top: 0, width: '100%' },
  // The gaps are those of the days.
  names: { gap: 4, paddingHorizontal: 2, pointerEvents: 'none' },
  name: { flex: 1, textAlign: 'center', fontFamily: xeltoFonts.bold, fontSize: 10 },
});
