import { StyleSheet } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import type { CalendarEvent } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { daysBetween, serverDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { giveDayInfo } from '#/workout-model/days/dayInfo';
import { useUpcomingEvents } from './useUpcomingEvents';

const FLAG = '\u26FF';

/** The races ahead, as the home names them. */
export function UpcomingEvents() {
  useLocale();
  const { params, open } = useScreen<'upcoming'>();
  const events = useUpcomingEvents(params?.data);
  const today = useToday();
  const show = (event: CalendarEvent, daysLeft: number) => {
    const { JYear: year, JMonth: month, JDay: day } = giveDayInfo(event.event_date) ?? {};
    const untilEvent = t('native.n35acd20bd84a', { p0: daysLeft });
    open('event', { code: event.id, year, month, day, bool: daysLeft >= 0, untilEvent });
  };
  return (
    <Page title={t('native.nfe716882f28b')}>
      {events.map((event) => {
        const daysLeft = daysBetween(today, serverDay(event.event_date));
        return (
          <EventRow
            key={event.id}
            event={event}
            daysLeft={daysLeft}
            onPress={() => show(event, daysLeft)}
          />
        );
      })}
    </Page>
  );
}

interface EventRowProps {
  event: CalendarEvent;
  /** Not a number when the event's day is unknown. */
  daysLeft: number;
  onPress: () => void;
}

function EventRow({ event, daysLeft, onPress }: EventRowProps) {
  const theme = useXeltoTheme();
  const small = [styles.small, { color: theme.textMuted, fontFamily: theme.fontRegular }];
  return (
    <PressTarget onPress={onPress} style={[styles.row, { borderTopColor: theme.hairline }]}>
      <DataText style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}>
        {event.name}
        {FLAG}
      </DataText>
      <DataText style={small}>{event.event_date ?? ''}</DataText>
      {daysLeft >= 0 && (
        <DataText style={small}>{t('native.n35acd20bd84a', { p0: daysLeft })}</DataText>
      )}
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'stretch',
    gap: 4,
    paddingTop: 16,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderRadius: 0,
  },
  name: { fontSize: 16, lineHeight: 24 },
  small: { fontSize: 13, lineHeight: 20 },
});
