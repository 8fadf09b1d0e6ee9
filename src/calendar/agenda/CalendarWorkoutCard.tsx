import { useLocale } from '#/locale/useLocale';
import { CompactWorkoutCard, RestCard } from './CompactWorkoutCard';
import { FullWorkoutCard } from './FullWorkoutCard';
import type { CalendarWorkoutCardProps } from './workoutCardItem';

/** Stands for one workout, in the calendar's agenda and wherever else a day's workouts are shown. */
export function CalendarWorkoutCard({ compact = false, ...card }: CalendarWorkoutCardProps) {
  useLocale();
  if (!compact) return <FullWorkoutCard {...card} />;
  return card.rest ? <RestCard {...card} /> : <CompactWorkoutCard {...card} />;
}
