/*
 * Turns one day of the athlete's calendar into its agenda row and connects the entries with
 * navigation, the add sheet and the ticking of workouts. CalendarDayRow handles the date, the
 * selection and adding; dayContent then decides between cards, a loading text and nothing;
 * DayContent draws the cards and acts on them. Today is read once at the top and handed down, so
 * the badge, the countdown of races and the workouts move to a new day together. The right to edit
 * decides which actions are passed on to the notes' neighbours, such as events, documents and
 * metrics.
 */
import { StyleSheet, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import { getHttpStatus } from '#/backend/http/errors';
import { useToday } from '#/backend/services/appReturn';
import { resetNotes } from '#/backend/store/actions';
import { sameId } from '#/backend/store/ids';
import { noteSaved } from '#/backend/store/saved';
import { dispatch, useAppSelector } from '#/backend/store/store';
import type {
  BodyMetricEntry,
  CalendarDayItem,
  CalendarEvent,
  CalendarNote,
} from '#/backend/types';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { jalaliToDate } from '#/locale/jalali';
import { daysBetween } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Toaster } from '#/shell/chrome/Toaster';
import { navigate } from '#/shell/navigation/navigate';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { DailyCheckinCard } from '#/wellness/checkin/cards/DailyCheckinCard';
import { isCoachUser } from '#/workout-model/role';
import { setCalendarAddDate } from '../addDate';
import { useDayAddAction } from '../adding/CalendarDayAddSheet';
import { completionCalls } from '../completion/completionCalls';
import { useCalendarWorkoutCompletion } from '../completion/useWorkoutCompletion';
import { WorkoutFeelingModal } from '../completion/WorkoutFeelingModal';
import { gregorianDateParam, paddedDateKey } from '../days/dayKeys';
import { getCalendarDateKey, getDayWorkouts } from '../days/dayMap';
import { CalendarHealthDocumentRow } from '../documents/CalendarHealthDocumentRow';
import { useMayEditEntries } from '../editRights';
import { untilEventText } from '../entries/events/eventRoute';
import type { AgendaHost, CalendarSheetData } from './agendaHost';
import { CalendarAgendaDay, CalendarWorkoutStack } from './CalendarAgendaDay';
import { CalendarEventCard } from './CalendarEventCard';
import { DayMetric } from './DayMetric';
import { DayNote } from './DayNote';
import { DayWorkout } from './DayWorkout';

interface CalendarDayRowProps {
  item: CalendarDayItem;
  selected: boolean;
  host: AgendaHost;
}

/** One day of the agenda with all that the athlete's calendar holds for it. */
export function CalendarDayRow({ item, selected, host }: CalendarDayRowProps) {
  // Called for the tie to the language, as the texts here are translated without a locale
  // argument.
  useLocale();
  const { themeMode, navigation } = host;
  // A day without a key becomes an empty text, which setCalendarAddDate takes as no choice, so
  // that adding falls back to today.
  const dateKey = getCalendarDateKey(item) ?? '';
  const adding = useDayAddAction(dateKey, themeMode, navigation);
  const today = useToday();
  const select = () => {
    // Selecting a day also moves the day that add actions elsewhere in the calendar start with.
    setCalendarAddDate(dateKey);
    host.onSelectDay(dateKey);
  };
  const add = () => {
    // Comes first and does not depend on the rights: where nothing may be added, a press on the
    // empty line still selects the day and then does nothing more.
    select();
    adding.ask?.();
  };
  // Both sides are Gregorian day texts compared as they are, so they must be written in the same
  // format.
  const isToday = gregorianDateParam(item) === today;
  // Staff are excluded even in their own calendar: an athlete with id 7 viewing calendar 7 gets
  // the check-in card, a coach or an admin with id 7 does not.
  const isOwn = useAppSelector(({ Me }) => {
    const isStaff = isCoachUser(Me?.user) || Me?.user?.is_admin === true;
    return !isStaff && sameId(Me?.user?.id, host.userId);
  });
  return (
    <>
      {isToday && isOwn && <DailyCheckinCard variant="calendar" />}
      <CalendarAgendaDay
        date={jalaliToDate({ ...item, day: Number(item.day) })}
        isToday={isToday}
        selected={selected}
        themeMode={themeMode}
        onSelect={select}
        onAdd={add}
        showAdd={adding.ask !== undefined}
      >
        {dayContent({ item, today, host })}
      </CalendarAgendaDay>
      {adding.sheet}
    </>
  );
}

interface DayContentProps {
  item: CalendarDayItem;
  /** The phone's day. */
  today: string;
  host: AgendaHost;
}

/** Nothing for an empty day: the day then offers to add something. */
function dayContent({ item, today, host }: DayContentProps) {
  // Called as a function and not drawn as a component, so that undefined reaches CalendarAgendaDay
  // as its children. A component that draws nothing would be an element, hence truthy, and would
  // hide the offer to add something. Hooks belong in DayContent, which is mounted just for days
  // with entries.
  const { notes, events, healthDocuments, userMetrics } = item.extra ?? {};
  const lists = [notes, events, healthDocuments, userMetrics, getDayWorkouts(item)];
  if (lists.some((list) => recordsOf<object>(list).length > 0)) {
    return <DayContent item={item} today={today} host={host} />;
  }
  // Reached when there are no entries, so a day that has some keeps showing them while it is
  // pending.
  return item.calendarPending ? <Loading themeMode={host.themeMode} /> : undefined;
}

function Loading({ themeMode }: Pick<AgendaHost, 'themeMode'>) {
  const theme = useXeltoTheme(themeMode);
  return (
    <DataText style={[styles.loading, { color: theme.textMuted, fontFamily: theme.fontRegular }]}>
      {t('calendar.state.loading')}
    </DataText>
  );
}

function DayContent({ item, today, host }: DayContentProps) {
  const { navigation, themeMode, userId } = host;
  const { year, month, day, dayOfWeek } = item;
  // The day in the form that the routes and the action sheets receive, with its number converted
  // because the item may hold it as text.
  const place = { year, month, day: Number(day), dayOfWeek };
  const workouts = getDayWorkouts(item);
  const metrics = recordsOf(item.extra?.userMetrics);
  const notes = recordsOf(item.extra?.notes);
  const events = recordsOf(item.extra?.events);
  const documents = recordsOf(item.extra?.healthDocuments);
  // Metrics and workouts share the lower stack; the group above needs to know whether it follows,
  // for its margin.
  const stacked = metrics.length + workouts.length > 0;
  // Counts from today to this day: 1 for tomorrow, 0 for today and negative for the past. With 10
  // May as today, the row of 11 May gets 1, and at midnight 0.
  const untilDay = daysBetween(today, gregorianDateParam(item));
  const mayEdit = useMayEditEntries(userId);
  /** Offers what can be done with an entry, to whoever may do it. */
  const actionsOf = (entry: CalendarSheetData) =>
    mayEdit ? () => host.onLongPressItem(entry) : undefined;

  // One instance serves all workouts of the day. It holds a single pending tick, which is matched
  // to its workout by id further down, and a single feedback dialog.
  const completion = useCalendarWorkoutCompletion(userId, {
    ...completionCalls(userId),
    async onError(failure) {
      // Comes first because a failure caused by an ended session is dealt with there; the toast
      // would then be one message too many.
      if (await leaveEndedSession(failure)) return;
      Toaster({ type: 'error', text1: t('workoutOutcome.error') }, failure);
      // Somebody has deleted it meanwhile: the days are to show what there is now.
      if (getHttpStatus(failure) === 404) noteSaved(userId);
    },
  });

  // The notes in the store are reset before the screen opens, and awaited, so navigation does not
  // overtake the reset.
  const openNote = async ({ id }: Pick<CalendarNote, 'id'>) => {
    await resetNotes(dispatch);
    navigate(navigation, 'notes', { ...place, id });
  };
  // Whoever may edit goes straight to the form, which loads by the event's id; others get the
  // event's page, with the countdown worked out here.
  const openEvent = ({ id }: CalendarEvent) => {
    if (mayEdit) {
      const data = { date: paddedDateKey(getCalendarDateKey(item) ?? '') };
      navigate(navigation, 'eventForm', { eventId: id, returnToCalendar: true, data });
    } else {
      // The day itself still counts as ahead, in line with the card, which treats 0 as future too.
      const ahead = { bool: untilDay >= 0, untilEvent: untilEventText(untilDay) };
      navigate(navigation, 'event', { ...place, ...ahead, code: id, userId: Number(userId) });
    }
  };
  // Used for the press as well as the long press, so the metric's screen and its action sheet work
  // on the same data.
  const metricData = ({ unique_code, created_at }: BodyMetricEntry) => ({
    ...place,
    code: unique_code ?? '',
    name: host.athleteName,
    created_at,
  });

  // Notes, events and documents come first, then metrics and workouts. Each entry has a boundary
  // of its own, so one that fails while drawing does not take the rest of the day with it.
  return (
    <>
      {notes.length + events.length + documents.length > 0 && (
        <View style={[styles.entries, stacked && styles.beforeStack]}>
          {notes.map((note) => (
            <RecordBoundary key={note.id}>
              <DayNote note={note} themeMode={themeMode} onPress={() => openNote(note)} />
            </RecordBoundary>
          ))}
          {events.map((event) => (
            <RecordBoundary key={event.id}>
              <CalendarEventCard
                event={event}
                // Whoever races today has not missed it yet.
                future={untilDay >= 0}
                untilEvent={untilEventText(untilDay)}
                themeMode={themeMode}
                onPress={() => openEvent(event)}
                onLongPress={actionsOf({ type: 4, data: { ...place, code: event.id } })}
              />
            </RecordBoundary>
          ))}
          {documents.map((doc) => {
            // The action sheet gets these four fields rather than the whole document.
            const { id, original_filename, test_type, status } = doc;
            return (
              <RecordBoundary key={id}>
                <CalendarHealthDocumentRow
                  compact
                  doc={doc}
                  themeMode={themeMode}
                  onLongPress={actionsOf({
                    type: 5,
                    data: { id, original_filename, test_type, status },
                  })}
                  onDeleted={mayEdit ? () => noteSaved(userId) : undefined}
                />
              </RecordBoundary>
            );
          })}
        </View>
      )}
      {stacked && (
        <CalendarWorkoutStack>
          {metrics.map((metric, index) => (
            <RecordBoundary key={metric.unique_code ?? index}>
              <DayMetric
                metric={metric}
                themeMode={themeMode}
                onPress={() => navigate(navigation, 'metric', metricData(metric))}
                onLongPress={actionsOf({ type: 2, data: metricData(metric) })}
                onTrends={() =>
                  navigate(navigation, 'metricTrends', { metric: 'metrics', athleteId: userId })
                }
              />
            </RecordBoundary>
          ))}
          {workouts.map((workout) => (
            <RecordBoundary key={workout.id}>
              <DayWorkout
                workout={workout}
                day={item}
                today={today}
                host={host}
                pendingTick={
                  completion.pending?.id === workout.id ? completion.pending?.ticked : undefined
                }
                onComplete={completion.complete}
              />
            </RecordBoundary>
          ))}
        </CalendarWorkoutStack>
      )}
      {completion.feedback && (
        <WorkoutFeelingModal
          visible
          initialFeeling={completion.feedback.feeling}
          initialRpe={completion.feedback.rpe}
          saving={completion.savingFeedback}
          onClose={completion.dismissFeedback}
          onSave={completion.submitFeedback}
        />
      )}
    </>
  );
}

/**
 * The margins are tuned to the cards. A race card brings 8 below itself: with 2 more that makes
 * 10, the same as a stack's padding. Before a stack the -10 cancels that padding, so 8 - 10 + 10
 * leaves 8, which is the gap between the stack's own cards.
 */
const styles = StyleSheet.create({
  loading: { paddingBottom: 12, fontSize: 11 },
  // As far from the date and the next day as a stack, and no further from one than its cards are.
  entries: { paddingTop: 10, marginBottom: 2 },
  beforeStack: { marginBottom: -10 },
});
