/*
 * Picks a card by the kind of a notice: a coach request, an event, a metric or a workout, and a
 * plain card with a badge and a sentence for the rest. The kind checks also carry the casts
 * further down, since each special card reads notifiable in the shape that its check stands for.
 * Opening goes back to the screen through onOpen with the whole item, and requests have their two
 * answers besides. Events and metrics share a line that says who they are about.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { sameId } from '#/backend/store/ids';
import type {
  Athlete,
  BodyMetricEntry,
  CalendarEvent,
  CoachAthleteRequest,
  NotificationItem,
} from '#/backend/types';
import { CalendarEventCard } from '#/calendar/agenda/CalendarEventCard';
import { untilEventText } from '#/calendar/entries/events/eventRoute';
import { Row } from '#/design/Row';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { daysBetween, serverDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { athleteName } from '#/shell/chrome/athleteName';
import { storedValue } from '#/workout-model/entries/storedValue';
import { presentHealthMetricName } from '#/workout-model/healthMetricNames';
import {
  isCoachRequestNotification,
  isEventNotification,
  isMetricNotification,
  isWorkoutNotification,
  notificationDescription,
} from '../kinds';
import { wasUnread } from '../readMarks';
import { Aside, Badge, NoticeCard, UnreadEdge, Words } from './NoticeCard';
import { NotificationWorkoutCard } from './NotificationWorkoutCard';
import { RequestCard } from './RequestCard';
import { workoutCardProps } from './workoutCardProps';

export interface NotificationCardProps {
  item: NotificationItem;
  /** The day of a workout as its card bears it. */
  dateLabel: string;
  isCoach: boolean;
  /** The coach's roster. */
  athletes: readonly Athlete[];
  /** This request is being answered. */
  acting: boolean;
  /**
   * Gets the whole notice, not just its target, because the receiver both marks it as read and
   * works out a route from it.
   */
  onOpen: (item: NotificationItem) => void;
  onAccept: (request: CoachAthleteRequest) => void;
  onDecline: (request: CoachAthleteRequest) => void;
}

/** A notice in the form of what it is about. */
export const NotificationCard = memo((props: NotificationCardProps) => {
  useLocale();
  const { item, isCoach, athletes, dateLabel, onOpen } = props;
  // The first check that fits decides, so their order matters if a notice could ever pass two of
  // them. RequestCard gets all props because it needs both answers and acting.
  if (isCoachRequestNotification(item)) return <RequestCard {...props} />;
  if (isEventNotification(item)) return <EventNotice {...props} />;
  if (isMetricNotification(item)) return <MetricNotice {...props} />;
  if (isWorkoutNotification(item)) {
    // The date and the press handler stand after the spread and win over props of the same name in
    // it.
    return (
      <NotificationWorkoutCard
        {...workoutCardProps(item, isCoach, athletes)}
        dateLabel={dateLabel}
        onPress={() => onOpen(item)}
      />
    );
  }
  // The badge shows the server's type as it is, and the translated word only if the type is null
  // or undefined.
  return (
    <NoticeCard unread={wasUnread(item)} onPress={() => onOpen(item)}>
      <Badge text={item.notifiable_type ?? t('notices.update')} />
      <Words text={notificationDescription(item.description, t('notices.trainingNews'))} />
    </NoticeCard>
  );
});

type NoticeProps = Pick<NotificationCardProps, 'item' | 'athletes' | 'onOpen'>;

/** Who it is about, and what the server says of it. */
function About({ item, athletes }: Pick<NoticeProps, 'item' | 'athletes'>) {
  // Despite its name, user_id holds a person with an id and a full name, hence the new name here.
  const { user_id: person, description } = item;
  // An athlete from the roster is named by athleteName, anyone else by the full name that came
  // with the notice. With an empty roster it is always the latter.
  const known = athletes.find(({ id }) => sameId(id, person?.id));
  const name = known ? athleteName(known) : person?.full_name;
  // Trims both texts and drops the empty ones: a name of " A " and a blank description leave just
  // ["A"]. If both are missing, the whole line goes, and no empty row takes up a gap in the card.
  const texts = [name, description].flatMap((text) => text?.trim() || []);
  if (texts.length === 0) return null;
  // A name may be written in the other direction than what is said.
  return (
    <Row style={styles.about}>
      {texts.map((text) => (
        <Aside key={text} text={text} />
      ))}
    </Row>
  );
}

function EventNotice({ item, athletes, onOpen }: NoticeProps) {
  const theme = useXeltoTheme();
  // The cast rests on isEventNotification, which the caller has checked. Don't draw this for
  // another kind of notice.
  const event = item.notifiable as unknown as CalendarEvent;
  // Counts from today to the event, so an event of today gives 0 and still counts as future, while
  // yesterday's gives -1 and doesn't.
  const days = daysBetween(useToday(), serverDay(event.event_date));
  // An event without a name borrows the notice's description. The name goes into a copy of the
  // event, because the original belongs to the notice and mustn't be changed while drawing.
  const name = event.name ?? notificationDescription(item.description, t('notices.trainingNews'));
  return (
    <View style={styles.event}>
      <About item={item} athletes={athletes} />
      <View>
        <CalendarEventCard
          event={{ ...event, name }}
          future={days >= 0}
          untilEvent={untilEventText(days)}
          themeMode={theme.name}
          onPress={() => onOpen(item)}
        />
        <UnreadEdge unread={wasUnread(item)} style={styles.eventEdge} />
      </View>
    </View>
  );
}

function MetricNotice({ item, athletes, onOpen }: NoticeProps) {
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  const metric = item.notifiable as unknown as BodyMetricEntry;
  const name = metric.metric_type_name?.trim();
  // A missing count becomes 0, which hides the line about further items.
  const more = Number(metric.item_count ?? 0);
  return (
    <NoticeCard unread={wasUnread(item)} onPress={() => onOpen(item)}>
      <Row style={styles.head}>
        <Icon name="ion/speedometer-outline" size={16} color={theme.textMuted} />
        <Badge text={t('native.nbca73011e221')} />
      </Row>
      <About item={item} athletes={athletes} />
      {name && <Words text={`${presentHealthMetricName(name, locale)}: ${storedValue(metric)}`} />}
      {more !== 0 && <Aside text={`${more} ${t('notices.moreItems')}`} />}
    </NoticeCard>
  );
}

/**
 * The name and the description may wrap, so a long description moves below the name instead of
 * being squeezed beside it.
 */
const styles = StyleSheet.create({
  about: { flexWrap: 'wrap', justifyContent: 'flex-start', columnGap: 4 },
  event: { gap: 4 },
  // The card keeps a distance to the next one.
  eventEdge: { bottom: 8 },
  head: { justifyContent: 'flex-start', gap: 6 },
});
