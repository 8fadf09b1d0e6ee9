import { StyleSheet } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import type { CalendarEvent } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { daysBetween, serverDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { eventRoute, untilEventText } from './eventRoute';
import { useUpcomingEvents } from './useUpcomingEvents';

const FLAG = '\u26FF';

/** The races ahead, as the home names them. */
export function UpcomingEvents() {
  useLocale();
  const { params, open } = useScreen<'upcoming'>();
  const events = useUpcomingEvents(params?.data);
  const today = useToday();
  return (
    <Page title={t('native.nfe716882f28b')}>
      {events.map((event) => (
        <RecordBoundary key={event.id}>
          <EventRow
            event={event}
            untilEvent={untilEventText(daysBetween(today, serverDay(event.event_date)))}
            onPress={() => open('event', eventRoute(event, today))}
          />
        </RecordBoundary>
      ))}
    </Page>
  );
}

interface EventRowProps {
  event: CalendarEvent;
  /** Empty when the event's day is past or unknown. */
  untilEvent: string;
  onPress: () => void;
}

function EventRow({ event, untilEvent, onPress }: EventRowProps) {
  const theme = useXeltoTheme();
  const small = [styles.small, { color: theme.textMuted, fontFamily: theme.fontRegular }];
  return (
    <PressTarget onPress={onPress} style={[styles.row, { borderTopColor: theme.hairline }]}>
      <DataText style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}>
        {event.name}
        {FLAG}
      </DataText>
      <DataText style={small}>{event.event_date ?? ''}</DataText>
      {untilEvent !== '' && <DataText style={small}>{untilEvent}</DataText>}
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
