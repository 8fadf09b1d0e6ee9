import type { ComponentProps } from 'react';
import type { ShareWorkoutButton } from '#/calendar/agenda/agendaHost';
import { Calendar } from '#/calendar/Calendar';
import { CalendarWorkoutShareButton } from '#/workout/detail/share/CalendarWorkoutShareButton';

export const ShareCalendarWorkout = (props: ComponentProps<ShareWorkoutButton>) => (
  <CalendarWorkoutShareButton compact variant="share" {...props} />
);

/** The calendar, which comes before the workouts' own screens, with what it draws of them. */
export const CalendarScreen = () => <Calendar ShareButton={ShareCalendarWorkout} />;
