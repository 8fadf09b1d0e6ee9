import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useDeferredValue, useEffect, useRef, useState } from 'react';
import {
  Animated,
  Platform,
  type ScrollViewInstance,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import { contentColumn } from '#/design/layout';
import { RefreshableScrollView } from '#/design/sheets/RefreshableScrollView';
import { useXeltoTheme } from '#/design/theme/provider';
import { after } from '#/platform/after';
import { BlurScope } from '#/platform/Blur';
import { keepBelow } from '#/platform/coveredTop';
import { CalendarDailyCheckinPrompt } from '#/wellness/checkin/CalendarDailyCheckinPrompt';
import { isCoachUser } from '#/workout-model/role';
import type { AgendaHost } from './agenda/agendaHost';
import { CalendarWeekDetail } from './agenda/CalendarWeekDetail';
import { CALENDAR_CONTENT_INSET } from './look';
import { CalendarAnimatedBg } from './month/CalendarAnimatedBg';
import { CalendarHead, type CalendarHeadProps } from './month/CalendarHead';

interface CalendarPwaLayoutProps extends Omit<CalendarHeadProps, 'userId'> {
  host: AgendaHost;
  refreshing: boolean;
  onRefresh: () => void;
}

/** The calendar's body: the days of a week, and above them a head of glass to find the week in. */
export function CalendarPwaLayout({
  host,
  refreshing,
  onRefresh,
  ...head
}: CalendarPwaLayoutProps) {
  const theme = useXeltoTheme();
  const isCoach = useAppSelector(({ Me }) => isCoachUser(Me?.user));
  const scrollRef = useRef<ScrollViewInstance>(null);
  const [focusRequest, setFocusRequest] = useState(0);
  const showSelected = useCallback(() => setFocusRequest((count) => count + 1), []);
  useFocusEffect(showSelected);
  // While the month opens the head grows with every frame, and only the room for it is drawn anew.
  const [headHeight] = useState(() => new Animated.Value(220));
  // There the circle of pulling the days down appears.
  const [covered, coverTop] = useRested(220);
  // A press is answered by the head first, and the days below it follow. Those of another athlete
  // come at once: the week before would stand there empty meanwhile.
  const { userId } = host;
  const { weekAnchor, selectedDateKey } = head;
  const asked = { userId, weekAnchor, selectedDateKey, focusRequest };
  const before = useDeferredValue(asked);
  const shown = before.userId === userId ? before : asked;
  return (
    <View style={styles.fill}>
      <BlurScope
        behind={
          <View style={[StyleSheet.absoluteFill, { backgroundColor: theme.surface }]}>
            <CalendarAnimatedBg />
          </View>
        }
      >
        {/* First for whoever reads or walks through the screen, and drawn over the days. */}
        <CalendarHead
          {...head}
          userId={host.userId}
          onLayout={({ nativeEvent: { layout } }) => {
            headHeight.setValue(layout.height);
            coverTop(layout.height);
            keepBelow(scrollRef.current, layout.height);
          }}
          onToday={() => {
            head.onToday();
            showSelected();
          }}
        />
        <RefreshableScrollView
          ref={scrollRef}
          refreshing={refreshing}
          onRefresh={onRefresh}
          covered={covered}
          showsVerticalScrollIndicator={false}
          style={keepPlace}
          contentContainerStyle={styles.agenda}
        >
          <Animated.View style={{ height: headHeight }} />
          {/* Its places are counted from here: scrolled to, a day stands just below the head. */}
          <View>
            <CalendarWeekDetail
              weekAnchor={shown.weekAnchor}
              selectedDateKey={shown.selectedDateKey}
              dayByKey={head.dayByKey}
              focusRequest={shown.focusRequest}
              refreshing={refreshing}
              scrollRef={scrollRef}
              host={host}
            />
          </View>
        </RefreshableScrollView>
      </BlurScope>
      {!isCoach && <CalendarDailyCheckinPrompt />}
    </View>
  );
}

const REST_MS = 200;

/** A height that may change with every picture, as it is once it has come to rest. */
function useRested(first: number) {
  const [rested, setRested] = useState(first);
  const stop = useRef(() => {});
  useEffect(() => () => stop.current(), []);
  const change = (height: number) => {
    stop.current();
    stop.current = after(REST_MS, () => setRested(height));
  };
  return [rested, change] as const;
}

/** A growing head pushes the days down, where browsers would rather scroll them back under it. */
const keepPlace = Platform.OS === 'web' && ({ overflowAnchor: 'none' } as ViewStyle);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  // The page around it ends above the tab bar.
  agenda: { ...contentColumn, paddingHorizontal: CALENDAR_CONTENT_INSET, paddingBottom: 48 },
});
