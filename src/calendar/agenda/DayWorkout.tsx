import { useState } from 'react';
import { resetWorkout } from '#/backend/store/actions';
import { dispatch, useAppSelector } from '#/backend/store/store';
import type { CalendarDayItem, WorkoutRecord } from '#/backend/types';
import { navigate, openWorkout } from '#/shell/navigation/navigate';
import { isRestDay } from '#/workout-model/days/restDay';
import { workoutOutcomeState } from '#/workout-model/outcomes/outcome';
import { canRecordWorkout } from '#/workout-model/recordingRights';
import { IconComp } from '#/workout-model/sports/IconComp';
import { gregorianDateParam } from '../days/dayKeys';
import {
  calendarWorkoutSummary,
  canStartCalendarWorkout,
  getWorkoutColorSelect,
  hasRecordedCalendarWorkout,
  recorderParams,
} from '../days/workouts';
import { useMayEditWorkouts } from '../editRights';
import type { AgendaHost } from './agendaHost';
import { CalendarStructureMini } from './CalendarStructureMini';
import { CalendarWorkoutCard } from './CalendarWorkoutCard';
import { dayWorkoutFacts } from './dayWorkout';

interface DayWorkoutProps {
  workout: WorkoutRecord;
  day: CalendarDayItem;
  /** The phone's day. */
  today: string;
  host: AgendaHost;
  /** What its box becomes, while the server is told. */
  pendingTick: boolean | undefined;
  onComplete: (workout: WorkoutRecord) => void;
}

export function DayWorkout({
  workout,
  day,
  today,
  host,
  pendingTick,
  onComplete,
}: DayWorkoutProps) {
  const { navigation, userId, themeMode, ShareButton } = host;
  const isToday = gregorianDateParam(day) === today;
  // The picture of a workout may still be open when its day ends.
  const [wasToday] = useState(isToday);
  const editable = useMayEditWorkouts(workout.user_id ?? userId);
  const canRecord = useAppSelector(({ Me }) => canRecordWorkout(Me?.user));
  const { tickable, completionChecked, ...facts } = dayWorkoutFacts(workout, day, today);
  const type = workout.workout_type;
  const { year, month, dayOfWeek } = day;

  const record = () => navigate(navigation, 'recordWorkout', recorderParams(workout));
  const open = async () => {
    await resetWorkout(dispatch);
    openWorkout(navigation, { id: workout.id, year, month, day: Number(day.day), dayOfWeek });
  };
  const offerActions = () =>
    host.onLongPressItem({
      type: 3,
      data: {
        year,
        month,
        day: Number(day.day),
        dayOfWeek,
        id: workout.id,
        colorSelect: getWorkoutColorSelect(workout),
        title: facts.title,
        icon: type?.name,
        workoutType: type?.id,
        isDone: workoutOutcomeState(workout).done,
      },
    });

  return (
    <CalendarWorkoutCard
      calendar
      compact
      themeMode={themeMode}
      rest={isRestDay(workout)}
      summaryMetrics={calendarWorkoutSummary(workout)}
      item={{
        ...facts,
        icon: <IconComp name={type?.english_name || type?.name} size={18} />,
        structurePreview: workout.structure?.structure.length ? (
          <CalendarStructureMini stretch structure={workout.structure.structure} />
        ) : null,
        completing: pendingTick !== undefined,
        completionChecked: (editable && (pendingTick ?? completionChecked)) || undefined,
        onComplete: editable && tickable ? () => onComplete(workout) : undefined,
        shareAction:
          (isToday || wasToday) && hasRecordedCalendarWorkout(workout) ? (
            <ShareButton workoutId={workout.id} themeMode={themeMode} />
          ) : null,
        onPlay:
          editable && canRecord && canStartCalendarWorkout(workout, isToday) ? record : undefined,
        onPress: open,
        onLongPress: offerActions,
      }}
    />
  );
}
