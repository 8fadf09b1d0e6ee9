import type { ReactNode } from 'react';
import type { ThemeName } from '#/design/theme/tokens';
import { displayInputDigits } from '#/locale/digits';
import { getLocale } from '#/locale/translate';
import type { DayWorkoutItem } from '#/workout-model/days/workoutItem';
import { positiveNumber } from '#/workout-model/numbers';
import type { CalendarSummaryMetric } from '../days/workouts';

/** What the card says of the workout: done, not done, without a result, still to come. */
export type CalendarWorkoutStatus = 'done' | 'missed' | 'pending' | 'future';

/** A workout as its card shows it, with what can be done from there. */
export interface CalendarCardItem extends DayWorkoutItem {
  /** As the server sends them. */
  feeling?: unknown;
  rpe?: unknown;
  calendarStatus?: CalendarWorkoutStatus;
  statusIconColor?: string;
  /** The plan, then the result. */
  resultComparison?: string[];
  /** Names what the athlete reported. */
  outcomeLabel?: string;
  onLongPress?: () => void;
  /** Ticks the workout, or takes the tick back. */
  onComplete?: () => void;
  completing?: boolean;
  completionChecked?: boolean;
  onPlay?: () => void;
  shareAction?: ReactNode;
}

export interface CalendarWorkoutCardProps {
  item: CalendarCardItem;
  themeMode: ThemeName;
  /** Among the calendar's days, with the status and its colour. */
  calendar?: boolean;
  /** The form of the agenda. */
  compact?: boolean;
  summaryMetrics?: readonly CalendarSummaryMetric[];
  rest?: boolean;
  /** Of a card outside the calendar: beside the words, on half of its width. */
  chart?: ReactNode;
  /** Below them, with presses of its own. */
  children?: ReactNode;
  /** Behind everything. */
  decoration?: ReactNode;
}

/** Behind workouts that are done, and behind all others. */
export const workoutSessionTint = {
  completed: 'rgba(72, 171, 103, 0.19)',
  planned: 'rgba(218, 78, 91, 0.17)',
} as const;

/** Digits as the language writes them; what is seen is set by the text itself, so this is for ears. */
export const calendarDisplayDigits = (text: string): string =>
  displayInputDigits(text, getLocale());

export const statusOf = ({ calendarStatus, done }: CalendarCardItem): CalendarWorkoutStatus =>
  calendarStatus ?? (done ? 'done' : 'future');

export const recordsCount = ({ annualRecordsCount }: CalendarCardItem): number =>
  Math.floor(positiveNumber(annualRecordsCount) ?? 0);

export const canTick = ({ onComplete, completionChecked }: CalendarCardItem): boolean =>
  onComplete !== undefined || completionChecked !== undefined;

/** The parts that say something, as a screen reader reads them out. */
export const spoken = (...parts: (string | undefined)[]): string =>
  calendarDisplayDigits(parts.filter(Boolean).join(', '));
